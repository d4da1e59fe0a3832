#pragma once

#include "data/recording/OndemandEventData.h"

namespace aulivo {

/// Base of recorded events from which on a recorded stream is seen.
class OndemandStreamEventData : public OndemandEventData {
public:
    using OndemandEventData::OndemandEventData;

    QString fileName;                                  ///< empty when the recording has no such file
    [[nodiscard]] virtual QString streamName() const;  ///< as its server plays it

    double offset = 0;  ///< milliseconds into the file at the time of the event

    /// Where in the file of normal speed the stream is at a time of the scene, in seconds.
    [[nodiscard]] double getSeekPointSec(int timeMs) const;

    [[nodiscard]] virtual bool standsStill() const { return false; }  ///< where the event put it
};

}  // namespace aulivo

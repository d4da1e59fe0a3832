#pragma once

#include "data/recording/OndemandEventData.h"

namespace aulivo {

/// Base of recorded events from which on a recorded stream is seen.
class OndemandStreamEventData : public OndemandEventData {
public:
    using OndemandEventData::OndemandEventData;

    QString streamName;  ///< as its server plays it; empty when the recording has no such file
    double offset = 0;   ///< milliseconds into the file at the time of the event

    /// Where in the file the stream is at a time of the scene, in seconds.
    [[nodiscard]] virtual double getSeekPointSec(int timeMs) const;
};

}  // namespace aulivo

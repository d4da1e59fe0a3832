#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// Which video the user wants.
class AdaptiveBitrateSelectEvent final : public EventClass<AdaptiveBitrateSelectEvent> {
public:
    static inline const QString SELECT = u"SELECT"_s;

    enum ReceiveVideoMode : int {
        ABR = 0,  ///< video; in that resolution, or as the line allows
        ON = 1,   ///< video, of which there is but one
        OFF = 2,
    };

    explicit AdaptiveBitrateSelectEvent(ReceiveVideoMode receiveVideoMode, int resolution = 0)
        : EventClass(SELECT), receiveVideoMode(receiveVideoMode), resolution(resolution)
    {
    }

    const ReceiveVideoMode receiveVideoMode;
    const int resolution;  ///< 0: none was chosen
};

}  // namespace aulivo

#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// A recorded stream changes, or has changed, over to another variant.
class AdaptiveBitrateDynamicStreamEvent final : public EventClass<AdaptiveBitrateDynamicStreamEvent> {
public:
    static inline const QString WILL_CHANGE_BIT_RATE = u"AdaptiveBitrateDynamicStreamEventWillChangeBitRate"_s;
    static inline const QString DID_CHANGE_BIT_RATE = u"AdaptiveBitrateDynamicStreamEventDidChangeBitRate"_s;

    AdaptiveBitrateDynamicStreamEvent(const QString& type, double bitRate, double resolution, bool manualMode)
        : EventClass(type), bitRate(bitRate), resolution(resolution), manualMode(manualMode)
    {
    }

    const double bitRate;     ///< kbit/s, of the new variant
    const double resolution;  ///< the picture's height
    const bool manualMode;    ///< the user chose the variant
};

}  // namespace aulivo

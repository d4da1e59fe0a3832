#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// How high the resolution of the presenter's stream may rise by itself.
class ResolutionLimitEvent final : public EventClass<ResolutionLimitEvent> {
public:
    static inline const QString CHANGE = u"CHANGE"_s;
    static inline const QString CLEAR = u"CLEAR"_s;  ///< as high as it likes

    explicit ResolutionLimitEvent(const QString& type, double limitResolution = 0)
        : EventClass(type), limitResolution(limitResolution)
    {
    }

    const double limitResolution;
};

}  // namespace aulivo

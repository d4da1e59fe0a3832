/*
 * Carries two scale numbers unchanged from `WhiteboardStatusManager::dispathRemoteScaleEvent` to
 * the listeners. Neither is checked or converted here; an event made without arguments holds 100
 * and 0.
 */
#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// Somebody else has zoomed the page.
class WhiteboardRemoteScaleChangeEvent final : public EventClass<WhiteboardRemoteScaleChangeEvent> {
public:
    static inline const QString CHANGE_REMOTE_SCALE = u"changeRemoteScale"_s;

    explicit WhiteboardRemoteScaleChangeEvent(double scale = 100, double zeroBaseScale = 0)
        : EventClass(CHANGE_REMOTE_SCALE), _scale(scale), _zeroBaseScale(zeroBaseScale)
    {
    }

    [[nodiscard]] double scale() const { return _scale; }
    [[nodiscard]] double zeroBaseScale() const { return _zeroBaseScale; }

private:
    double _scale;
    double _zeroBaseScale;
};

}  // namespace aulivo

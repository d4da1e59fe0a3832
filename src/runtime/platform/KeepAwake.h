#pragma once

#include "runtime/platform/BusService.h"
#include "runtime/platform/WaylandKeepAwake.h"

namespace aulivo {

/// Keeps the screen from going dark. The desktop's screen saver is asked, or its portal where there is none. X servers
/// and Wayland desktops have clocks of their own, whatever these say.
class KeepAwake final : public Object {
public:
    explicit KeepAwake(const QDBusConnection& session);

    void begin();
    void end();

private:
    void askDesktop();
    void askPortal();
    void isGranted(const std::function<void()>& end);

    BusService _screenSaver;
    BusService _portal;
    QDBusConnection _session;
    WaylandKeepAwake _wayland;
    std::function<void()> _endOnDesktop;  // none: it keeps nothing awake
    bool _isWanted = false;
    bool _isAsking = false;  // the answer may come after the end
};

}  // namespace aulivo

#pragma once

#include <array>

#include "runtime/platform/BusService.h"
#include "runtime/platform/WaylandKeepAwake.h"
#include "runtime/platform/XKeepAwake.h"
#include "runtime/platform/XServer.h"

namespace aulivo {

/// Keeps the screen from going dark. The desktop's screen saver is asked; where that is none for all programs, the
/// power manager, and then the portal. X servers and Wayland desktops have clocks of their own, whatever these say.
class KeepAwake final : public Object {
public:
    explicit KeepAwake(const QDBusConnection& session, const QByteArray& display = xServer::display());

    void begin();
    void end();

private:
    void askDesktop(std::size_t which = 0);
    void askPortal();
    void isGranted(const std::function<void()>& end);

    std::array<BusService, 2> _services;
    BusService _portal;
    QDBusConnection _session;
    XKeepAwake _x;
    WaylandKeepAwake _wayland;
    std::function<void()> _endOnDesktop;  // none: it keeps nothing awake
    bool _isWanted = false;
    bool _isAsking = false;  // the answer may come after the end
};

}  // namespace aulivo

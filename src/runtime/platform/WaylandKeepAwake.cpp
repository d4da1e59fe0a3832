/*
 * Keeps the screen on by holding an idle inhibitor for each top-level window that has a surface.
 * The call of begin() and the desktop's offer may come in either order: both lead to wish(), which
 * acts once it has the two. When a screen is removed, all that came from the desktop is dropped
 * and asked for again.
 */
#include "runtime/platform/WaylandKeepAwake.h"

#include <qpa/qplatformnativeinterface.h>

#include <QGuiApplication>
#include <QScreen>
#include <QWindow>

// Made from the protocol's description
#include "idle-inhibit.h"
// Its code is for C, and needs these declarations
#include "idle-inhibit.c"

namespace aulivo {

/// A desktop that breaks down and comes back takes its screens with it, and has forgotten what was wished.
WaylandKeepAwake::WaylandKeepAwake()
{
    // Asking anew is left to the event loop, when the signal has been dealt with. As _ear is the
    // receiver, neither call can come after its end, and it is the first member to go.
    QObject::connect(qGuiApp, &QGuiApplication::screenRemoved, &_ear, [this] {
        leaveDesktop();
        QMetaObject::invokeMethod(&_ear, [this] { meetDesktop(); }, Qt::QueuedConnection);
    });
    meetDesktop();
}

// Members end in reverse order, which is that of leaveDesktop(): inhibitors, manager, registry.
WaylandKeepAwake::~WaylandKeepAwake() = default;

void WaylandKeepAwake::meetDesktop()
{
    static constexpr wl_registry_listener listener{
        .global = [](void* self, wl_registry*, std::uint32_t number, const char* what,
                     std::uint32_t) { static_cast<WaylandKeepAwake*>(self)->onOffered(number, what); },
        .global_remove = [](void*, wl_registry*, std::uint32_t) {}};
    auto* const qt = QGuiApplication::platformNativeInterface();
    auto* const display = qt ? static_cast<wl_display*>(qt->nativeResourceForIntegration("wl_display")) : nullptr;
    if (!display)
        return;
    _registry.reset(wl_display_get_registry(display));
    wl_registry_add_listener(_registry.get(), &listener, this);
}

void WaylandKeepAwake::leaveDesktop()
{
    _wishes.clear();
    _desktop.reset();
    _registry.reset();
}

void WaylandKeepAwake::begin()
{
    _isWanted = true;
    wish();
}

void WaylandKeepAwake::end()
{
    // The manager is kept, so a later begin() can wish at once.
    _isWanted = false;
    _wishes.clear();
}

void WaylandKeepAwake::onOffered(std::uint32_t number, std::string_view what)
{
    const auto& interface = zwp_idle_inhibit_manager_v1_interface;
    if (what != interface.name)
        return;
    _desktop.reset(static_cast<zwp_idle_inhibit_manager_v1*>(wl_registry_bind(_registry.get(), number, &interface, 1)));
    // Makes up for a begin() that came before the offer, or before the desktop was met again.
    wish();
}

void WaylandKeepAwake::wish()
{
    // Wishes that are still held make a second begin() do nothing, instead of doubling them.
    if (!_isWanted || !_desktop || !_wishes.empty())
        return;
    auto* const qt = QGuiApplication::platformNativeInterface();
    for (QWindow* const window : QGuiApplication::topLevelWindows()) {
        auto* const surface = window->handle()  // none: it wasn't shown yet
                                  ? static_cast<wl_surface*>(qt->nativeResourceForWindow("surface", window))
                                  : nullptr;
        if (surface)
            _wishes.emplace_back(zwp_idle_inhibit_manager_v1_create_inhibitor(_desktop.get(), surface));
    }
}

void WaylandKeepAwake::Release::operator()(wl_registry* registry) const
{
    wl_registry_destroy(registry);
}

void WaylandKeepAwake::Release::operator()(zwp_idle_inhibit_manager_v1* wishes) const
{
    zwp_idle_inhibit_manager_v1_destroy(wishes);
}

void WaylandKeepAwake::Release::operator()(zwp_idle_inhibitor_v1* wish) const
{
    zwp_idle_inhibitor_v1_destroy(wish);
}

}  // namespace aulivo

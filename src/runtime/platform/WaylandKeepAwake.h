#pragma once

#include <QObject>
#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

struct wl_registry;
struct zwp_idle_inhibit_manager_v1;
struct zwp_idle_inhibitor_v1;

namespace aulivo {

/// A Wayland desktop leaves its screen on for a window that wishes it and is seen. On other desktops, and where such
/// wishes are unknown, nothing happens.
class WaylandKeepAwake final {
public:
    WaylandKeepAwake();
    ~WaylandKeepAwake();
    WaylandKeepAwake(const WaylandKeepAwake&) = delete;
    WaylandKeepAwake& operator=(const WaylandKeepAwake&) = delete;

    void begin();
    void end();

private:
    struct Release {
        void operator()(wl_registry* registry) const;
        void operator()(zwp_idle_inhibit_manager_v1* wishes) const;
        void operator()(zwp_idle_inhibitor_v1* wish) const;
    };

    void meetDesktop();
    void leaveDesktop();
    void onOffered(std::uint32_t number, std::string_view what);
    void wish();

    std::unique_ptr<wl_registry, Release> _registry;                       // of all that the desktop offers
    std::unique_ptr<zwp_idle_inhibit_manager_v1, Release> _desktop;        // none: not offered, or not yet
    std::vector<std::unique_ptr<zwp_idle_inhibitor_v1, Release>> _wishes;  // one for each window
    bool _isWanted = false;
    QObject _ear;  // hears of the screens
};

}  // namespace aulivo

#include "runtime/platform/I3Lock.h"

namespace aulivo {

I3Lock::I3Lock(const QByteArray& display) : _line(display) {}

void I3Lock::follow(const Callback<void(bool isLocked)>& changed)
{
    if (!_line.isOpen())
        return;
    _changed = changed;
    _line.listen([this](const XLine::Event& event) { hear(event); });
    _line.watch(_line.root(), XCB_EVENT_MASK_SUBSTRUCTURE_NOTIFY);
    _line.askForWindows([this](auto all) {
        for (const xcb_window_t window : all)
            lookAt(window);
    });
    _line.send();
}

void I3Lock::hear(const XLine::Event& event)
{
    switch (event.response_type) {
    case XCB_MAP_NOTIFY: lookAt(reinterpret_cast<const xcb_map_notify_event_t&>(event).window); break;
    case XCB_DESTROY_NOTIFY:
        if (reinterpret_cast<const xcb_destroy_notify_event_t&>(event).window == _window)
            set(XCB_WINDOW_NONE);
        break;
    case XLine::refusal: set(XCB_WINDOW_NONE); break;  // the window had gone before it could be watched
    default: break;
    }
}

void I3Lock::lookAt(xcb_window_t window)
{
    _line.askForNames(window, [this, window](std::string_view names) {
        if (!names.starts_with("i3lock"))
            return;
        set(window);
        _line.watch(window, XCB_EVENT_MASK_STRUCTURE_NOTIFY);
    });
}

void I3Lock::set(xcb_window_t window)
{
    const bool wasLocked = std::exchange(_window, window) != XCB_WINDOW_NONE;
    if (const bool isLocked = window != XCB_WINDOW_NONE; isLocked != wasLocked)
        _changed(isLocked);
}

}  // namespace aulivo

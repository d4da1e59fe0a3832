/*
 * Tells when the first window of i3lock appears on an X display and when the last has gone.
 * `follow` finds windows by their names, both those already there and those mapped later, and
 * keeps them in a set. Only its change between empty and not empty calls back, so an unlocked
 * start says nothing.
 */
#include "runtime/platform/I3Lock.h"

namespace aulivo {

I3Lock::I3Lock(const QByteArray& display) : _line(display) {}

void I3Lock::follow(const Callback<void(bool isLocked)>& changed)
{
    if (!_line.isOpen())
        return;
    _changed = changed;
    _line.listen([this](const XLine::Event& event) { hear(event); });
    // Asked for ahead of the list, so that no window slips in between; one found twice counts
    // once.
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
    case XCB_DESTROY_NOTIFY: remove(reinterpret_cast<const xcb_destroy_notify_event_t&>(event).window); break;
    case XLine::refusal:  // the window had gone before it could be watched
        remove(reinterpret_cast<const xcb_window_error_t&>(event).bad_value);
        break;
    default: break;
    }
}

void I3Lock::lookAt(xcb_window_t window)
{
    _line.askForNames(window, [this, window](std::string_view names) {
        if (!names.starts_with("i3lock"))
            return;
        // Added first, so that a refused watch takes it out again.
        add(window);
        _line.watch(window, XCB_EVENT_MASK_STRUCTURE_NOTIFY);
    });
}

void I3Lock::add(xcb_window_t window)
{
    if (_windows.insert(window).second && _windows.size() == 1)
        _changed(true);
}

void I3Lock::remove(xcb_window_t window)
{
    if (_windows.erase(window) == 1 && _windows.empty())
        _changed(false);
}

}  // namespace aulivo

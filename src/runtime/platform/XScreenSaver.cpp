/*
 * Tells whether XScreenSaver covers the screen, which takes two signs: its status property on the
 * root window, and a window of its own. A change of either leads through update(), which looks for
 * the window if just that is missing, and tell() passes on only what differs from the last time.
 */
#include "runtime/platform/XScreenSaver.h"

#include <string_view>

namespace aulivo {

XScreenSaver::XScreenSaver(const QByteArray& display) : _line(display) {}

void XScreenSaver::follow(const Callback<void(bool isActive)>& changed)
{
    if (!_line.isOpen())
        return;
    _changed = changed;
    _line.listen([this](const XLine::Event& event) { hear(event); });
    // Watched before the first reading, so that no change after it is missed.
    _line.watch(_line.root(), XCB_EVENT_MASK_PROPERTY_CHANGE);
    constexpr std::string_view name = "_SCREENSAVER_STATUS";
    _line.ask<xcb_intern_atom_reply_t>(xcb_intern_atom(_line.server(), false, name.size(), name.data()),
                                       [this](const auto& answer) {
                                           _state = answer.atom;
                                           readState();
                                       });
    _line.send();
}

void XScreenSaver::hear(const XLine::Event& event)
{
    // Events that other clients send by SendEvent have the highest bit set, and so match none of
    // these cases.
    switch (event.response_type) {
    case XCB_PROPERTY_NOTIFY:
        if (reinterpret_cast<const xcb_property_notify_event_t&>(event).atom == _state)
            readState();
        break;
    case XCB_DESTROY_NOTIFY:
    case XLine::refusal:  // the window had gone before it could be watched
        _window = XCB_WINDOW_NONE;
        // If the property still says active, this starts a new search.
        update();
        break;
    default: break;
    }
}

void XScreenSaver::readState()
{
    _line.ask<xcb_get_property_reply_t>(
        xcb_get_property(_line.server(), false, _line.root(), _state, XCB_ATOM_ANY, 0, 1), [this](const auto& answer) {
            // First comes what it does: it covers, or locks; 0: neither
            const bool isNumber = answer.format == 32 && answer.value_len == 1;
            // Only the first item is asked for, so a status of several numbers also gives a length
            // of 1. A missing property has format 0 and counts as inactive.
            _saysActive = isNumber && *static_cast<const std::uint32_t*>(xcb_get_property_value(&answer)) != 0;
            update();
        });
}

void XScreenSaver::update()
{
    if (_saysActive && !_window)
        findWindow();
    else
        tell();
}

void XScreenSaver::findWindow()
{
    _line.askForWindows([this](auto all) {
        for (const xcb_window_t window : all)
            askWhetherItsOwn(window);
        // Replies keep the order of requests: when this one comes, all names have been looked at
        // and _window is settled.
        _line.ask<xcb_get_input_focus_reply_t>(xcb_get_input_focus(_line.server()),  // answered behind all others
                                               [this](const auto&) { tell(); });
    });
}

void XScreenSaver::askWhetherItsOwn(xcb_window_t window)
{
    _line.askForNames(window, [this, window](std::string_view names) {
        // Searches both names at once, as they come in one piece with zeros between.
        if (names.find("XScreenSaver") == std::string_view::npos)
            return;
        _window = window;
        _line.watch(window, XCB_EVENT_MASK_STRUCTURE_NOTIFY);
    });
}

void XScreenSaver::tell()
{
    // The property alone isn't enough, since it stays on the root window when the program that set
    // it is gone.
    const bool isActive = _saysActive && _window;
    if (std::exchange(_isActive, isActive) != isActive)
        _changed(isActive);
}

}  // namespace aulivo

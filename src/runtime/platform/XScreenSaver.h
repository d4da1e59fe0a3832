#pragma once

#include "runtime/object/Callback.h"
#include "runtime/platform/XLine.h"

namespace aulivo {

/// The program XScreenSaver, which says on the X server only when it covers or locks the screen.
class XScreenSaver final {
public:
    explicit XScreenSaver(const QByteArray& display);

    void follow(const Callback<void(bool isActive)>& changed);

private:
    void hear(const XLine::Event& event);
    void readState();
    void update();
    void findWindow();
    void askWhetherItsOwn(xcb_window_t window);
    void tell();

    XLine _line;
    Callback<void(bool)> _changed;
    xcb_atom_t _state = XCB_ATOM_NONE;       // on the root window: it stays there when the program breaks down
    xcb_window_t _window = XCB_WINDOW_NONE;  // one of its own; parts of it may go on covering the screen
    bool _saysActive = false;
    bool _isActive = false;
};

}  // namespace aulivo

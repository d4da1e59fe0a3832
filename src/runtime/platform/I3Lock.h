#pragma once

#include "runtime/object/Callback.h"
#include "runtime/platform/XLine.h"

namespace aulivo {

/// The program i3lock, which tells nobody anything: the screen is locked as long as its window is there.
class I3Lock final {
public:
    explicit I3Lock(const QByteArray& display);

    void follow(const Callback<void(bool isLocked)>& changed);

private:
    void hear(const XLine::Event& event);
    void lookAt(xcb_window_t window);
    void set(xcb_window_t window);

    XLine _line;
    Callback<void(bool)> _changed;
    xcb_window_t _window = XCB_WINDOW_NONE;
};

}  // namespace aulivo

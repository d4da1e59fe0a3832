#pragma once

#include <set>

#include "runtime/object/Callback.h"
#include "runtime/platform/XLine.h"

namespace aulivo {

/// The program i3lock, which tells nobody anything: the screen is locked as long as a window of its is there.
/// A second one that is started meanwhile gives up, and the first stays.
class I3Lock final {
public:
    explicit I3Lock(const QByteArray& display);

    void follow(const Callback<void(bool isLocked)>& changed);

private:
    void hear(const XLine::Event& event);
    void lookAt(xcb_window_t window);
    void add(xcb_window_t window);
    void remove(xcb_window_t window);

    XLine _line;
    Callback<void(bool)> _changed;
    std::set<xcb_window_t> _windows;
};

}  // namespace aulivo

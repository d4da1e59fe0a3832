#include "runtime/platform/XKeepAwake.h"

#include <xcb/screensaver.h>

namespace aulivo {
namespace {

constexpr double periodMs = 30'000;  // the least that users can wait for a screen saver is a minute

}  // namespace

XKeepAwake::XKeepAwake(const QByteArray& display) : _line(display), _timer(make<Timer>(periodMs))
{
    if (!_line.isOpen())
        return;
    _timer->addEventListener(Timer::timer, [this] { countAnew(); });
    xcb_prefetch_extension_data(_line.server(), &xcb_screensaver_id);
    // Its answer comes behind that about the extension, which then is there without waiting.
    _line.ask<xcb_get_input_focus_reply_t>(xcb_get_input_focus(_line.server()), [this](const auto&) {
        _isOffered = xcb_get_extension_data(_line.server(), &xcb_screensaver_id)->present;
        if (_isWanted)
            start();
    });
    _line.send();
}

void XKeepAwake::begin()
{
    if (!std::exchange(_isWanted, true) && _isOffered)
        start();
}

void XKeepAwake::end()
{
    if (!std::exchange(_isWanted, false) || !_isOffered)
        return;
    _timer->stop();
    suspend(false);
}

void XKeepAwake::start()
{
    suspend(true);
    countAnew();
    _timer->start();
}

/// Whoever lets go makes the server count from 0, but only while the screen is on: one that its user has switched off
/// stays dark. Every other way to do so wakes it up.
void XKeepAwake::countAnew()
{
    suspend(false);
    suspend(true);
}

void XKeepAwake::suspend(bool suspended)
{
    xcb_screensaver_suspend(_line.server(), suspended);
    _line.send();
}

}  // namespace aulivo

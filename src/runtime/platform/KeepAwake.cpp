/*
 * Asks what could darken the screen to hold off between `begin` and `end`. X and Wayland are told
 * directly; on the desktop, `askDesktop` tries one service after the other and then the portal,
 * each failure leading to the next. The first grant leaves in `_endOnDesktop` what takes it back.
 */
#include "runtime/platform/KeepAwake.h"

#include <QDBusObjectPath>
#include <QGuiApplication>

namespace aulivo {
namespace {

const QString why = QStringLiteral("A seminar is being watched");

}  // namespace

KeepAwake::KeepAwake(const QDBusConnection& session, const QByteArray& display)
    : _services{BusService(session, u"org.freedesktop.ScreenSaver"_s, u"/org/freedesktop/ScreenSaver"_s,
                           u"org.freedesktop.ScreenSaver"_s),
                BusService(session, u"org.freedesktop.PowerManagement"_s, u"/org/freedesktop/PowerManagement/Inhibit"_s,
                           u"org.freedesktop.PowerManagement.Inhibit"_s)},
      _portal(session, u"org.freedesktop.portal.Desktop"_s, u"/org/freedesktop/portal/desktop"_s,
              u"org.freedesktop.portal.Inhibit"_s),
      _session(session),
      _x(display)
{
}

void KeepAwake::begin()
{
    _isWanted = true;
    _x.begin();
    _wayland.begin();
    // One question at a time: after a quick `end` and `begin`, the answer still under way serves
    // the new wish.
    if (!_isAsking && !_endOnDesktop)
        askDesktop();
}

void KeepAwake::end()
{
    _isWanted = false;
    _x.end();
    _wayland.end();
    // Emptied before the call, so that a second `end` takes nothing back twice.
    if (const auto endOnDesktop = std::exchange(_endOnDesktop, nullptr))
        endOnDesktop();
}

void KeepAwake::askDesktop(std::size_t which)
{
    _isAsking = true;
    // 0 is the screen saver, 1 the power manager, 2 the end of the array.
    if (which == _services.size())
        return askPortal();
    const BusService& service = _services.at(which);
    service.call(u"Inhibit"_s, {QGuiApplication::applicationName(), why},
                 {this,
                  [this, &service](const QVariantList& answer) {
                      isGranted([&service, number = answer.value(0)] { service.call(u"UnInhibit"_s, {number}); });
                  }},
                 {this, [this, which] { askDesktop(which + 1); }});
}

// If this fails too, nothing is held on the desktop, and the next `begin` starts again with the
// screen saver.
void KeepAwake::askPortal()
{
    constexpr std::uint32_t beingIdle = 8;
    _portal.call(u"Inhibit"_s, {QString(), beingIdle, QVariantMap{{u"reason"_s, why}}},
                 {this,
                  [this](const QVariantList& answer) {
                      isGranted([this, request = answer.value(0).value<QDBusObjectPath>().path()] {
                          BusService(_session, u"org.freedesktop.portal.Desktop"_s, request,
                                     u"org.freedesktop.portal.Request"_s)
                              .call(u"Close"_s, {});
                      });
                  }},
                 {this, [this] { _isAsking = false; }});
}

void KeepAwake::isGranted(const std::function<void()>& end)
{
    // A grant that comes after `end` is given back at once, since `end` found nothing to call.
    _isAsking = false;
    if (_isWanted)
        _endOnDesktop = end;
    else
        end();
}

}  // namespace aulivo

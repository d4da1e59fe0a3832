#include "runtime/platform/SessionWatch.h"

#include <QDBusArgument>
#include <QGuiApplication>
#include <array>

#include "runtime/object/UncaughtErrors.h"

namespace aulivo {
namespace {

constexpr double farewellMs = 1000;  // for what servers are told; the system waits for five seconds at most

/// Those that tell logind, too, do no harm. While we keep the screen awake, nobody but the user sets them off.
constexpr std::array screenSavers = {"org.freedesktop.ScreenSaver", "org.mate.ScreenSaver", "org.cinnamon.ScreenSaver",
                                     "org.gnome.ScreenSaver", "org.xfce.ScreenSaver"};

const QString logind = QStringLiteral("org.freedesktop.login1");
const QString properties = QStringLiteral("org.freedesktop.DBus.Properties");

}  // namespace

SessionWatch::SessionWatch(const QDBusConnection& session, const QDBusConnection& system, Callback<void()> changed,
                           const QByteArray& display)
    : _xScreenSaver(display),
      _i3lock(display),
      _sessions(system, logind, {}, properties),
      _mySession(system, logind, u"/org/freedesktop/login1/session/auto"_s, properties),
      _machine(system, logind, u"/org/freedesktop/login1"_s, u"org.freedesktop.login1.Manager"_s),
      _changed(std::move(changed))
{
    _screenSaversEnd.setConnection(session);
    _screenSaversEnd.setWatchMode(QDBusServiceWatcher::WatchForUnregistration);
    for (const char* const screenSaver : screenSavers) {
        _screenSavers.emplace_back(session, QString(), QString(), QString::fromLatin1(screenSaver));
        _screenSaversEnd.addWatchedService(QString::fromLatin1(screenSaver));
    }
}

void SessionWatch::initialize()
{
    followScreen();
    followSleep();
}

void SessionWatch::set(Sign sign, bool isThere)
{
    const auto before = std::pair(isLocked(), isAsleep());
    if (isThere)
        _signs.insert(sign);
    else
        _signs.erase(sign);
    if (isThere || std::pair(isLocked(), isAsleep()) != before)
        _changed();
}

void SessionWatch::followScreen()
{
    // It tells of all users' sessions, by their numbers: which one is ours, it knows itself.
    _sessions.follow(u"PropertiesChanged"_s, {this, [this](const QVariantList&) { askForSession(); }});
    for (BusService& screenSaver : _screenSavers)
        screenSaver.follow(u"ActiveChanged"_s, {this, [this](const QVariantList& isActive) {
                                                    set(Sign::ScreenSaver, isActive.value(0).toBool());
                                                }});
    // One that breaks down covers nothing any more, and says no word
    QObject::connect(&_screenSaversEnd, &QDBusServiceWatcher::serviceUnregistered, &_screenSaversEnd,
                     [this] { UncaughtErrors::guard([this] { set(Sign::ScreenSaver, false); }); });
    // X servers may answer at once, but who makes this object has to hold it before it tells anything
    Schedule::instance().after(
        0, Callback<void()>(this, [this] {
            _xScreenSaver.follow({this, [this](bool isActive) { set(Sign::XScreenSaver, isActive); }});
            _i3lock.follow({this, [this](bool isLocked) { set(Sign::I3Lock, isLocked); }});
        }));
}

void SessionWatch::askForSession()
{
    _mySession.call(u"GetAll"_s, {u"org.freedesktop.login1.Session"_s},
                    {this, [this](const QVariantList& answer) {
                         const auto session = qdbus_cast<QVariantMap>(answer.value(0));
                         const auto follow = [this](Sign sign, bool isThere) {
                             if (_signs.contains(sign) != isThere)  // else something else has changed
                                 set(sign, isThere);
                         };
                         follow(Sign::LockedSession, session.value(u"LockedHint"_s).toBool());
                         // Some desktops lock by bringing another session to the screen. But an X server that was
                         // started from a terminal has a screen of its own, and belongs to the terminal's session.
                         const bool isOnScreen = session.value(u"Active"_s, true).toBool();
                         follow(Sign::OtherSession, !isOnScreen && session.value(u"Type"_s) != u"tty"_s);
                     }});
}

void SessionWatch::followSleep()
{
    askForFarewell();
    _machine.follow(u"PrepareForSleep"_s, {this, [this](const QVariantList& fallsAsleep) {
                                               if (fallsAsleep.value(0).toBool())
                                                   fallAsleep();
                                               else
                                                   wakeUp();
                                           }});
}

void SessionWatch::askForFarewell()
{
    _machine.call(
        u"Inhibit"_s, {u"sleep"_s, QGuiApplication::applicationName(), u"Leaves the seminar"_s, u"delay"_s},
        {this, [this](const QVariantList& answer) { _farewell = answer.value(0).value<QDBusUnixFileDescriptor>(); }});
}

void SessionWatch::fallAsleep()
{
    set(Sign::Sleep, true);
    _farewellEnds = Schedule::instance().after(farewellMs, Callback<void()>(this, [this] { _farewell = {}; }));
}

void SessionWatch::wakeUp()
{
    Schedule::instance().cancel(_farewellEnds);
    set(Sign::Sleep, false);
    askForFarewell();
}

}  // namespace aulivo

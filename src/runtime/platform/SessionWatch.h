#pragma once

#include <QDBusServiceWatcher>
#include <QDBusUnixFileDescriptor>
#include <set>
#include <vector>

#include "runtime/platform/BusService.h"
#include "runtime/platform/I3Lock.h"
#include "runtime/platform/XScreenSaver.h"
#include "runtime/platform/XServer.h"
#include "runtime/time/Schedule.h"

namespace aulivo {

/// Knows from the desktop when nobody can be in front of the client. What follows from it, others decide.
class SessionWatch final : public Object {
public:
    SessionWatch(const QDBusConnection& session, const QDBusConnection& system, Callback<void()> changed,
                 const QByteArray& display = xServer::display());

    [[nodiscard]] bool isLocked() const
    {
        return _signs.contains(Sign::LockedSession) || _signs.contains(Sign::ScreenSaver) ||
               _signs.contains(Sign::XScreenSaver) || _signs.contains(Sign::I3Lock);
    }
    [[nodiscard]] bool isAsleep() const { return _signs.contains(Sign::Sleep); }

protected:
    void initialize() override;

private:
    enum class Sign { LockedSession, ScreenSaver, XScreenSaver, I3Lock, Sleep };

    void set(Sign sign, bool isThere);
    void followScreen();
    void askWhetherLocked();
    void followSleep();
    void askForFarewell();
    void fallAsleep();
    void wakeUp();

    std::vector<BusService> _screenSavers;
    QDBusServiceWatcher _screenSaversEnd;
    XScreenSaver _xScreenSaver;
    I3Lock _i3lock;
    BusService _sessions;
    BusService _mySession;
    BusService _machine;
    Callback<void()> _changed;
    std::set<Sign> _signs;
    QDBusUnixFileDescriptor _farewell;  // the machine doesn't sleep before it is closed
    Schedule::Ticket _farewellEnds = 0;
};

}  // namespace aulivo

#pragma once

#include <QDBusServiceWatcher>
#include <QDBusUnixFileDescriptor>
#include <algorithm>
#include <set>
#include <vector>

#include "runtime/platform/BusService.h"
#include "runtime/platform/I3Lock.h"
#include "runtime/platform/XScreenSaver.h"
#include "runtime/platform/XServer.h"
#include "runtime/time/Schedule.h"

namespace aulivo {

/// Knows from the desktop when nobody can be in front of the client. What follows from it, others decide. They hear of
/// each lock, also while another sign of one is still there.
class SessionWatch final : public Object {
public:
    SessionWatch(const QDBusConnection& session, const QDBusConnection& system, Callback<void()> changed,
                 const QByteArray& display = xServer::display());

    [[nodiscard]] bool isLocked() const
    {
        return std::ranges::any_of(_signs, [](Sign sign) { return sign != Sign::Sleep; });
    }
    [[nodiscard]] bool isAsleep() const { return _signs.contains(Sign::Sleep); }

protected:
    void initialize() override;

private:
    enum class Sign { LockedSession, OtherSession, ScreenSaver, XScreenSaver, I3Lock, Sleep };

    void set(Sign sign, bool isThere);
    void followScreen();
    void askForSession();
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

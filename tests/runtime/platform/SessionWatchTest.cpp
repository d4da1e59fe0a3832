#include "runtime/platform/SessionWatch.h"

#include <gtest/gtest.h>
#include <poll.h>
#include <unistd.h>

#include <QDBusVariant>
#include <array>

#include "support/PlayedBus.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::PlayedBus;
using testing::PlayedProgram;
using testing::waitFor;

class SessionWatchTest : public ::testing::Test {
protected:
    void start()
    {
        watch = make<SessionWatch>(bus.connect(), bus.connect(), [this] {
            if (changed)
                changed();
        });
        EXPECT_TRUE(waitFor([this] { return logind.heard.size() == 1; }));
        EXPECT_TRUE(logind.heard.front().startsWith("Inhibit sleep ") && logind.heard.front().endsWith(" delay"));
    }
    bool becomes(bool away)
    {
        return waitFor([this, away] { return (watch->isLocked() || watch->isAsleep()) == away; });
    }
    void lock(bool isLocked)
    {
        logind.changeAnswer("Get", {QVariant::fromValue(QDBusVariant(isLocked))});
        logind.tell("/org/freedesktop/login1/session/_31", "org.freedesktop.DBus.Properties", "PropertiesChanged",
                    {"org.freedesktop.login1.Session", QVariantMap{{"LockedHint", isLocked}}, QStringList()});
    }
    void sleep(bool fallsAsleep)
    {
        logind.tell("/org/freedesktop/login1", "org.freedesktop.login1.Manager", "PrepareForSleep", {fallsAsleep});
    }
    void saveScreen(const QString& desktop, bool isActive)
    {
        screenSaver.tell("/ScreenSaver", "org." + desktop + ".ScreenSaver", "ActiveChanged", {isActive});
    }

    PlayedBus bus;
    PlayedProgram logind{bus, "org.freedesktop.login1", {{"Get", {}}, {"Inhibit", {}}}};
    PlayedProgram screenSaver{bus, "org.freedesktop.ScreenSaver", {}};
    std::function<void()> changed;
    std::shared_ptr<SessionWatch> watch;
};

TEST_F(SessionWatchTest, knowsWhenNobodyIsThere)
{
    start();
    const std::pair<const char*, std::function<void(bool)>> signs[] = {
        {"logind says that the screen is locked", [this](bool is) { lock(is); }},
        {"the machine sleeps", [this](bool is) { sleep(is); }},
        {"light-locker and others", [this](bool is) { saveScreen("freedesktop", is); }},
        {"MATE", [this](bool is) { saveScreen("mate", is); }},
        {"Cinnamon", [this](bool is) { saveScreen("cinnamon", is); }},
        {"Xfce", [this](bool is) { saveScreen("xfce", is); }},
    };
    for (const auto& [name, happens] : signs) {
        SCOPED_TRACE(name);
        happens(true);
        EXPECT_TRUE(becomes(true));
        happens(false);
        EXPECT_TRUE(becomes(false));
    }
}

TEST_F(SessionWatchTest, isBackWhenTheScreenSaverBreaksDown)
{
    start();
    QDBusConnection other = bus.connect();
    ASSERT_TRUE(other.registerService("org.mate.ScreenSaver"));
    saveScreen("mate", true);
    EXPECT_TRUE(becomes(true));
    other.unregisterService("org.mate.ScreenSaver");
    EXPECT_TRUE(becomes(false));
}

TEST_F(SessionWatchTest, staysAwayWhenTheMachineWakesUpLocked)
{
    start();
    int changes = 0;
    changed = [&] { ++changes; };
    lock(true);
    EXPECT_TRUE(becomes(true));
    sleep(true);
    sleep(false);
    EXPECT_TRUE(waitFor([this] { return logind.heard.back().startsWith("Inhibit"); }));
    lock(false);
    EXPECT_TRUE(becomes(false));
    EXPECT_EQ(changes, 2);
}

TEST_F(SessionWatchTest, keepsTheMachineAwakeUntilAllIsDone)
{
    std::array<int, 2> permit;
    ASSERT_EQ(::pipe(permit.data()), 0);
    logind.changeAnswer("Inhibit", {QVariant::fromValue(QDBusUnixFileDescriptor(permit[1]))});
    ::close(permit[1]);
    start();
    logind.changeAnswer("Inhibit", {});
    const auto maySleep = [&] {
        pollfd end{permit[0], 0, 0};
        return ::poll(&end, 1, 0) == 1;
    };
    bool wasAwake = false;
    changed = [&] { wasAwake = !maySleep(); };

    sleep(true);
    EXPECT_TRUE(becomes(true));
    EXPECT_TRUE(wasAwake);
    EXPECT_TRUE(waitFor(maySleep));
    sleep(false);
    EXPECT_TRUE(waitFor([this] { return logind.heard.size() == 2; }));  // for the next time
    ::close(permit[0]);
}

}  // namespace
}  // namespace aulivo

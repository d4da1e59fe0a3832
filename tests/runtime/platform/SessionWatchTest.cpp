/*
 * Plays all those who can say that the user is away: logind, the screen savers of several desktops
 * on the bus, and lock programs on an X display. A test sets up what it needs, calls start() to
 * make the watch, lets the signs come and go, and waits until the watch is locked or asleep, or
 * neither. Others count how often the owner is told, and when. The calls that logind has heard
 * show how far the watch has got with a signal.
 */
#include "runtime/platform/SessionWatch.h"

#include <gtest/gtest.h>
#include <poll.h>
#include <unistd.h>
#include <xcb/xcb.h>

#include <array>
#include <random>

#include "support/PlayedBus.h"
#include "support/PlayedDisplay.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::PlayedBus;
using testing::PlayedProgram;
using testing::waitFor;

/// A program that covers the screen, as far as others see it.
class PlayedCover {
public:
    PlayedCover(const QString& display, const QByteArray& program)
        : _server(xcb_connect(display.toUtf8().constData(), nullptr))
    {
        const auto window = xcb_generate_id(_server);
        xcb_create_window(_server, XCB_COPY_FROM_PARENT, window, root(), 0, 0, 1, 1, 0, XCB_WINDOW_CLASS_INPUT_OUTPUT,
                          XCB_COPY_FROM_PARENT, 0, nullptr);
        // WM_CLASS holds two texts, each with a zero byte at its end, here "i3lock" twice or
        // "xscreensaver" and "XScreenSaver".
        const QByteArray names = program.toLower() + '\0' + program + '\0';
        xcb_change_property(_server, XCB_PROP_MODE_REPLACE, window, XCB_ATOM_WM_CLASS, XCB_ATOM_STRING, 8, names.size(),
                            names.constData());
        xcb_map_window(_server, window);
        // Nothing here asks for an answer, so without this the requests could stay in the buffer
        // of xcb and the window would not appear.
        xcb_flush(_server);
    }
    // The X server removes the windows of a client when its connection ends, so this looks like
    // the end of the program.
    ~PlayedCover() { xcb_disconnect(_server); }
    PlayedCover(const PlayedCover&) = delete;
    PlayedCover& operator=(const PlayedCover&) = delete;

protected:
    [[nodiscard]] xcb_window_t root() const { return xcb_setup_roots_iterator(xcb_get_setup(_server)).data->root; }

    xcb_connection_t* _server;
};

class PlayedXScreenSaver : public PlayedCover {
public:
    explicit PlayedXScreenSaver(const QString& display) : PlayedCover(display, "XScreenSaver") {}

    void say(const QByteArray& what)
    {
        // The first of the three numbers is the state: the atom of a word such as LOCK, or 0. The
        // property lies on the root window, so it stays when this program has gone.
        const std::array<std::uint32_t, 3> state{what == "0" ? 0 : atom(what), 1'600'000'000, 12};
        xcb_change_property(_server, XCB_PROP_MODE_REPLACE, root(), atom("_SCREENSAVER_STATUS"), XCB_ATOM_INTEGER, 32,
                            state.size(), state.data());
        xcb_flush(_server);
    }

private:
    [[nodiscard]] xcb_atom_t atom(const QByteArray& name) const
    {
        // The reply is allocated with malloc, hence free as the deleter. The false in the request
        // lets the server create an atom for a name it doesn't know yet.
        const std::unique_ptr<xcb_intern_atom_reply_t, decltype(&std::free)> answer(
            xcb_intern_atom_reply(_server, xcb_intern_atom(_server, false, name.size(), name.constData()), nullptr),
            &std::free);
        return answer ? answer->atom : 0;
    }
};

class SessionWatchTest : public ::testing::Test {
protected:
    // Not part of the constructor, so that a test can set up a display or other answers first.
    // When it returns, logind has heard one call, the request to delay sleep, and some tests count
    // on from there.
    void start()
    {
        // Both connections lead to the same played bus, where logind and the screen savers are
        // found alike. The callback looks at changed when it is called, so a test may set that
        // after start().
        watch = make<SessionWatch>(
            bus.connect(), bus.connect(),
            [this] {
                if (changed)
                    changed();
            },
            display ? display->name().toUtf8() : QByteArray());
        EXPECT_TRUE(waitFor([this] { return logind.heard.size() == 1; }));
        EXPECT_TRUE(logind.heard.front().startsWith("Inhibit sleep ") && logind.heard.front().endsWith(" delay"));
    }
    // Returns at once if the state already fits. Where a change may leave the state as it was, a
    // test must first make sure that the change has arrived.
    bool becomes(bool away)
    {
        return waitFor([this, away] { return (watch->isLocked() || watch->isAsleep()) == away; });
    }
    // The signal carries just the properties that have changed, while session keeps all of them
    // for GetAll. The answer is changed before the signal goes out, so a watch that asks back
    // finds the new state.
    void changeSession(const QVariantMap& properties)
    {
        session.insert(properties);
        logind.changeAnswer("GetAll", {session});
        logind.tell("/org/freedesktop/login1/session/_31", "org.freedesktop.DBus.Properties", "PropertiesChanged",
                    {"org.freedesktop.login1.Session", properties, QStringList()});
    }
    void lock(bool isLocked) { changeSession({{"LockedHint", isLocked}}); }
    void sleep(bool fallsAsleep)
    {
        logind.tell("/org/freedesktop/login1", "org.freedesktop.login1.Manager", "PrepareForSleep", {fallsAsleep});
    }
    // The desktops differ in the interface of the signal. It is sent by the same program for all
    // of them.
    void saveScreen(const QString& desktop, bool isActive)
    {
        screenSaver.tell("/ScreenSaver", "org." + desktop + ".ScreenSaver", "ActiveChanged", {isActive});
    }

    // The order matters: the played programs need the bus, and the watch comes last so that it is
    // destroyed first, while the bus, the display and the callback still exist.
    PlayedBus bus;
    PlayedProgram logind{bus, "org.freedesktop.login1", {{"GetAll", {}}, {"Inhibit", {}}}};
    QVariantMap session{{"LockedHint", false}, {"Active", true}, {"Type", "x11"}};
    PlayedProgram screenSaver{bus, "org.freedesktop.ScreenSaver", {}};
    std::optional<testing::PlayedDisplay> display;  // if the test has one
    std::function<void()> changed;
    std::shared_ptr<SessionWatch> watch;
};

TEST_F(SessionWatchTest, knowsWhenNobodyIsThere)
{
    start();
    const std::pair<const char*, std::function<void(bool)>> signs[] = {
        {"logind says that the screen is locked", [this](bool is) { lock(is); }},
        {"light-locker brings another session to the screen", [this](bool is) { changeSession({{"Active", !is}}); }},
        {"the machine sleeps", [this](bool is) { sleep(is); }},
        {"KDE and others", [this](bool is) { saveScreen("freedesktop", is); }},
        {"MATE", [this](bool is) { saveScreen("mate", is); }},
        {"Cinnamon", [this](bool is) { saveScreen("cinnamon", is); }},
        {"GNOME Flashback", [this](bool is) { saveScreen("gnome", is); }},
        {"Xfce", [this](bool is) { saveScreen("xfce", is); }},
    };
    // Every sign is taken back before the next one comes, so a sign that stuck would fail under
    // its own name.
    for (const auto& [name, happens] : signs) {
        SCOPED_TRACE(name);
        happens(true);
        EXPECT_TRUE(becomes(true));
        happens(false);
        EXPECT_TRUE(becomes(false));
    }
}

/// An X server that was started from a terminal has a screen of its own.
TEST_F(SessionWatchTest, knowsWhichSessionsAreOnNoScreen)
{
    start();
    // Without a seed the numbers are the same in each run, so a failure can be repeated.
    std::minstd_rand random;
    for (int change = 0; change < 40; ++change) {
        const bool isLocked = random() % 3 == 0;
        const bool isActive = random() % 2 == 0;
        const char* const type = std::array{"x11", "wayland", "tty"}[random() % 3];
        SCOPED_TRACE(type + std::string(isActive ? ", active" : "") + (isLocked ? ", locked" : ""));
        // Two changes in a row may have the same outcome, and becomes() could then look at the old
        // state. A further call to logind shows that the signal has arrived, and the 10 ms leave
        // time for the answer.
        const auto heard = logind.heard.size();
        changeSession({{"LockedHint", isLocked}, {"Active", isActive}, {"Type", type}});
        EXPECT_TRUE(waitFor([&] { return logind.heard.size() > heard; }));
        testing::letPass(10);
        // A locked session counts as away whatever its type. An inactive one does so for x11 and
        // wayland, but not for tty: there it may well be in front of the user.
        EXPECT_TRUE(becomes(isLocked || (!isActive && type != std::string("tty"))));
    }
}

/// The first sign may have been left behind by a lock that broke down.
TEST_F(SessionWatchTest, tellsOfEachLockButNotOfWhatElseHappensInASession)
{
    start();
    int told = 0;
    // Counts the calls that find the screen locked, so a repeated call during a lock shows up too.
    changed = [&] { told += watch->isLocked(); };
    lock(true);
    EXPECT_TRUE(waitFor([&] { return told == 1; }));
    const auto heard = logind.heard.size();
    // The watch asks logind again because of this change, but its owner must not hear of a lock a
    // second time.
    changeSession({{"IdleHint", true}});
    EXPECT_TRUE(waitFor([&] { return logind.heard.size() > heard; }));
    testing::letPass(10);
    EXPECT_EQ(told, 1);
    // The session stays locked and the screen saver says twice that it is active, with no end in
    // between. Each time has to be told, so the count goes from 1 to 2 and 3.
    for (int expected = 2; expected <= 3; ++expected) {
        saveScreen("freedesktop", true);
        EXPECT_TRUE(waitFor([&] { return told == expected; }));
    }
}

TEST_F(SessionWatchTest, isBackWhenTheScreenSaverBreaksDown)
{
    start();
    QDBusConnection other = bus.connect();
    // A connection of its own holds the name, so that it can vanish from the bus without saying
    // that the screen is free again.
    ASSERT_TRUE(other.registerService("org.mate.ScreenSaver"));
    saveScreen("mate", true);
    EXPECT_TRUE(becomes(true));
    other.unregisterService("org.mate.ScreenSaver");
    EXPECT_TRUE(becomes(false));
}

TEST_F(SessionWatchTest, believesXScreenSaverAsLongAsItLives)
{
    // Has to come before start(), which otherwise gives the watch an empty display name.
    display.emplace();
    std::optional<PlayedXScreenSaver> program(display->name());
    start();
    for (const char* const state : {"LOCK", "BLANK"}) {
        program->say(state);
        EXPECT_TRUE(becomes(true));
        program->say("0");
        EXPECT_TRUE(becomes(false));
    }
    program->say("LOCK");
    EXPECT_TRUE(becomes(true));
    // The new window has to be there before the first program goes, so that there is always one of
    // this class. Then LOCK still counts.
    std::optional<PlayedXScreenSaver> cover(display->name());  // a process of its own
    program.reset();                                           // the last word stays
    testing::letPass(100);
    EXPECT_TRUE(watch->isLocked());
    // With the last window gone, LOCK is still written on the root window but nobody stands behind
    // it any more.
    cover.reset();
    EXPECT_TRUE(becomes(false));
    program.emplace(display->name());
    program->say("LOCK");
    EXPECT_TRUE(becomes(true));
}

TEST_F(SessionWatchTest, knowsThatI3lockLocksByItsWindowAlone)
{
    display.emplace();
    // The window is there before the watch begins, so it has to look at existing windows too and
    // not wait for new ones.
    std::optional<PlayedCover> lock(std::in_place, display->name(), "i3lock");
    start();
    EXPECT_TRUE(becomes(true));
    // This window stays open to the end and must not be taken for a lock when i3lock goes.
    const PlayedCover anyWindow(display->name(), "Terminal");
    lock.reset();
    EXPECT_TRUE(becomes(false));
    lock.emplace(display->name(), "i3lock");
    EXPECT_TRUE(becomes(true));
    lock.reset();
    EXPECT_TRUE(becomes(false));
}

/// One that finds the screen locked gives up.
TEST_F(SessionWatchTest, knowsTheScreenToBeLockedUntilTheLastI3lockHasGone)
{
    display.emplace();
    start();
    std::array<std::optional<PlayedCover>, 4> programs;
    std::minstd_rand random;
    for (int change = 0; change < 100; ++change) {
        // Each change opens or closes the program at a random place. Place 0 is an ordinary
        // window: with 0 and 2 open the screen is locked, and when 2 closes it no longer is,
        // though 0 remains.
        const auto place = random() % programs.size();
        auto& program = programs[place];
        if (program)
            program.reset();
        else
            program.emplace(display->name(), place == 0 ? "Terminal" : "i3lock");
        // Opening a second i3lock doesn't change the outcome, so time has to pass before becomes()
        // says anything about this change.
        testing::letPass(10);
        EXPECT_TRUE(becomes(programs[1] || programs[2] || programs[3])) << "after " << change << " changes";
    }
}

/// X servers often answer at once.
TEST_F(SessionWatchTest, tellsNothingUntilItsOwnerHasIt)
{
    display.emplace();
    PlayedXScreenSaver program(display->name());
    program.say("LOCK");
    start();
    EXPECT_TRUE(becomes(true));
    int early = 0;
    const auto session = bus.connect();
    for (int client = 0; client < 100; ++client) {
        watch.reset();
        // The variable is empty until make() has returned, so a call from within the constructor
        // would be counted as early. It is tried a hundred times because it depends on how fast
        // the X server answers.
        watch = make<SessionWatch>(session, session, [&] { early += watch ? 0 : 1; }, display->name().toUtf8());
    }
    EXPECT_EQ(early, 0);
    EXPECT_TRUE(becomes(true));
}

TEST_F(SessionWatchTest, staysAwayWhenTheMachineWakesUpLocked)
{
    start();
    bool wasBack = false;
    // Remembers even a short moment in which the user seemed to be back, which a look at the end
    // would miss.
    changed = [&] { wasBack = wasBack || !(watch->isLocked() || watch->isAsleep()); };
    lock(true);
    EXPECT_TRUE(becomes(true));
    sleep(true);
    sleep(false);
    // After waking up the watch asks for a new delay, so an Inhibit as the last call shows that it
    // has dealt with both signals.
    EXPECT_TRUE(waitFor([this] { return logind.heard.back().startsWith("Inhibit"); }));
    EXPECT_FALSE(wasBack);
    lock(false);
    EXPECT_TRUE(becomes(false));
}

TEST_F(SessionWatchTest, keepsTheMachineAwakeUntilAllIsDone)
{
    std::array<int, 2> permit;
    ASSERT_EQ(::pipe(permit.data()), 0);
    // The permit is the writing end of a pipe. The descriptor object makes a copy of its own, so
    // the test closes its end and can then see from the reading end when the last copy is gone.
    logind.changeAnswer("Inhibit", {QVariant::fromValue(QDBusUnixFileDescriptor(permit[1]))});
    ::close(permit[1]);
    start();
    // The stored answer holds a copy too, and with it the pipe would stay open after the watch has
    // let go.
    logind.changeAnswer("Inhibit", {});
    const auto maySleep = [&] {
        // No events are asked for, since a hang-up is reported anyway. The result is 1 once no
        // writing end is left, and 0 before.
        pollfd end{permit[0], 0, 0};
        return ::poll(&end, 1, 0) == 1;
    };
    bool wasAwake = false;
    // Looks at the pipe during the call: the machine must not be free to sleep before the owner
    // has done its work there.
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

/*
 * Checks that the screen is kept awake in two ways: by a permit that a desktop hands out on the
 * bus, and by a display that is made to believe in a user. The first tests play the desktop and
 * look at the calls it has heard. The last one reads the idle time of a played X server, as a
 * screen saver would, and watches whether it begins anew.
 */
#include "runtime/platform/KeepAwake.h"

#include <gtest/gtest.h>
#include <xcb/screensaver.h>

#include <QDBusObjectPath>
#include <QElapsedTimer>

#include "support/PlayedBus.h"
#include "support/PlayedDisplay.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::PlayedBus;
using testing::PlayedProgram;
using testing::waitFor;

// A played program notes a call as its method with the arguments, so a permit of 7 that is given
// back appears as "UnInhibit 7".
struct Desktop {
    const char* name;
    QVariant permit;  // what it hands out for keeping the screen awake
    const char* end;  // how that is given back
};

class KeepAwakeOnDesktop : public ::testing::TestWithParam<Desktop> {};

TEST_P(KeepAwakeOnDesktop, asksOnceAndGivesBack)
{
    PlayedBus bus;
    PlayedProgram desktop(bus, GetParam().name, {{"Inhibit", {GetParam().permit}}, {"UnInhibit", {}}, {"Close", {}}});
    const auto keepAwake = make<KeepAwake>(bus.connect());
    const auto calls = [&] { return desktop.heard.size(); };
    const auto hasEnded = [&] { return desktop.heard.back() == GetParam().end; };

    // The permit isn't known yet when end() is called, so it has to be given back once the answer
    // is there. That makes two calls.
    keepAwake->begin();
    keepAwake->end();  // before it has answered
    EXPECT_TRUE(waitFor([&] { return calls() == 2; }) && hasEnded());
    // The second begin() must not ask again. Another Inhibit would be the fourth call, where the
    // last check expects the permit to be given back.
    keepAwake->begin();
    keepAwake->begin();
    EXPECT_TRUE(waitFor([&] { return calls() == 3; }) && !hasEnded());
    keepAwake->end();
    EXPECT_TRUE(waitFor([&] { return calls() == 4; }) && hasEnded());
}

// The first two hand out a number that returns with UnInhibit. The portal hands out the path of an
// object, and Close ends that.
INSTANTIATE_TEST_SUITE_P(Kinds, KeepAwakeOnDesktop,
                         ::testing::Values(Desktop{"org.freedesktop.ScreenSaver", 7U, "UnInhibit 7"},
                                           Desktop{"org.freedesktop.PowerManagement", 8U, "UnInhibit 8"},
                                           Desktop{"org.freedesktop.portal.Desktop",
                                                   QVariant::fromValue(QDBusObjectPath("/wish")), "Close"}));

TEST(KeepAwake, doesNotWaitForADesktopThatHangs)
{
    PlayedBus bus;
    PlayedProgram desktop(bus, "org.freedesktop.ScreenSaver");
    testing::PlayedDisplay display;
    const auto keepAwake = make<KeepAwake>(bus.connect(), display.name().toUtf8());
    testing::letPass(100);  // the server tells first what it can do
    // From here on neither side answers, the desktop on the bus nor the display, and begin() and
    // end() must still return.
    display.hang();
    QElapsedTimer timer;
    timer.start();
    keepAwake->begin();
    keepAwake->end();
    keepAwake->begin();
    EXPECT_LT(timer.elapsed(), 5000);  // Qt would wait for 25 seconds
    EXPECT_TRUE(waitFor([&] { return !desktop.heard.isEmpty(); }));
}

/// As those see it who cover the screen, or lock it, after a while without keys and mouse.
class IdleTime {
public:
    explicit IdleTime(const QString& display) : _server(xcb_connect(display.toUtf8().constData(), nullptr)) {}
    ~IdleTime() { xcb_disconnect(_server); }
    IdleTime(const IdleTime&) = delete;
    IdleTime& operator=(const IdleTime&) = delete;

    [[nodiscard]] std::uint32_t ms() const { return ask().ms_since_user_input; }
    [[nodiscard]] bool isScreenDark() const { return ask().state == XCB_SCREENSAVER_STATE_ON; }
    void switchScreen(bool on)
    {
        // Resetting the screen saver lights the screen and activating it darkens the screen, so
        // the two seem to be swapped.
        xcb_force_screen_saver(_server, on ? XCB_SCREEN_SAVER_RESET : XCB_SCREEN_SAVER_ACTIVE);
        // xcb collects requests in a buffer, and nothing here waits for an answer that would send
        // them off.
        xcb_flush(_server);
    }

private:
    [[nodiscard]] xcb_screensaver_query_info_reply_t ask() const
    {
        const auto root = xcb_setup_roots_iterator(xcb_get_setup(_server)).data->root;
        auto* answer = xcb_screensaver_query_info_reply(_server, xcb_screensaver_query_info(_server, root), nullptr);
        if (!answer)
            throw std::runtime_error("The X server doesn't tell its idle time.");
        // The reply is allocated by xcb and belongs to the caller, so it is copied before it is
        // freed.
        const auto copy = *answer;
        std::free(answer);
        return copy;
    }

    xcb_connection_t* _server;
};

TEST(KeepAwake, countsAsSomebodyWhoIsThere)
{
    PlayedBus bus;
    const testing::PlayedDisplay display;
    IdleTime idle(display.name());
    std::uint32_t before = 0;
    QElapsedTimer sinceThen;
    // Starts from an idle time above 500 ms, since a new beginning couldn't be told from a time
    // near zero.
    const auto passHalfAMinute = [&] {
        EXPECT_TRUE(waitFor([&] { return idle.ms() > 500; }));
        before = idle.ms();
        sinceThen.start();
        testing::PlayedTime::current()->sleep(30'000);
    };
    // An idle time that simply went on would be at least passed + before. Half of before is left
    // as a margin: with before = 600 and 100 ms passed it would be about 700, and anything below
    // 400 means that it was set back.
    const auto hasBegunAnew = [&] {
        const auto passed = sinceThen.elapsed();
        return idle.ms() < passed + before / 2;
    };
    // Leaves 100 ms in which the idle time could be set back, as it may happen a little later.
    const auto goesOn = [&] {
        passHalfAMinute();
        testing::letPass(100);
        return !hasBegunAnew();
    };
    const auto keepAwake = make<KeepAwake>(bus.connect(), display.name().toUtf8());
    EXPECT_TRUE(goesOn());
    keepAwake->begin();
    EXPECT_TRUE(waitFor(hasBegunAnew));
    for (int minute = 0; minute < 2; ++minute) {
        passHalfAMinute();
        EXPECT_TRUE(waitFor(hasBegunAnew));
    }
    // begin() still holds here, but a screen that has been darkened on purpose must stay dark, so
    // the idle time has to go on.
    idle.switchScreen(false);
    EXPECT_TRUE(goesOn());
    EXPECT_TRUE(idle.isScreenDark());
    idle.switchScreen(true);
    keepAwake->end();
    EXPECT_TRUE(goesOn());
}

}  // namespace
}  // namespace aulivo

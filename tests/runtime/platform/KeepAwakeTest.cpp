#include "runtime/platform/KeepAwake.h"

#include <gtest/gtest.h>

#include <QDBusObjectPath>
#include <QElapsedTimer>

#include "support/PlayedBus.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::PlayedBus;
using testing::PlayedProgram;
using testing::waitFor;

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

    keepAwake->begin();
    keepAwake->end();  // before it has answered
    EXPECT_TRUE(waitFor([&] { return calls() == 2; }) && hasEnded());
    keepAwake->begin();
    keepAwake->begin();
    EXPECT_TRUE(waitFor([&] { return calls() == 3; }) && !hasEnded());
    keepAwake->end();
    EXPECT_TRUE(waitFor([&] { return calls() == 4; }) && hasEnded());
}

INSTANTIATE_TEST_SUITE_P(Kinds, KeepAwakeOnDesktop,
                         ::testing::Values(Desktop{"org.freedesktop.ScreenSaver", 7U, "UnInhibit 7"},
                                           Desktop{"org.freedesktop.PowerManagement", 8U, "UnInhibit 8"},
                                           Desktop{"org.freedesktop.portal.Desktop",
                                                   QVariant::fromValue(QDBusObjectPath("/wish")), "Close"}));

TEST(KeepAwake, doesNotWaitForADesktopThatHangs)
{
    PlayedBus bus;
    PlayedProgram desktop(bus, "org.freedesktop.ScreenSaver");
    const auto keepAwake = make<KeepAwake>(bus.connect());
    QElapsedTimer timer;
    timer.start();
    keepAwake->begin();
    EXPECT_LT(timer.elapsed(), 5000);  // Qt would wait for 25 seconds
    EXPECT_TRUE(waitFor([&] { return !desktop.heard.isEmpty(); }));
}

}  // namespace
}  // namespace aulivo

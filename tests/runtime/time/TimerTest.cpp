/*
 * Checks repeating timers and the Schedule, which runs planned calls and frames, against a time
 * that letPass moves on. Handlers add letters to a string or count, so the order and number of
 * calls can be compared exactly. Several cases change, cancel or release things from within a
 * running call, which the loop running them has to survive.
 */
#include "runtime/time/Timer.h"

#include <gtest/gtest.h>

#include "runtime/object/Singletons.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;

TEST(Timer, ticksAtItsPeriodAndCompletes)
{
    const auto timer = make<Timer>(100, 2);
    QString heard;
    timer->addEventListener(Timer::timer, [&] { heard += u't'; });
    // The letter c shows that the timer has already stopped when its completion is heard.
    timer->addEventListener(Timer::timerComplete, [&] { heard += timer->isRunning() ? u'!' : u'c'; });
    timer->start();
    letPass(50);
    // Starting a running timer must not restart it: the first tick still comes at 100 ms, not at
    // 150.
    timer->start();
    letPass(49);
    EXPECT_EQ(heard, u""_s);
    letPass(1);
    EXPECT_EQ(heard, u"t"_s);
    letPass(1000);
    EXPECT_EQ(heard, u"ttc"_s);
}

TEST(Timer, changesAndEndsInItsOwnHandler)
{
    auto timer = make<Timer>(10);
    int ticks = 0;
    timer->addEventListener(Timer::timer, [&] {
        // The first tick at 10 ms sets the delay to 100, so the second is due at 110. That one
        // gives up the test's hold on the timer while its handler still runs.
        if (++ticks == 1)
            timer->setDelay(100);
        else
            timer.reset();
    });
    timer->start();
    letPass(109);
    EXPECT_EQ(ticks, 1);
    letPass(1);
    EXPECT_EQ(ticks, 2);
    letPass(1000);
    EXPECT_EQ(ticks, 2);
}

TEST(Schedule, runsShortTimersBeforeTheNextFrame)
{
    QString order;
    Schedule::instance().after(Schedule::frameMs - 1, [&] {
        Schedule::instance().onNextFrame([&] { order += u'f'; });
        // Asked for after the frame call, but due 0.3 ms later while the frame is still about 1 ms
        // away, so t comes first.
        Schedule::instance().after(0.3, [&] { order += u't'; });
    });
    letPass(2 * Schedule::frameMs);
    EXPECT_EQ(order, u"tf"_s);
}

/// Cancels another call when the last call that holds it is gone.
struct Owner {
    Schedule::Ticket other = 0;
    ~Owner() { Schedule::instance().cancel(other); }
};

TEST(Schedule, dropsCallsWhoseOwnersCancelOthersAsTheyGo)
{
    for (int i = 0; i < 10; ++i) {
        const auto owner = std::make_shared<Owner>();
        Schedule::instance().after(i, [owner] {});
        owner->other = Schedule::instance().after(100, [] {});
    }
    // Each of the ten calls holds an owner that cancels another call when it goes, so cancel is
    // called while the calls are being dropped.
    Singletons::clear();
}

TEST(Schedule, runsOnWhenACallTakesTheNextOneAlong)
{
    QString order;
    auto owner = std::make_shared<Owner>();
    Schedule::instance().after(1, [&order, owner] { order += u'a'; });
    owner->other = Schedule::instance().after(1, [&order] { order += u'b'; });
    Schedule::instance().after(1, [&order] { order += u'c'; });
    // Now the first call alone holds the owner. Once it has run and is released, it cancels b,
    // which is due at the same moment, and c must still run.
    owner.reset();
    letPass(1);
    EXPECT_EQ(order, u"ac"_s);
}

TEST(Schedule, ticksFramesOnlyWhileSomebodyListens)
{
    int frames = 0;
    const EventHandler count = [&] { ++frames; };
    Schedule::instance().addEventListener(Schedule::enterFrame, count);
    letPass(1000);
    EXPECT_EQ(frames, 60);
    Schedule::instance().removeEventListener(Schedule::enterFrame, count);
    letPass(1000);
    EXPECT_EQ(frames, 60);
}

}  // namespace
}  // namespace aulivo

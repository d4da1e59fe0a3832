#include "runtime/time/Timer.h"

#include <gtest/gtest.h>

#include "runtime/object/Singletons.h"
#include "support/ManualTime.h"

namespace aulivo {
namespace {

using testing::ManualTime;

TEST(Timer, ticksAtItsPeriodAndCompletes)
{
    ManualTime time;
    const auto timer = make<Timer>(100, 2);
    QString heard;
    timer->addEventListener(Timer::timer, [&] { heard += u't'; });
    timer->addEventListener(Timer::timerComplete, [&] { heard += timer->isRunning() ? u'!' : u'c'; });
    timer->start();
    time.advance(50);
    timer->start();
    time.advance(49);
    EXPECT_EQ(heard, u""_s);
    time.advance(1);
    EXPECT_EQ(heard, u"t"_s);
    time.advance(1000);
    EXPECT_EQ(heard, u"ttc"_s);
}

TEST(Timer, changesAndEndsInItsOwnHandler)
{
    ManualTime time;
    auto timer = make<Timer>(10);
    int ticks = 0;
    timer->addEventListener(Timer::timer, [&] {
        if (++ticks == 1)
            timer->setDelay(100);
        else
            timer.reset();
    });
    timer->start();
    time.advance(109);
    EXPECT_EQ(ticks, 1);
    time.advance(1);
    EXPECT_EQ(ticks, 2);
    time.advance(1000);
    EXPECT_EQ(ticks, 2);
}

TEST(Schedule, runsShortTimersBeforeTheNextFrame)
{
    ManualTime time;
    QString order;
    Schedule::instance().after(Schedule::frameMs - 1, [&] {
        Schedule::instance().onNextFrame([&] { order += u'f'; });
        Schedule::instance().after(0.3, [&] { order += u't'; });
    });
    time.advance(2 * Schedule::frameMs);
    EXPECT_EQ(order, u"tf"_s);
}

/// Cancels another call when the last call that holds it is gone.
struct Owner {
    Schedule::Ticket other = 0;
    ~Owner() { Schedule::instance().cancel(other); }
};

TEST(Schedule, dropsCallsWhoseOwnersCancelOthersAsTheyGo)
{
    ManualTime time;
    for (int i = 0; i < 10; ++i) {
        const auto owner = std::make_shared<Owner>();
        Schedule::instance().after(i, [owner] {});
        owner->other = Schedule::instance().after(100, [] {});
    }
    Singletons::clear();
}

TEST(Schedule, runsOnWhenACallTakesTheNextOneAlong)
{
    ManualTime time;
    QString order;
    auto owner = std::make_shared<Owner>();
    Schedule::instance().after(1, [&order, owner] { order += u'a'; });
    owner->other = Schedule::instance().after(1, [&order] { order += u'b'; });
    Schedule::instance().after(1, [&order] { order += u'c'; });
    owner.reset();
    time.advance(1);
    EXPECT_EQ(order, u"ac"_s);
}

TEST(Schedule, ticksFramesOnlyWhileSomebodyListens)
{
    ManualTime time;
    int frames = 0;
    const EventHandler count = [&] { ++frames; };
    Schedule::instance().addEventListener(Schedule::enterFrame, count);
    time.advance(1000);
    EXPECT_EQ(frames, 60);
    Schedule::instance().removeEventListener(Schedule::enterFrame, count);
    time.advance(1000);
    EXPECT_EQ(frames, 60);
}

}  // namespace
}  // namespace aulivo

#include "runtime/media/streams/PictureRate.h"

#include <gtest/gtest.h>

namespace aulivo {
namespace {

constexpr int framesPerSecond = 10;

/// What is sent and left out in that time, of pictures as fine as they may be.
void pass(PictureRate& rate, int allowed, int seconds, bool isLineSlow)
{
    for (int i = 0; i < seconds * framesPerSecond; ++i) {
        if (isLineSlow && i % 4 != 0)
            rate.noteLeftOut();
        else
            rate.noteSent(rate.next(allowed, framesPerSecond) / framesPerSecond);
    }
}

TEST(PictureRate, isNeverMoreThanTheServiceAllows)
{
    constexpr int allowed = 4000;
    PictureRate rate;
    for (int i = 0; i < 1000; ++i) {
        rate.noteLeftOut();
        rate.noteLeftOut();
        EXPECT_LE(rate.next(allowed, framesPerSecond), allowed);
        rate.noteSent(400);
    }
}

/// As in a bus: finer pictures weren't tried in vain, as the line carried them until it slumped again.
TEST(PictureRate, isSoonAsBeforeHoweverOftenTheLineSlumps)
{
    constexpr int allowed = 40'000;
    PictureRate rate;
    for (int time = 1; time <= 10; ++time) {
        SCOPED_TRACE(time);
        pass(rate, allowed, 5, true);
        ASSERT_LT(rate.next(allowed, framesPerSecond), allowed);
        pass(rate, allowed, 40, false);
        EXPECT_EQ(rate.next(allowed, framesPerSecond), allowed);
    }
}

}  // namespace
}  // namespace aulivo

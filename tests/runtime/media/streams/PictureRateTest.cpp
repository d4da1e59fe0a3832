#include "runtime/media/streams/PictureRate.h"

#include <gtest/gtest.h>

namespace aulivo {
namespace {

TEST(PictureRate, isNeverMoreThanTheServiceAllows)
{
    constexpr int allowed = 4000;
    PictureRate rate;
    for (int i = 0; i < 1000; ++i) {
        rate.noteLeftOut();
        rate.noteLeftOut();
        EXPECT_LE(rate.next(allowed, 10), allowed);
        rate.noteSent(400);
    }
}

}  // namespace
}  // namespace aulivo

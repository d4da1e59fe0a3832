/*
 * Checks that LineProbe tells a line that is merely long from one where answers wait behind other
 * data, by answering its questions after chosen times.
 */
#include "ondemand/video/LineProbe.h"

#include <gtest/gtest.h>

#include "support/waitFor.h"

namespace aulivo {
namespace {

TEST(LineProbe, takesALongWayForNoBusyLine)
{
    constexpr double behindOthersMs = 800;
    for (const double wayMs : {20, 650}) {
        SCOPED_TRACE(wayMs);
        Callback<void()> answer;
        const auto line = make<LineProbe>([&](const Callback<void()>& answered) { answer = answered; });
        // For a way of 20 ms, answers after 20 and 120 ms are not busy and 820 is; for 650 ms, 650
        // and 750 are not and 1450 is.
        const auto isBusyWhenAnsweredAfter = [&](double ms) {
            testing::letPass(2000);
            line->ask();
            testing::letPass(ms);
            answer();
            return line->isBusy();
        };
        EXPECT_FALSE(isBusyWhenAnsweredAfter(wayMs));
        EXPECT_FALSE(isBusyWhenAnsweredAfter(wayMs + 100));
        EXPECT_TRUE(isBusyWhenAnsweredAfter(wayMs + behindOthersMs));
    }
}

}  // namespace
}  // namespace aulivo

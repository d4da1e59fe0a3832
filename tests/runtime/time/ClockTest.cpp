/*
 * Moves time on by three months and expects the exact uptime after each.
 */
#include "runtime/time/Clock.h"

#include <gtest/gtest.h>

#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;

TEST(Clock, countsOnInClientsThatStayOpenForMonths)
{
    // This is 2'592'000'000 ms, more than a 32-bit int holds, hence the LL.
    constexpr std::int64_t month = 30LL * 24 * 3600 * 1000;
    const std::int64_t start = clock::uptimeMs();
    for (int months = 1; months <= 3; ++months) {
        letPass(month);
        EXPECT_EQ(clock::uptimeMs(), start + months * month);
    }
}

}  // namespace
}  // namespace aulivo

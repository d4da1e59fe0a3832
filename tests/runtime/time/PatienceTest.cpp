/*
 * Checks that a question counts as lost only once 5000 ms have passed since it was asked and 1000
 * ms since anything was heard. The test sets heardAtMs, which Patience reads through its callback.
 */
#include "runtime/time/Patience.h"

#include <gtest/gtest.h>

#include "runtime/time/Clock.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;

TEST(Patience, takesAnAnswerForLostOnlyOnceNothingComesAnyMore)
{
    double heardAtMs = clock::now();
    const auto patience = make<Patience>(Patience::Limits{5000, 1000}, [&] { return heardAtMs; });
    int lost = 0;
    patience->addEventListener(Patience::lost, [&] { ++lost; });

    patience->ask();
    letPass(4999);
    EXPECT_EQ(lost, 0);
    letPass(1);
    EXPECT_EQ(lost, 1) << "nothing has come since it was asked";

    patience->ask();
    for (int i = 0; i < 20; ++i) {
        letPass(500);
        heardAtMs = clock::now();
    }
    // The last sign came 10 s after the question, so the loss is due at 11 s.
    letPass(999);
    EXPECT_EQ(lost, 1) << "something still came after 10 s";
    letPass(1);
    EXPECT_EQ(lost, 2);
    EXPECT_FALSE(patience->isWaiting());
}

}  // namespace
}  // namespace aulivo

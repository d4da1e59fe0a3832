/*
 * Checks that a Pulse ticks at its period only while no sign of absence is set on the shared
 * Presence. While it rests it leaves no call planned, and it ticks at once when the sign goes.
 */
#include "runtime/time/Pulse.h"

#include <gtest/gtest.h>

#include "runtime/platform/Presence.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using Sign = Presence::Sign;
using testing::letPass;

TEST(Pulse, restsWhileNobodySeesTheClient)
{
    const auto presence = Presence::getInstance();
    const auto pulse = make<Pulse>(100);
    int ticks = 0;
    pulse->addEventListener(Timer::timer, [&] { ++ticks; });
    pulse->start();
    letPass(1000);
    EXPECT_EQ(ticks, 10);
    for (const Sign sign : {Sign::Locked, Sign::Asleep, Sign::Elsewhere, Sign::Hidden}) {
        ticks = 0;
        presence->set(sign, true);
        EXPECT_EQ(Schedule::instance().plannedCalls(), 0) << "nothing wakes the machine up";
        letPass(1000);
        EXPECT_EQ(ticks, 0);
        presence->set(sign, false);
        EXPECT_EQ(ticks, 1) << "what is seen first is right";
        letPass(1000);
        // One tick came at once on return, and ten more in 1000 ms at a period of 100.
        EXPECT_EQ(ticks, 11);
    }
    // A pulse stopped during absence must not tick on return. After the new start, Locked is set
    // before Hidden is cleared, so there is never a moment without a sign.
    presence->set(Sign::Locked, true);
    pulse->stop();
    presence->set(Sign::Locked, false);
    pulse->start();
    presence->set(Sign::Hidden, true);
    presence->set(Sign::Locked, true);
    presence->set(Sign::Hidden, false);
    EXPECT_EQ(ticks, 11) << "one sign is enough";
}

}  // namespace
}  // namespace aulivo

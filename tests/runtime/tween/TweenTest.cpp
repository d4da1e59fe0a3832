/*
 * Runs tweens on nodes through played time and compares the nodes' properties and the number of
 * completions. A Tween only describes a movement: run starts it on a node, and the same
 * description can serve several nodes or be run again. Movement advances with the frames of the
 * Schedule, so values in mid-course are compared with a tolerance or as inequalities.
 */
#include "runtime/tween/Tween.h"

#include <gtest/gtest.h>

#include "runtime/display/Node.h"
#include "runtime/time/Schedule.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;

class TweenTest : public ::testing::Test {
protected:
    std::shared_ptr<Node> node = make<Node>();
    int completed = 0;
    Callback<void()> complete = [this] { ++completed; };
};

TEST_F(TweenTest, movesAfterItsDelayFromWhereTheNodeIsThen)
{
    Tween{.x = 100, .seconds = 1, .delaySeconds = 0.5, .easing = easing::easeNone, .onComplete = complete}.run(node);
    // Set after run but within the delay, so the movement must go from 50 to 100. Half a second
    // after the delay, x is about 75.
    node->setX(50);
    letPass(490);
    EXPECT_EQ(node->x(), 50);
    letPass(510);
    EXPECT_NEAR(node->x(), 75, 1);
    EXPECT_EQ(completed, 0);
    // Ends at 1520 ms, 20 ms after the tween is due, which leaves time for one more frame of about
    // 16.7 ms.
    letPass(520);
    EXPECT_EQ(node->x(), 100);
    EXPECT_EQ(completed, 1);
    EXPECT_FALSE(Schedule::instance().hasEventListener(Schedule::enterFrame)) << "nothing moves, yet frames are heard";
}

TEST_F(TweenTest, aNewerOneTakesSharedPropertiesOverAndTheOlderNeverCompletes)
{
    Tween{.x = 100, .alpha = 0, .seconds = 0.2, .onComplete = complete}.run(node);
    letPass(100);
    int second = 0;
    // Takes over x only. The first tween still brings alpha to 0, but its completion is never
    // called because it has lost a property.
    Tween{.x = -100, .seconds = 0.3, .onComplete = {[&] { ++second; }}}.run(node);
    letPass(500);
    EXPECT_EQ(node->x(), -100);
    EXPECT_EQ(node->alpha(), 0) << "what the newer one leaves alone goes on";
    EXPECT_EQ(completed, 0);
    EXPECT_EQ(second, 1);
}

TEST_F(TweenTest, stoppedOnesLeaveTheNodeWhereItIs)
{
    const auto other = make<Node>();
    const Tween slide{.y = 100, .seconds = 1, .easing = easing::easeNone, .onComplete = complete};
    slide.run(node);
    // Each run is independent, so stopping the one on node leaves the one on other moving.
    slide.run(other);
    letPass(500);
    Tween::stop(node.get());
    const double reached = node->y();
    letPass(300);
    EXPECT_EQ(node->y(), reached);
    EXPECT_GT(other->y(), reached);
    Tween::stopAll();
    letPass(1000);
    // The remaining time would have been enough to reach 100, so a lower value shows that stopAll
    // ended the movement.
    EXPECT_LT(other->y(), 100);
    EXPECT_EQ(completed, 0);
}

TEST_F(TweenTest, aCompletionMayStartTheSameMovementAgain)
{
    Tween jump{.x = 10, .seconds = 0.1};
    int jumps = 0;
    // Assigned after the declaration because the handler runs jump itself. It starts a new
    // movement of x while the old one is just completing.
    jump.onComplete = [&] {
        node->setX(0);
        if (++jumps < 3)
            jump.run(node);
    };
    jump.run(node);
    letPass(1000);
    EXPECT_EQ(jumps, 3);
}

TEST(Easing, curvesHaveTheirShape)
{
    const struct {
        Easing easing;
        double atQuarter, atHalf;
    } cases[] = {
        {easing::easeNone, 0.25, 0.5},           {easing::easeInCubic, 0.015625, 0.125},
        {easing::easeOutCubic, 0.578125, 0.875}, {easing::easeInOutCubic, 0.0625, 0.5},
        {easing::easeOutSine, 0.38268, 0.70711}, {easing::easeOutExpo, 0.82322, 0.96875},
        {easing::easeOutBack, 0.81741, 1.08770},
    };
    for (const auto& [easing, atQuarter, atHalf] : cases) {
        EXPECT_NEAR(easing(0), 0, 1e-9);
        EXPECT_NEAR(easing(0.25), atQuarter, 1e-4);
        EXPECT_NEAR(easing(0.5), atHalf, 1e-4);
        // The end needs its own check: 1 - 2^(-10t) gives 0.96875 at half, as in the table for
        // easeOutExpo, but only about 0.99902 at 1.
        EXPECT_NEAR(easing(1), 1, 1e-9);
    }
}

}  // namespace
}  // namespace aulivo

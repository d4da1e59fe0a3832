/*
 * Draws a bar at three amounts of progress and counts the red pixels along its middle row in the
 * picture of the stage.
 */
#include "ui/ProgressBar.h"

#include <gtest/gtest.h>

#include "mobile/MobileStage.h"
#include "runtime/time/Schedule.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;

TEST(ProgressBar, isFilledAsFarAsItGoesAndNeverEmpty)
{
    testing::MobileStage mobile;
    const auto bar = make<ProgressBar>(0xFF0000, 0x0000FF);
    bar->setSize(200, 20);
    bar->setPosition(100, 100);
    mobile.stage->addChild(bar);
    // Progress is held between 0 and 1: 1.7 fills the whole 200, and -1 still leaves a stub of
    // about 6.
    for (const auto& [progress, filled] : {std::pair(-1.0, 6), {0.5, 100}, {1.7, 200}}) {
        bar->setProgress(progress);
        letPass(Schedule::frameMs);
        const QImage picture = mobile.stage->picture();
        int red = 0;
        for (int x = 100; x < 300; ++x)
            red += picture.pixelColor(x, 110).red() > 200 && picture.pixelColor(x, 110).blue() < 100 ? 1 : 0;
        EXPECT_NEAR(red, filled, 3) << progress;
    }
}

}  // namespace
}  // namespace aulivo

/*
 * Drags a slider through pointer input on a stage and compares the log of its events, each noted
 * with the value at that moment. The size set in `SetUp` makes positions easy to reckon: the thumb
 * has 200 pixels to go for values from 0 to 100, so at value v its middle is at 2v + 14. The tests
 * cover who rules the value during a drag, presses beside the thumb, and the ways a drag can end.
 */
#include "runtime/kit/Slider.h"

#include <gtest/gtest.h>

#include "runtime/display/Stage.h"
#include "support/Heard.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

class SliderTest : public ::testing::Test {
protected:
    void SetUp() override
    {
        slider->setSize(228, 28);  // the thumb is 28 wide: 2 pixels a step
        stage->addChild(slider);
        log.listenTo(*slider, {Slider::dragStarted, Slider::moved, Slider::dragEnded},
                     [this](const Event& event) -> QString {
                         // Keeps what follows the last underscore of the event's type, which gives
                         // entries such as "move 60".
                         return event.type().section('_', -1) + ' ' + QString::number(slider->value());
                     });
    }

    std::shared_ptr<Stage> stage = make<Stage>(800, 600);
    std::shared_ptr<Slider> slider = make<Slider>();
    testing::Heard log;
};

TEST_F(SliderTest, theUsersValueHoldsWhileTheThumbIsDragged)
{
    slider->setValue(50);
    // At 50 the thumb reaches from 100 to 128. It is held where it was gripped, so 20 pixels to
    // the right make 60 and not a jump to the pointer.
    stage->pointerPressed({120, 14});
    stage->pointerMoved({140, 14});
    // The program's value is ignored until the drag has ended; the next move goes on from the
    // user's 60.
    slider->setValue(5);
    stage->pointerMoved({160, 300});
    stage->pointerReleased({160, 300});
    EXPECT_EQ(log, (QStringList{"started 50", "move 60", "move 70", "ended 70"}));
    slider->setValue(5);
    EXPECT_EQ(slider->value(), 5);
}

TEST_F(SliderTest, aFingerThatOnlyTouchesTheThumbMovesNothing)
{
    slider->setValue(50);
    stage->pointerPressed({120, 14});
    stage->pointerMoved({121, 14});  // it trembles
    stage->pointerReleased({121, 14});
    EXPECT_EQ(log, (QStringList{"started 50", "ended 50"}));
}

TEST_F(SliderTest, aPressOnTheTrackOrFillIsADragToo)
{
    slider->setValue(50);
    // The thumb's middle jumps to the pointer: (54 - 14) / 2 = 20. The start is reported before
    // the jump, still with 50.
    stage->pointerPressed({54, 14});
    stage->pointerReleased({54, 14});
    EXPECT_EQ(log, (QStringList{"started 50", "move 20", "ended 20"}));
    log.clear();
    stage->pointerPressed({200, 14});
    // Far beyond the right end the value stops at its maximum.
    stage->pointerMoved({900, 14});
    stage->pointerReleased({900, 14});
    EXPECT_EQ(log.last(), u"ended 100"_s);
}

TEST_F(SliderTest, itsValuesMayBeginAnywhere)
{
    // Now 200 values share the 200 pixels, one pixel a step. At -50 the thumb's middle is at 64,
    // and 50 pixels lead to 0.
    slider->setMinimum(-100);
    slider->setValue(-50);
    stage->pointerPressed({64, 14});
    stage->pointerMoved({114, 14});
    EXPECT_EQ(log, (QStringList{"started -50", "move 0"}));
}

TEST_F(SliderTest, everyDragEnds)
{
    const auto greedy = make<Node>();
    greedy->graphics().beginFill(0);
    greedy->graphics().drawRect(0, 100, 800, 100);
    // Whoever waits for the release to come through this node waits in vain, and the drag must end
    // all the same.
    greedy->addEventListener(PointerEvent::release, [](Event& event) { event.stopImmediatePropagation(); });
    stage->addChild(greedy);
    const std::function<void()> ends[] = {
        [&] { stage->pointerReleased({50, 150}); },
        [&] { slider->setEnabled(false); },
        [&] { stage->removeChild(slider.get()); },
    };
    // Each round brings the slider back to the stage, enabled, as the round before may have
    // removed or disabled it.
    for (const auto& end : ends) {
        slider->setEnabled(true);
        stage->addChild(slider);
        log.clear();
        stage->pointerPressed({100, 14});
        EXPECT_TRUE(slider->isDragged());
        end();
        EXPECT_FALSE(slider->isDragged());
        EXPECT_TRUE(log.last().startsWith("ended"));
        // Lifts the pointer for the two ways that end the drag while it is still down, so that the
        // next round begins with a fresh press.
        stage->pointerReleased({50, 150});
    }
}

TEST_F(SliderTest, disabledItStandsStill)
{
    slider->setEnabled(false);
    stage->pointerPressed({100, 14});
    stage->pointerReleased({100, 14});
    EXPECT_EQ(slider->value(), 0);
    EXPECT_TRUE(log.isEmpty());
}

}  // namespace
}  // namespace aulivo

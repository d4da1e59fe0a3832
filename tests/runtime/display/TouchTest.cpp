/*
 * Plays touches by numbered fingers on a shown stage of 200 × 400 and checks what its parts make
 * of them. The fixture puts a button at the top (y 0 to 50) and a slider below it (y 100 to 150);
 * a test that needs more parts adds them further down. Listeners turn events into words in one
 * shared list, and reading that list with take() also empties it, so each check covers what has
 * happened since the one before.
 */
#include <gtest/gtest.h>

#include "runtime/display/StageWindow.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/kit/PushButton.h"
#include "runtime/kit/ScrollPane.h"
#include "runtime/kit/Slider.h"
#include "support/Heard.h"
#include "support/TouchScreen.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;

class TouchTest : public ::testing::Test {
protected:
    TouchTest()
    {
        window.show();
        letPass(0);
        heard.listenTo(*button, {PointerEvent::click}, [](const Event&) { return u"click"_s; });
    }

    template <class Part>
    std::shared_ptr<Part> add(double y, double height)
    {
        auto part = make<Part>();
        stage->addChild(part);
        part->setY(y);
        part->setSize(200, height);
        return part;
    }

    // The order of these members matters: add() puts the parts on the stage, the window shows the
    // stage, and the screen touches the window.
    std::shared_ptr<Stage> stage = make<Stage>(200, 400);
    std::shared_ptr<PushButton> button = add<PushButton>(0, 50);
    std::shared_ptr<Slider> slider = add<Slider>(100, 50);
    StageWindow window{stage};
    testing::TouchScreen screen{window};
    testing::Heard heard;
};

/// As for a gesture of its own, or a palm.
TEST_F(TouchTest, whatTheSystemTakesAwayHasTappedNothing)
{
    screen.press(0, {20, 20});
    screen.takeAway();
    EXPECT_EQ(heard.take(), QStringList());
    // The press that was taken away must leave nothing behind: this tap counts as one click, not
    // as none or two.
    screen.tap({20, 20});
    EXPECT_EQ(heard.take(), QStringList("click"));
}

TEST_F(TouchTest, whatATakenFingerDraggedGoesBack)
{
    heard.listenTo(*slider, {Slider::dragEnded}, [](const Event&) { return u"chosen"_s; });
    const auto panel = add<Component>(180, 20);
    panel->graphics().beginFill(0xFF0000);
    panel->graphics().drawRect(0, 0, 50, 20);
    panel->addEventListener(PointerEvent::press, [&] { panel->startDrag(); });
    const auto pane = add<ScrollPane>(200, 200);
    const auto content = make<Component>();
    content->setSize(200, 1000);
    pane->setContent(content);
    pane->setScrollPosition(100);
    slider->setValue(30);

    // Each gesture begins on its part and visibly moves it before the system takes the finger;
    // place() reads the position that must come back.
    const struct {
        const char* what;
        QPointF from;
        QPointF to;
        std::function<double()> place;
    } cases[] = {
        {"a slider by its track", {150, 125}, {100, 125}, [&] { return slider->value(); }},
        {"a panel", {20, 190}, {90, 190}, [&] { return panel->x(); }},
        {"a scrolled content", {100, 380}, {100, 300}, [&] { return pane->scrollPosition(); }},
    };
    for (const auto& [what, from, to, place] : cases) {
        const double before = place();
        screen.press(0, from);
        screen.move(0, to);
        EXPECT_NE(place(), before) << what;
        screen.takeAway();
        // Two seconds later the old place must still hold, so a content that rolled on after the
        // gesture would be noticed too.
        letPass(2000);
        EXPECT_EQ(place(), before) << what;
    }
    // Stands for the three rounds together: a slider that was put back doesn't report the end of a
    // drag either.
    EXPECT_EQ(heard.take(), QStringList());
}

TEST_F(TouchTest, aThumbThatRestsOnTheGlassKeepsNoOtherFingerFromTapping)
{
    screen.press(0, {190, 390});
    screen.move(0, {185, 385});  // it wanders
    for (int i = 0; i < 2; ++i) {
        screen.press(1, {20, 20});
        screen.lift(1);
        EXPECT_EQ(heard.take(), QStringList("click"));
    }
    screen.lift(0);
    EXPECT_EQ(heard.take(), QStringList());
}

TEST_F(TouchTest, aPalmDisturbsNoDrag)
{
    screen.press(0, {20, 125});
    screen.move(0, {60, 125});
    screen.press(1, {20, 20});
    // The slider is 200 wide, so 199 is at its right end and gives 100, though a second finger
    // lies on the button meanwhile.
    screen.move(0, {199, 125});
    screen.lift(1);
    EXPECT_TRUE(slider->isDragged());
    screen.lift(0);
    EXPECT_EQ(slider->value(), 100);
    EXPECT_EQ(heard.take(), QStringList());
}

}  // namespace
}  // namespace aulivo

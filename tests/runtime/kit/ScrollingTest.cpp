/*
 * Checks how touch scrolling moves a node and reports its movement, first on the scroller alone
 * and then through a scroll pane on a stage. The fixture's scrollers move one shared `holder` and
 * write their events into one string: a bracket at begin and end, a dash for movement between
 * them. Tests feed positions by hand and let time pass, since the time between the last move and
 * the release decides whether the content glides on.
 */
#include <gtest/gtest.h>

#include "runtime/display/Stage.h"
#include "runtime/kit/ScrollPane.h"
#include "runtime/time/Schedule.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;

class TouchScrollerTest : public ::testing::Test {
protected:
    /// 1000 pixels of content in a window of 200.
    std::shared_ptr<TouchScroller> scroller(bool stopsAtEnds = false)
    {
        // With 1000 pixels in a window of 200, `holder` belongs between 0 and -800.
        const auto made =
            make<TouchScroller>(holder, 0, 1000, 100, 200, TouchScroller::Axis::Vertical, 20, stopsAtEnds);
        made->addEventListener(TouchScroller::begun, [this] { reports += u'('; });
        // A run of moves leaves one dash, so "(-)" stands for any number of them. A move after the
        // end would still show, as ")-".
        made->addEventListener(TouchScroller::moved, [this] {
            if (!reports.endsWith(u'-'))
                reports += u'-';
        });
        made->addEventListener(TouchScroller::ended, [this] { reports += u')'; });
        return made;
    }
    // Goes the way in ten equal steps, 16 ms apart, and leaves the finger down. The caller decides
    // whether it rests first or lifts at full speed.
    void drag(TouchScroller& scroller, double from, double to)
    {
        scroller.scrollStart(from);
        for (int step = 1; step <= 10; ++step) {
            letPass(16);
            scroller.scrollMove(from + (to - from) * step / 10);
        }
    }

    std::shared_ptr<Node> holder = make<Node>();
    QString reports;
};

TEST_F(TouchScrollerTest, everyMovementEndsOnce)
{
    const auto tapped = scroller();
    tapped->scrollStart(50);
    tapped->scrollEnd(51);
    letPass(1000);
    EXPECT_EQ(reports, u"()"_s) << "a touch that never moved";

    reports.clear();
    drag(*tapped, 100, 50);
    letPass(200);  // the finger rests before it lifts
    // After the rest there is no speed left, so the end is reported within this call, before any
    // more time passes.
    tapped->scrollEnd(50);
    EXPECT_EQ(reports, u"(-)"_s);
    EXPECT_EQ(holder->y(), -50);

    reports.clear();
    drag(*tapped, 100, 50);
    tapped->scrollEnd(50);
    letPass(50);
    EXPECT_EQ(reports, u"(-"_s) << "it glides on";
    // Disposing in mid-glide has to report the end that is still due. The late `scrollEnd` below
    // must not add a second one.
    tapped->dispose();
    EXPECT_EQ(reports, u"(-)"_s);
    tapped->scrollEnd(50);
    EXPECT_EQ(reports, u"(-)"_s);
}

TEST_F(TouchScrollerTest, glidesOnAndStaysInside)
{
    const auto flung = scroller();
    drag(*flung, 190, 10);
    const double released = holder->y();
    flung->scrollEnd(10);
    // The last position alone would hide an overshoot. The lowest one may lie up to 20 pixels
    // beyond the end at -800.
    double lowest = 0;
    for (int frame = 0; frame < 300; ++frame) {
        letPass(Schedule::frameMs);
        lowest = std::min(lowest, holder->y());
    }
    EXPECT_LT(holder->y(), released - 50);
    EXPECT_GE(holder->y(), -800);
    EXPECT_GE(lowest, -820);
    EXPECT_EQ(reports, u"(-)"_s);
}

TEST_F(TouchScrollerTest, comesBackFromBeyondItsEnds)
{
    const auto pulled = scroller();
    // Beyond the end the content follows at half the finger's way: 100 pixels give 50.
    drag(*pulled, 0, 100);
    EXPECT_EQ(holder->y(), 50) << "it resists";
    pulled->scrollEnd(100);
    letPass(2000);
    EXPECT_EQ(holder->y(), 0);
    EXPECT_EQ(reports, u"(-)"_s);

    reports.clear();
    holder->setY(-900);  // as if the content had shrunk
    // Nobody touches this one. It finds its content 100 pixels too far up and brings it back by
    // itself, with a begin and an end like any other movement.
    const auto fresh = scroller();
    letPass(2000);
    EXPECT_EQ(holder->y(), -800);
    EXPECT_EQ(reports, u"(-)"_s);

    const auto hard = scroller(true);
    // From -800, a way of 1000 would lead to 200. This scroller stops at 0 and doesn't even resist
    // beyond it.
    drag(*hard, 0, 1000);
    EXPECT_EQ(holder->y(), 0);
}

TEST_F(TouchScrollerTest, canBeMadeInTheMiddleOfADrag)
{
    const auto late = scroller();
    // Without a `scrollStart` the first move serves as the start, so only the 30 pixels from 100
    // to 70 count.
    late->scrollMove(100);
    late->scrollMove(70);
    EXPECT_EQ(holder->y(), -30);
    letPass(200);
    late->scrollEnd(70);
    EXPECT_EQ(reports, u"(-)"_s);

    reports.clear();
    scroller()->scrollEnd(70);
    EXPECT_EQ(reports, u"()"_s);
}

TEST(ScrollPane, aTapReachesTheContentAndADragDoesNot)
{
    const auto stage = make<Stage>(400, 400);
    const auto pane = make<ScrollPane>();
    const auto content = make<Node>();
    content->graphics().beginFill(0x336699);
    content->graphics().drawRect(0, 0, 100, 900);
    int taps = 0;
    content->addEventListener(PointerEvent::click, [&] { ++taps; });
    pane->setSize(100, 200);
    pane->setContent(content);
    stage->addChild(pane);

    stage->pointerPressed({50, 100});
    // One pixel is still a tap; the 50 pixels further down are a drag, which takes the click from
    // the content.
    stage->pointerMoved({50, 101});
    stage->pointerReleased({50, 101});
    EXPECT_EQ(taps, 1);

    stage->pointerPressed({50, 150});
    stage->pointerMoved({50, 100});
    EXPECT_EQ(content->toStage({0, 0}).y(), -50);
    stage->pointerReleased({50, 100});
    EXPECT_EQ(taps, 1);

    content->graphics().clear();
    pane->update();
    EXPECT_EQ(content->toStage({0, 0}).y(), 0) << "what fits is not scrolled";
}

}  // namespace
}  // namespace aulivo

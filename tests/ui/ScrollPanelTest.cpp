/*
 * Moves a scroll panel by simulated finger and wheel and checks where its content lies, which
 * events it sends and what colour single pixels have. The panel stands at the stage's origin, so
 * its coordinates are those of the stage, and scrolling by n puts the content at -n. Taps and
 * events are gathered by the fixture and read after the gestures. How much time passes before a
 * release decides whether the content glides.
 */
#include <gtest/gtest.h>

#include "mobile/MobileStage.h"
#include "runtime/time/Schedule.h"
#include "support/waitFor.h"
#include "ui/QZScrollPanel.h"

namespace aulivo {
namespace {

using testing::letPass;

using Direction = QZScrollPanel::Direction;

/// A panel of 100 x 200 with a content of 100 x 1000, which counts its taps.
class ScrollPanelTest : public ::testing::Test {
protected:
    ScrollPanelTest()
    {
        fill(100, 1000);
        content->addEventListener(PointerEvent::click, [this] { ++taps; });
        panel->setScrollDirection(Direction::Vertical);
        panel->setSize(100, 200);
        panel->setScrollContent(content);
        mobile.stage->addChild(panel);
        // Keeps the last letter of each event type: n for scrollBegin, e for scrollMove, d for
        // scrollEnd.
        panel->addEventListener({QZScrollPanel::scrollBegin, QZScrollPanel::scrollMove, QZScrollPanel::scrollEnd},
                                [this](const Event& event) { told += event.type().back(); });
        letPass(Schedule::frameMs);
    }
    void fill(double width, double height) const
    {
        // Without clearing, a smaller rectangle would lie within the old one and the content would
        // keep its old size.
        content->graphics().clear();
        content->graphics().beginFill(0x336699);
        content->graphics().drawRect(0, 0, width, height);
    }
    void press(QPointF at) const { mobile.stage->pointerPressed(at); }
    void move(QPointF to)
    {
        letPass(200);  // without speed, so that nothing glides
        mobile.stage->pointerMoved(to);
    }
    void release()
    {
        letPass(200);
        mobile.stage->pointerReleased(mobile.stage->pointer());
    }
    void drag(QPointF from, QPointF to)
    {
        press(from);
        move(to);
        release();
    }
    [[nodiscard]] QPointF contentPlace() const { return content->toStage({0, 0}); }
    [[nodiscard]] QColor colourAt(QPoint at) const { return mobile.stage->picture().pixelColor(at); }

    testing::MobileStage mobile;
    std::shared_ptr<QZScrollPanel> panel = make<QZScrollPanel>();
    std::shared_ptr<Node> content = make<Node>();
    int taps = 0;
    QString told;
};

TEST_F(ScrollPanelTest, aTapReachesTheContentAndADragDoesNot)
{
    // 3 in each direction is still a tap; 30 is a drag and scrolls by its full length.
    drag({50, 100}, {53, 97});
    EXPECT_EQ(contentPlace().y(), 0);
    EXPECT_EQ(taps, 1);
    drag({50, 100}, {50, 70});
    EXPECT_EQ(panel->scrollY(), 30);
    EXPECT_EQ(taps, 1);

    press({50, 100});
    move({50, 50});
    move({50, 100});
    release();
    EXPECT_EQ(taps, 1) << "back where it began it still is a drag";
    EXPECT_EQ(panel->scrollY(), 30);
}

TEST_F(ScrollPanelTest, leavesThePointerToAContentThatFits)
{
    // 1000 of content in 1000 of panel leaves nothing to scroll, so both moves reach the content.
    panel->setSize(100, 1000);
    press({50, 100});
    int moves = 0;
    content->addEventListener(PointerEvent::move, [&] { ++moves; });
    move({50, 150});
    move({50, 200});
    EXPECT_EQ(moves, 2) << "to select text there";
}

TEST_F(ScrollPanelTest, reportsAMovementOnceForBothAxes)
{
    drag({50, 150}, {50, 100});
    EXPECT_EQ(told, u"ned"_s);  // scrollBegin, scrollMove, scrollEnd

    fill(500, 1000);
    panel->setScrollDirection(Direction::Both);
    panel->update();
    letPass(Schedule::frameMs);
    told.clear();
    press({50, 150});
    move({40, 100});
    move({30, 90});
    release();
    EXPECT_EQ(told, u"need"_s);
    // Both count from the press at 50, 150: 20 across, and 60 up on top of the 50 from the first
    // drag.
    EXPECT_EQ(panel->scrollX(), 20);
    EXPECT_EQ(panel->scrollY(), 110);
}

TEST_F(ScrollPanelTest, holdsThePositionInsideTheContent)
{
    struct Case {
        int asked;
        double place;
    };
    for (const auto [asked, place] : {Case{300, -300}, Case{5000, -1000}, Case{-5, 0}}) {
        panel->setScrollY(asked);
        letPass(Schedule::frameMs);
        EXPECT_EQ(contentPlace().y(), place) << asked;
    }
    panel->setScrollY(300);
    letPass(Schedule::frameMs);
    fill(100, 150);
    // 150 of content fit into 201, so the position falls from 300 back to 0.
    panel->setSize(100, 201);
    letPass(Schedule::frameMs);
    EXPECT_EQ(panel->scrollY(), 0) << "what fits is not scrolled";
    EXPECT_EQ(contentPlace().y(), 0);
    drag({50, 100}, {50, 50});
    EXPECT_EQ(contentPlace().y(), 0);

    fill(100, 1000);
    drag({50, 100}, {50, 50});
    EXPECT_EQ(panel->removeScrollContent(), content);
    EXPECT_EQ(panel->scrollY(), 0);
    EXPECT_EQ(panel->getScrollContent(), nullptr);
}

TEST_F(ScrollPanelTest, aGlideGoesOnWhenTheContentGrows)
{
    press({50, 190});
    // Three moves of 20, a frame apart, and a release right after them give the speed for a glide.
    for (const double y : {170, 150, 130}) {
        letPass(Schedule::frameMs);
        mobile.stage->pointerMoved({50, y});
    }
    mobile.stage->pointerReleased({50, 130});
    letPass(Schedule::frameMs);
    // The content grows while it glides. The glide must go on, and its scrollEnd must come once,
    // when it has run out.
    fill(100, 1100);
    panel->update();
    letPass(Schedule::frameMs);
    const double place = contentPlace().y();
    letPass(100);
    EXPECT_LT(contentPlace().y(), place - 50);
    EXPECT_EQ(told.count(u'd'), 0);
    letPass(3000);
    EXPECT_EQ(told.count(u'd'), 1);
}

TEST_F(ScrollPanelTest, goesWhereItIsSentWhateverMovesIt)
{
    const auto flick = [this] {
        press({50, 190});
        for (const double y : {170, 150, 130}) {
            letPass(Schedule::frameMs);
            mobile.stage->pointerMoved({50, y});
        }
    };
    flick();
    mobile.stage->pointerReleased({50, 130});
    letPass(Schedule::frameMs);
    // The jump has to end the glide, or the content would move on from 700 in the 3 seconds.
    panel->setScrollY(700);
    letPass(3000);
    EXPECT_EQ(contentPlace().y(), -700) << "it was gliding";
    EXPECT_EQ(panel->scrollY(), 700);

    panel->setScrollY(0);
    letPass(Schedule::frameMs);
    flick();
    // With the finger still down the jump wins as well, and the next move doesn't pull the content
    // back. Later moves count from the new place, hence -710.
    panel->setScrollY(700);
    mobile.stage->pointerMoved({50, 120});
    letPass(Schedule::frameMs);
    EXPECT_EQ(contentPlace().y(), -700) << "a finger held it";
    move({50, 110});
    move({50, 100});
    EXPECT_EQ(contentPlace().y(), -710) << "and has it from there on";
    release();
}

TEST_F(ScrollPanelTest, holdsItsSideEdgesWhileTheFingerPulls)
{
    fill(300, 100);
    panel->setScrollDirection(Direction::Horizontal);
    panel->enableOverLeft = false;
    press({10, 50});
    // A pull of 50 to the right at the left edge: held at 0 without enableOverLeft, let past it
    // with it.
    move({60, 50});
    EXPECT_EQ(contentPlace().x(), 0);
    release();
    panel->enableOverLeft = true;
    press({10, 50});
    move({60, 50});
    EXPECT_GT(contentPlace().x(), 0);
}

TEST_F(ScrollPanelTest, showsBarsOnlyWhileItMoves)
{
    // The bar is as long as the visible share, 200 of 1000, so 40 of the 200. Scrolled by 100 it
    // moves down by 20 and covers 20 to 60: y 3 is free again and y 40 is covered.
    const QPoint bar(92, 3);
    const QColor plain = colourAt(bar);
    press({50, 150});
    // A press without a move is enough to bring up the bar.
    letPass(600);
    EXPECT_EQ(colourAt(bar), QColor(0x888899));
    EXPECT_EQ(colourAt({92, 60}), plain) << "a fifth of the height";
    move({50, 50});
    EXPECT_EQ(colourAt(bar), plain);
    EXPECT_EQ(colourAt({92, 40}), QColor(0x888899));
    release();
    letPass(600);
    EXPECT_EQ(colourAt({92, 40}), plain);
}

TEST_F(ScrollPanelTest, marksWhereThereIsMore)
{
    panel->setScrollMarker(true);
    const QPoint top(20, 1);
    const QPoint bottom(20, 198);
    const QColor plain(0x336699);
    EXPECT_EQ(colourAt(top), plain);
    EXPECT_EQ(colourAt(bottom), QColor(Qt::black));
    panel->setScrollY(400);
    letPass(1500);
    EXPECT_EQ(colourAt(top), QColor(Qt::black));
    // 800 is the end, 1000 less the 200 in view, so nothing more lies below.
    panel->setScrollY(800);
    letPass(1500);
    EXPECT_EQ(colourAt(bottom), plain);
}

TEST_F(ScrollPanelTest, turnsWithTheWheelIfWanted)
{
    mobile.stage->wheelTurned({50, 50}, -3);
    EXPECT_EQ(contentPlace().y(), 0);
    panel->setUseMouseWheel(true);
    // One step is worth 10: -3 goes down by 30, and 7 back up would reach -40 but stops at 0. The
    // last turn is beside the panel, which is 100 wide, and does nothing.
    mobile.stage->wheelTurned({50, 50}, -3);
    EXPECT_EQ(panel->scrollY(), 30);
    mobile.stage->wheelTurned({50, 50}, 7);
    EXPECT_EQ(contentPlace().y(), 0);
    mobile.stage->wheelTurned({300, 50}, -3);
    EXPECT_EQ(contentPlace().y(), 0);
}

TEST_F(ScrollPanelTest, disabledItStandsStill)
{
    press({50, 150});
    move({50, 100});
    // Disabling works in the middle of a drag: scrollY stays at the 50 reached, and neither the
    // rest of this drag nor the next one adds to it.
    panel->setEnabled(false);
    move({50, 50});
    EXPECT_EQ(panel->scrollY(), 50);
    release();
    drag({50, 100}, {50, 50});
    EXPECT_EQ(panel->scrollY(), 50);
    panel->setEnabled(true);
    drag({50, 100}, {50, 50});
    EXPECT_EQ(panel->scrollY(), 100);
    EXPECT_EQ(taps, 0);
}

}  // namespace
}  // namespace aulivo

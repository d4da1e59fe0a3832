/*
 * Replays whiteboard records of several authors through the tool manager and checks the outcome by
 * the colour of single pixels. Records go from the tests to `tools`, which draws on the `board` it
 * was made with, while undo and zoom are asked of the board itself. Lines carry state: an init
 * record with style and start has to come before the draw records that lengthen it, and the two
 * are matched by author number. Pointers are checked on a stage, because their size there must not
 * follow that of the board.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "data/whiteboard/LineDrawData.h"
#include "data/whiteboard/LineDrawsData.h"
#include "runtime/display/Stage.h"
#include "whiteboard/drawing/RemoteWhitebordToolManager.h"
#include "whiteboard/drawing/WhiteboardViewport.h"

namespace aulivo {
namespace {

constexpr double nan = std::numeric_limits<double>::quiet_NaN();
constexpr double infinity = std::numeric_limits<double>::infinity();

/// A board that records are drawn on, looked at in its own units.
class ReplayTest : public ::testing::Test {
protected:
    void line(double author, QPointF from, QPointF to, QRgb color = 0xFF0000)
    {
        begin(author, from, color);
        tools->restoreDraw(LineDrawData(author, to));
    }
    void begin(double author, QPointF from, QRgb color = 0xFF0000)
    {
        tools->restoreDraw(LineInitData(author, Value::list({4, color, 100}), from));
    }
    // Draws the board afresh at 524 by 393 pixels, one for each board unit, so the numbers in the
    // tests can be read as pixels. The gray ground tells a spot that the board leaves bare from
    // the white page.
    [[nodiscard]] QColor at(int x, int y) const
    {
        return drawToPicture(*board, {524, 393}, {.ground = Qt::gray}).pixelColor(x, y);
    }

    std::shared_ptr<WhiteboardViewport> board = make<WhiteboardViewport>();
    std::shared_ptr<RemoteWhitebordToolManager> tools = make<RemoteWhitebordToolManager>(board);
};

TEST_F(ReplayTest, continuesEachAuthorsOwnLine)
{
    // Both lines are open before either goes on. If points were not kept apart by author, segments
    // would run slantwise between y 10 and y 50 instead of along them.
    begin(3, {10, 10}, 0xFF0000);
    begin(5, {10, 50}, 0x0000FF);
    tools->restoreDraw(LineDrawData(3, {100, 10}));
    tools->restoreDraw(LineDrawsData(5, {{50, 50}, {100, 50}}));
    EXPECT_EQ(at(80, 10), QColor(Qt::red));
    EXPECT_EQ(at(80, 50), QColor(Qt::blue));

    // Whoever has drawn a shape since has laid the pen down
    tools->restoreQuickShape(ShapeDrawData(3, ShapeDrawData::FILL_RECT, 20, 20, {300, 300}, 0x00FF00));
    tools->restoreDraw(LineDrawData(3, {200, 10}));
    EXPECT_EQ(at(150, 10), QColor(Qt::white));
    EXPECT_EQ(at(310, 310), QColor(Qt::green));
}

TEST_F(ReplayTest, keepsLongHandwritingWhole)
{
    begin(1, {0, 20});
    // Sends 30 records of 250 points each, 7500 points in one line, which ends at (498, 313). The
    // single point after them shows that the line is still open after such a length.
    for (int row = 0; row < 30; ++row) {
        std::vector<QPointF> points;
        for (int x = 0; x < 500; x += 2)
            points.emplace_back(x, 20 + 10 * row + x % 9);
        tools->restoreDraw(LineDrawsData(1, points));
    }
    tools->restoreDraw(LineDrawData(1, {10, 380}));
    EXPECT_EQ(at(10, 378), QColor(Qt::red));
}

TEST_F(ReplayTest, undoesWholeThingsTheLatestFirst)
{
    line(1, {10, 10}, {100, 10});
    tools->restoreText(TextDrawData(2, u"█"_s, 0, 0, {200, 200}, 9, 0x0000FF));
    tools->startBlink(300, 100, 50, 50);
    // Negative sizes reach left and up from the start, so the circle fills 260 to 300 both ways,
    // around (280, 280).
    tools->restoreQuickShape(ShapeDrawData(3, ShapeDrawData::FILL_CIRCLE, -40, -40, {300, 300}, 0x00FF00));
    EXPECT_EQ(at(280, 280), QColor(Qt::green));
    EXPECT_EQ(at(210, 230), QColor(Qt::blue));
    board->undo();
    EXPECT_EQ(at(280, 280), QColor(Qt::white));
    board->undo();
    EXPECT_EQ(at(210, 230), QColor(Qt::white));
    EXPECT_EQ(at(50, 10), QColor(Qt::red));
    EXPECT_NE(at(325, 125), QColor(Qt::white)) << "the highlight is not drawn by anybody";
    // The line, with its init and draw records together, is what the authors have left on the
    // board. The check comes after both calls, so an undo too many must do no harm.
    board->undo();
    board->undo();
    EXPECT_EQ(at(50, 10), QColor(Qt::white));
    tools->restoreDraw(LineDrawData(1, {200, 10}));
    EXPECT_EQ(at(50, 10), QColor(Qt::white)) << "a line that was undone stays away";
}

TEST_F(ReplayTest, growsAShapeInSteps)
{
    // The flag opens a shape of no size, and the next record without it gives that same shape its
    // size. One undo then has to remove it with its steps.
    tools->restoreShape(ShapeDrawData(1, ShapeDrawData::FILL_RECT, 0, 0, {0, 0}, 0xFF0000, true));
    tools->restoreShape(ShapeDrawData(1, ShapeDrawData::FILL_RECT, 50, 50, {100, 100}, 0xFF0000));
    EXPECT_EQ(at(140, 140), QColor(Qt::red));
    board->undo();
    EXPECT_EQ(at(140, 140), QColor(Qt::white));

    tools->restoreShape(ShapeDrawData(1, ShapeDrawData::LINE, 0, 0, {0, 0}, 0xFF0000, true));
    tools->restoreShape(ShapeDrawData(1, ShapeDrawData::LINE, 50, 50, {100, 100}, 0xFF0000));
    // From (100, 100) by 100 and 20 the line is at y 102 where x is 110. Begun at the end of the
    // step before, (150, 150), it would miss that pixel.
    tools->restoreShape(ShapeDrawData(1, ShapeDrawData::LINE, 100, 20, {100, 100}, 0xFF0000));
    EXPECT_NE(at(110, 102), QColor(Qt::white)) << "each line begins in the corner";
}

TEST_F(ReplayTest, leavesOutWhatIsNoPlace)
{
    begin(1, {nan, 10});
    // The point of infinity and nan is skipped, so the line runs straight from x 100 to 200. The
    // value 1e300 is finite and is kept, which takes the line down through (200, 300).
    tools->restoreDraw(LineDrawsData(1, {{100, 100}, {infinity, nan}, {200, 100}, {200, 1e300}}));
    EXPECT_EQ(at(50, 50), QColor(Qt::white)) << "the line begins at its first real point";
    EXPECT_EQ(at(150, 100), QColor(Qt::red));
    EXPECT_EQ(at(200, 300), QColor(Qt::red));

    tools->restoreDraw(LineInitData(1, Value::list({nan, nan, nan}), {100, 200}));
    tools->restoreDraw(LineDrawData(1, {200, 200}));
    tools->restoreDraw(LineInitData(1, {}, {100, 200}));
    tools->restoreDraw(LineDrawData(1, {200, 200}));
    EXPECT_EQ(at(150, 200), QColor(Qt::white)) << "a line without a style can't be seen";

    tools->restoreQuickShape(ShapeDrawData(2, ShapeDrawData::FILL_RECT, 1e300, 1e300, {300, 200}, 0x0000FF));
    EXPECT_EQ(at(520, 390), QColor(Qt::blue));
    tools->restoreQuickShape(ShapeDrawData(2, ShapeDrawData::FILL_RECT, nan, 10, {nan, nan}, 0x0000FF));
    board->undo();
    EXPECT_EQ(at(520, 390), QColor(Qt::blue)) << "what can't be seen counts for an undo, as it does on the server";
}

TEST_F(ReplayTest, keepsPointersOverTheirPlaceAndAtTheirSize)
{
    const auto stage = make<Stage>(2000, 1000);
    stage->addChild(board);
    board->setWidth(1048);
    board->setHeight(786);
    tools->movePointer(PointerDrawData(3, {100, 50}));
    // Looks at the stage, since `at` draws the board at one fixed size and would hide what a
    // change of its width does.
    const auto isBlack = [&](int x, int y) { return stage->picture().pixelColor(x, y) == QColor(Qt::black); };
    EXPECT_TRUE(isBlack(200, 100));
    EXPECT_TRUE(isBlack(203, 100));
    EXPECT_FALSE(isBlack(207, 100)) << "it doesn't grow with the board";
    board->setWidth(524);
    EXPECT_TRUE(isBlack(103, 50));
    EXPECT_FALSE(isBlack(107, 50));
    board->changeScale(200);
    EXPECT_TRUE(isBlack(100, 50)) << "pointers lie on the board, not on the page";

    tools->changePointerShowStatus(PointerInitData(3, false));
    EXPECT_FALSE(isBlack(100, 50));
    tools->changePointerShowStatus(PointerInitData(3, true));
    EXPECT_TRUE(isBlack(100, 50));
    tools->movePointer(PointerDrawData(3, {nan, 0}));
    EXPECT_TRUE(isBlack(100, 50));
    tools->clearAllPointers();
    EXPECT_FALSE(isBlack(100, 50));
    tools->movePointer(PointerDrawData(3, {60, 60}));
    EXPECT_TRUE(isBlack(60, 60));
}

}  // namespace
}  // namespace aulivo

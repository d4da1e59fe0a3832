/*
 * Draws lines through the tools for remote strokes, lets the stage paint its dirty region into an
 * image and reads single pixels back. Painting may be spread over several frames, so the tests
 * choose how many to run: one where something must be seen or gone at once, many where the rest
 * may catch up. Lines come in as a start record followed by points, or as a whole page through
 * createCurrentLineView, and leave through undo or clear on the board.
 */
#include <gtest/gtest.h>

#include <QPainter>
#include <cmath>

#include "data/whiteboard/LineDrawsData.h"
#include "data/whiteboard/LineInitData.h"
#include "runtime/display/Stage.h"
#include "support/Usage.h"
#include "support/waitFor.h"
#include "whiteboard/drawing/DrawnMarks.h"
#include "whiteboard/drawing/RemoteWhitebordToolManager.h"
#include "whiteboard/drawing/WhiteboardViewport.h"

namespace aulivo {
namespace {

constexpr QPoint corner(20, 380);  // nothing else is drawn there

/// A board in a window that paints what has changed, frame by frame.
class MarksTest : public ::testing::Test {
protected:
    MarksTest() { stage->addChild(board); }

    void line(const std::vector<QPointF>& points, QRgb color = 0xFF0000, double author = 1)
    {
        // The start record has to come first: it carries width, colour and opacity, while the
        // points that follow name just their author. There must be at least one point, as front()
        // is taken.
        tools->restoreDraw(LineInitData(author, Value::list({4, color, 100}), points.front()));
        tools->restoreDraw(LineDrawsData(author, points));
    }
    /// Around the middle, each a little beside the one before.
    void ring(int number)
    {
        std::vector<QPointF> points;
        // The last angle is 6.3, just over a full turn, so the ring closes. Ring 0 has its right
        // edge at 262 + 150 = 412, ring 19 at 431, and ring 20 lies on ring 0 again.
        for (int step = 0; step <= 100; ++step) {
            const double angle = step * 0.063;
            points.emplace_back(262 + number % 20 + 150 * std::cos(angle), 190 + 150 * std::sin(angle));
        }
        line(points, 0x0000FF);
    }
    void mark() { line({{0, 380}, {40, 380}}); }
    /// What the window does for a frame, in milliseconds.
    double frame()
    {
        return testing::workOf([this] {
            testing::letPass(17);
            QPainter painter(&window);
            stage->paint(painter, stage->takeDirtyRegion(), Qt::white);
        });
    }
    double frames(int count)
    {
        // The slowest frame counts, not the sum, so one long halt can't hide among quick frames.
        double longest = 0;
        while (count-- > 0)
            longest = std::max(longest, frame());
        return longest;
    }
    [[nodiscard]] QColor at(QPoint place) const { return window.pixelColor(place); }

    std::shared_ptr<Stage> stage = make<Stage>(1048, 786);
    std::shared_ptr<WhiteboardViewport> board = make<WhiteboardViewport>();
    std::shared_ptr<RemoteWhitebordToolManager> tools = make<RemoteWhitebordToolManager>(board);
    QImage window{1048, 786, QImage::Format_RGB32};
};

TEST_F(MarksTest, showsTheLatestHoweverManyThereAre)
{
    constexpr int rings = 350;
    for (int i = 0; i < rings; ++i)
        ring(i);
    mark();
    frames(30);
    EXPECT_EQ(at(corner), QColor(Qt::red));
    EXPECT_EQ(at({262, 41}), QColor(Qt::blue));

    // Each can be taken back
    board->undo();
    frames(1);
    EXPECT_EQ(at(corner), QColor(Qt::white));
    // After these, ring 0 alone is left: blue at x 412, and white at 431, where ring 19 was.
    for (int i = 0; i < rings - 1; ++i)
        board->undo();
    frames(30);
    EXPECT_EQ(at({412, 190}), QColor(Qt::blue)) << "the first one";
    EXPECT_EQ(at({431, 190}), QColor(Qt::white));
    board->undo();
    frames(2);
    EXPECT_EQ(at({412, 190}), QColor(Qt::white));
}

TEST_F(MarksTest, leavesNothingInSightOnceItIsCleared)
{
    for (int i = 0; i < 100; ++i)
        ring(i);
    frames(20);
    EXPECT_EQ(at({412, 190}), QColor(Qt::blue));
    board->clear();
    frames(1);
    const QImage page = window.copy(0, 0, 524, 393);
    QImage empty(page.size(), page.format());
    empty.fill(Qt::white);
    EXPECT_EQ(page, empty);
}

TEST_F(MarksTest, isEmptyOnceALongLineHasBeenTakenBackAtOnce)
{
    frames(1);
    std::vector<QPointF> points;
    for (int i = 0; i < 3000; ++i)
        points.emplace_back(i % 2 * 500, i % 390);
    line(points);
    // No frame has run since the line was drawn, so it is taken back before any of it has been
    // painted.
    board->undo();
    EXPECT_EQ(board->marks()->bounds(), QRectF());
}

TEST_F(MarksTest, takesBackOneOfManyFromBelowTheOthers)
{
    mark();
    line({{0, 360}, {40, 360}}, 0x00FF00, 2);
    for (int i = 0; i < 100; ++i)
        ring(i);
    // Author 2 goes on from (40, 360) to (40, 390) and so crosses the end of the red mark.
    tools->restoreDraw(LineDrawsData(2, {{40, 390}}));  // goes on after all that
    frames(20);
    EXPECT_EQ(at({40, 380}), QColor(Qt::green));
    for (int i = 0; i < 100; ++i)
        board->undo();
    frames(20);
    EXPECT_EQ(at({40, 380}), QColor(Qt::green)) << "what was added late belongs to its line";
    // Undo goes by when a line was begun: the rings went first, now the green line goes together
    // with its late part, and the older red mark stays.
    board->undo();
    frames(2);
    EXPECT_EQ(at({40, 370}), QColor(Qt::white));
    EXPECT_EQ(at({20, 360}), QColor(Qt::white));
    EXPECT_EQ(at(corner), QColor(Qt::red));
}

TEST_F(MarksTest, isSharpAgainWhereverAndHoweverLargeItIsShown)
{
    for (int i = 0; i < 100; ++i)
        ring(i);
    mark();
    for (int i = 0; i < 100; ++i)
        ring(i);
    const auto edgeOfMark = [&](int x, int y) {
        // A mark 4 wide around y 380 begins at 378, so row 377 must be pure white and row 378 pure
        // red; a blurred edge would be a mix.
        return at({x, y - 1}) == QColor(Qt::white) && at({x, y}) == QColor(Qt::red);
    };
    frames(20);
    EXPECT_TRUE(edgeOfMark(20, 378));
    board->setWidth(1048);
    board->setHeight(786);
    frames(20);
    EXPECT_TRUE(edgeOfMark(40, 756));
    board->changeScale(200);
    board->scrollView({0, -393});
    frames(20);
    // At four times the size, moved up by 393 * 2, the edge is at 378 * 4 - 786 = 726.
    EXPECT_TRUE(edgeOfMark(80, 726));

    stage->removeChild(board.get());
    mark();
    board->changeScale(100);
    stage->addChild(board);
    frames(20);
    EXPECT_TRUE(edgeOfMark(40, 756));
}

TEST_F(MarksTest, shinesThroughEvenlyHoweverLongItIsDrawn)
{
    const Value felt = Value::list({16, 0x0000FF, 50});
    Value line = Value::list({felt});
    tools->restoreDraw(LineInitData(1, felt, {20, 100}));
    // Points lie 0.3 apart and a frame runs at every hundredth, so the line is painted while it
    // grows. At opacity 50, parts laid over each other would show as darker spots.
    for (int step = 0; step <= 1500; ++step) {
        const QPointF point(20 + step * 0.3, 100);
        tools->restoreDraw(LineDrawsData(1, {point}));
        line.append(Value::list({point.x(), point.y()}));
        if (step % 100 == 0)
            frames(1);
    }
    const auto expectEven = [&] {
        frames(5);
        // ASSERT leaves just this lambda, so the second half of the test still runs.
        for (int x = 20; x < 470; ++x)
            ASSERT_EQ(at({x, 100}), at({20, 100})) << x;
    };
    expectEven();
    board->clear();
    tools->createCurrentLineView(Value::list({line}));
    expectEven();
}

/// Whoever may draw must not bring everybody else to a standstill.
TEST_F(MarksTest, neverTakesLongHoweverMuchIsDrawn)
{
    // Neither factor shares a divisor with its modulus, so no point comes twice among 5000, and y
    // stays below 340, clear of the corner.
    const auto zigzag = [](int count) {
        std::vector<QPointF> points;
        for (int i = 0; i < count; ++i)
            points.emplace_back(i * 311 % 523, i * 173 % 340);
        return points;
    };
    line(zigzag(300));
    // The limit is taken from 300 points on the same machine, so it doesn't depend on how quick
    // that machine is.
    const double most = 10 * frames(5);
    line(zigzag(5'000));
    line({{0, 100'000}, {20, -100'000}});
    EXPECT_LT(frames(60), most);
    mark();
    EXPECT_LT(frames(5), most);
    EXPECT_EQ(at(corner), QColor(Qt::red));
}

TEST_F(MarksTest, showsAPageWithLittleOnItAtOnce)
{
    Value line = Value::list({Value::list({4, 0xFF0000, 100})});
    for (const int x : {0, 40})
        line.append(Value::list({x, 380}));
    tools->createCurrentLineView(Value::list({line}));
    frames(1);
    EXPECT_EQ(at(corner), QColor(Qt::red));
}

TEST_F(MarksTest, fillsAPageWithoutHoldingAnybodyUp)
{
    Value page = Value::list();
    const auto add = [&](double x, double y, int steps) {
        Value line = Value::list({Value::list({4, 0xFF0000, 100})});
        for (int step = 0; step <= steps; ++step)
            line.append(Value::list({x + step, y}));
        page.append(line);
    };
    constexpr int lines = 3'000;
    for (int i = 0; i < lines; ++i)
        add(i % 50 * 10, i / 50 * 5, 8);
    add(0, 380, 40);
    const double once = testing::workOf([&] { tools->createCurrentLineView(page); });
    EXPECT_LT(frames(1), 100 * once);
    frames(100);
    EXPECT_EQ(at({4, 100}), QColor(Qt::red));
    EXPECT_EQ(at(corner), QColor(Qt::red));
    // Taken before the undo, so the corner has to be red again once the copy is shown, whatever
    // happened to the board since.
    const auto copy = board->marks()->copy();
    board->undo();
    frames(2);
    EXPECT_EQ(at(corner), QColor(Qt::white));

    // Elsewhere, as they were
    board->clear();
    EXPECT_EQ(board->marks()->childCount(), 0);
    board->changeBackground(copy);
    frames(100);
    EXPECT_EQ(at({4, 100}), QColor(Qt::red));
    EXPECT_EQ(at(corner), QColor(Qt::red));
}

}  // namespace
}  // namespace aulivo

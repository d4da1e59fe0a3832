/*
 * Checks how the viewport places, cuts, clears and pictures its page, which measures 524 by 393
 * units. Layers are added to the board and then looked for as pixels in a picture of it, while
 * zoom and scroll are read back as the view position, the page's top left corner in board units.
 * The blinker runs on time, so that test lets milliseconds pass. The last test measures text
 * layers without a board.
 */
#include <gtest/gtest.h>

#include "runtime/display/Bitmap.h"
#include "runtime/display/Stage.h"
#include "support/waitFor.h"
#include "whiteboard/drawing/BlinkerLayer.h"
#include "whiteboard/drawing/ShapeLayer.h"
#include "whiteboard/drawing/TextLayer.h"
#include "whiteboard/drawing/WhiteboardViewport.h"

namespace aulivo {
namespace {

using testing::letPass;

class ViewportTest : public ::testing::Test {
protected:
    std::shared_ptr<ShapeLayer> addSquare(double x, double y, QRgb color)
    {
        // The square covers 20 units right and down from its position. The pixel at x + 20 is
        // already outside, which later tests rely on.
        const auto square = make<ShapeLayer>(1, color);
        square->draw({20, 20});
        square->setPosition(x, y);
        board->addDrawLayer(square);
        return square;
    }
    [[nodiscard]] QColor at(int x, int y) const
    {
        return drawToPicture(*board, {524, 393}, {.ground = Qt::gray}).pixelColor(x, y);
    }

    std::shared_ptr<WhiteboardViewport> board = make<WhiteboardViewport>();
};

TEST_F(ViewportTest, fitsIntoItsRoom)
{
    board->setWidth(1048);
    // Twice the width alone doesn't enlarge the board, because the height still allows no more
    // than 1. Half the width does shrink it, as the tighter side decides.
    EXPECT_EQ(board->fitScale(), 1);
    EXPECT_EQ(board->width(), 1048);
    board->setWidth(262);
    EXPECT_EQ(board->fitScale(), 0.5);
}

TEST_F(ViewportTest, zoomsAroundTheMiddle)
{
    struct Step {
        double percent;
        QPointF expected;
        std::optional<QPointF> thenScroll;
    };
    // Each zoom keeps what lies in the middle, (262, 196.5), in place: from x -524 at 200 to 300
    // percent gives 262 - 786 * 1.5 = -917. The scroll of a row comes after its check and sets the
    // start for the next row. In the last row y would be 196.5 - 296.5 * 2 = -396.5, but it stops
    // at 393 - 786 = -393, where the page ends.
    const Step steps[] = {
        {200, {-262, -196.5}, QPointF(-524, -393)},
        {300, {-917, -687.75}, {}},
        {0, {-917, -687.75}, {}},  // no zoom at all
        {1e6, {-917, -687.75}, {}},
        {qQNaN(), {-917, -687.75}, {}},
        {100, {0, 0}, {}},
        {50, {0, 196.5}, QPointF(1e9, 5)},
        {100, {0, 0}, QPointF(-100, -100)},
        {200, {-462, -393}, {}},  // the page covers the board
    };
    for (const Step& step : steps) {
        board->changeScale(step.percent);
        EXPECT_EQ(board->getViewPosition(), step.expected) << step.percent;
        if (step.thenScroll)
            board->scrollView(*step.thenScroll);
    }
    board->scrollView({100, qInf()});
    EXPECT_EQ(board->getViewPosition(), QPointF());
}

TEST_F(ViewportTest, cutsThePageAtItsEdges)
{
    addSquare(514, 0, 0xFF0000);
    board->scrollView({-200, 100});
    // Scrolled by -200 the square covers x 314 to 334, but the page ends at 324, so it shows at
    // 320 and is cut off at 328.
    EXPECT_EQ(at(320, 110), QColor(Qt::red));
    EXPECT_EQ(at(328, 110), QColor(Qt::white));
}

TEST_F(ViewportTest, clearsThePageWithOrWithoutItsImage)
{
    QImage pixels(2, 2, QImage::Format_RGB32);
    pixels.fill(Qt::green);
    const auto image = make<Bitmap>(pixels);
    board->changeBackground(image);
    board->changeScale(200);
    addSquare(200, 200, 0xFF0000);

    board->clear(true);
    EXPECT_EQ(at(500, 300), QColor(Qt::green));
    EXPECT_EQ(board->getViewPosition(), QPointF(-262, -196.5));
    board->undo();
    EXPECT_EQ(at(500, 300), QColor(Qt::green));

    board->clear();
    EXPECT_EQ(at(500, 300), QColor(Qt::white));
    EXPECT_EQ(board->getViewPosition(), QPointF());
}

TEST_F(ViewportTest, showsTheFrozenPictureUntilItIsReleased)
{
    board->setWidth(200);  // smaller than the board has units
    addSquare(480, 350, 0xFF0000);
    const auto pointer = make<Node>();
    pointer->graphics().beginFill(0x000000);
    pointer->graphics().drawRect(0, 0, 10, 10);
    board->setPoiner(pointer);
    board->useSnapshot();
    board->clear();
    addSquare(100, 100, 0x0000FF);
    EXPECT_EQ(at(490, 360), QColor(Qt::red));
    EXPECT_EQ(at(110, 110), QColor(Qt::white));
    EXPECT_EQ(at(1, 1), QColor(Qt::white)) << "pointers aren't frozen";
    board->clearSnapshot();
    EXPECT_EQ(at(490, 360), QColor(Qt::white));
    EXPECT_EQ(at(110, 110), QColor(Qt::blue));
    EXPECT_NE(at(1, 1), QColor(Qt::white));
}

TEST_F(ViewportTest, givesPicturesOfTheWholePage)
{
    board->setWidth(1048);
    board->setHeight(786);
    addSquare(504, 373, 0xFF0000);
    const QImage thumbnail = board->getSnapshotForThumbnail()->pixels();
    EXPECT_EQ(thumbnail.size(), QSize(120, 90));
    // The square fills the page's last 20 units. At 120 / 524 it begins near (115, 85), so this
    // pixel is inside, whatever size the board is shown at.
    EXPECT_EQ(thumbnail.pixelColor(118, 88), QColor(Qt::red));

    board->changeScale(200);
    const QImage drawings = board->getDrawToolSnapShot()->pixels();
    // The size stays the same at a zoom of 200, and the picture holds the whole page, not the part
    // in view. Its empty places are transparent.
    EXPECT_EQ(drawings.size(), QSize(1200, 900));
    EXPECT_EQ(drawings.pixelColor(1190, 890), QColor(Qt::red));
    EXPECT_EQ(drawings.pixelColor(5, 5).alpha(), 0);
}

TEST_F(ViewportTest, blinksUntilTheNextHighlight)
{
    const auto blinker = make<BlinkerLayer>();
    blinker->setPosition(100, 100);
    blinker->setSize(50, 50);
    board->startBlink(blinker);
    addSquare(100, 100, 0xFF0000);
    const QColor shown = at(120, 120);
    EXPECT_EQ(at(95, 95), shown);
    EXPECT_NE(at(110, 110), QColor(Qt::red)) << "it lies above what is drawn";
    letPass(501);
    // This pixel lies just beyond the red square, which ends before 120, so the page itself shows
    // while the blinker is dark. It changes about every 500 ms.
    EXPECT_EQ(at(120, 120), QColor(Qt::white));
    letPass(500);
    EXPECT_EQ(at(120, 120), shown);
    board->startBlink(make<BlinkerLayer>());
    EXPECT_EQ(at(120, 120), QColor(Qt::white));
}

TEST(TextLayer, growsBothWays)
{
    const auto sizeOf = [](double code) {
        const auto text = make<TextLayer>(u"文字 ไทย\rtext"_s, 0x000000, code);
        return text->bounds();
    };
    const QRectF plain = sizeOf(1);
    // Maps size codes to their factor over code 1. An unknown code such as 20 falls back to 1.2.
    // The left margin of 2 grows with the text while the top one stays at 10.
    for (const auto& [code, scale] : std::map<double, double>{{3, 1.2}, {4, 2}, {5, 3}, {7, 4}, {9, 5}, {20, 1.2}}) {
        EXPECT_DOUBLE_EQ(sizeOf(code).width(), plain.width() * scale) << code;
        EXPECT_DOUBLE_EQ(sizeOf(code).height(), plain.height() * scale) << code;
        EXPECT_DOUBLE_EQ(sizeOf(code).left(), -2 * scale) << code;
        EXPECT_DOUBLE_EQ(sizeOf(code).top(), -10) << code;
    }
}

}  // namespace
}  // namespace aulivo

/*
 * Holds shrunken bitmaps against Qt's smooth scaling of the same picture. The sheet is full of
 * thin black strokes, which vanish or turn jagged when a painter merely picks single pixels, so a
 * small distance from the average shows that each source pixel has had its share. The tests cover
 * a single drawing, painting in parts, the sharp version that arrives later, and transparency.
 */
#include "runtime/display/Bitmap.h"

#include <gtest/gtest.h>

#include <QPainter>
#include <cmath>

#include "runtime/display/Stage.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

/// A table full of small signs, as a scanner makes it.
QImage scannedSheet(QSize size)
{
    // The second stroke of a sign sits at a height that depends on its column, so that neighbours
    // differ and a shifted picture can't pass for the right one.
    QImage sheet(size, QImage::Format_RGB32);
    sheet.fill(Qt::white);
    QPainter painter(&sheet);
    const auto stroke = [&](int x, int y, int width, int height) { painter.fillRect(x, y, width, height, Qt::black); };
    for (int y = 40; y < size.height(); y += 61)
        stroke(0, y, size.width(), 3);
    for (int x = 40; x < size.width(); x += 331)
        stroke(x, 0, 3, size.height());
    for (int y = 55; y < size.height(); y += 61) {
        for (int x = 50; x < size.width(); x += 23) {
            stroke(x, y, 4, 30);
            stroke(x, y + x % 27, 15, 4);
        }
    }
    return sheet;
}

/// How far the colours of two pictures lie apart, of 255.
double distance(const QImage& one, const QImage& other)
{
    // This is the root of the mean square. Green alone will do, as the sheets are black and white
    // and their three channels agree. Both pictures need the same size, for only that of the first
    // is looked at.
    double sum = 0;
    for (int y = 0; y < one.height(); ++y) {
        for (int x = 0; x < one.width(); ++x)
            sum += std::pow(qGreen(one.pixel(x, y)) - qGreen(other.pixel(x, y)), 2);
    }
    return std::sqrt(sum / one.width() / one.height());
}

QImage average(const QImage& picture, QSize size)
{
    return picture.scaled(size, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
}

TEST(BitmapTest, keepsThinStrokesFarBelowItsSize)
{
    struct Case {
        QSize sheet;
        double scale;
        QImage::Format format = QImage::Format_RGB32;
    };
    constexpr QSize a4(2480, 3508);
    // The scales lie on both sides of one half and far below it, and the odd size 1241 * 1755
    // can't be halved evenly.
    const Case cases[] = {
        {a4, 0.07},
        {a4, 0.27},
        {a4, 0.49},
        {a4, 0.55},
        {{1240, 1754}, 0.27},
        {{1241, 1755}, 0.52, QImage::Format_ARGB32},
        {{1240, 1754}, 0.52, QImage::Format_Grayscale8},
        {{1240, 1754}, 0.52, QImage::Format_Mono},
    };
    for (const Case& one : cases) {
        const QImage sheet = scannedSheet(one.sheet).convertToFormat(one.format);
        const QSize size = (QSizeF(one.sheet) * one.scale).toSize();
        const auto bitmap = make<Bitmap>(sheet);
        const QImage seen = drawToPicture(*bitmap, size, {.scaleX = one.scale, .scaleY = one.scale});
        EXPECT_LT(distance(seen, average(sheet.convertToFormat(QImage::Format_RGB32), size)), 2)
            << one.sheet.width() << " * " << one.scale << ", " << one.format;
    }
}

/// Where it is too large to be kept as it is seen, only what has changed is painted anew.
TEST(BitmapTest, looksTheSameWhenAPartIsPaintedAnew)
{
    const auto stage = make<Stage>(600, 400);
    const QImage sheet = scannedSheet({2480, 3508});
    const auto bitmap = make<Bitmap>(sheet);
    constexpr double scale = 0.77;
    bitmap->setScaleX(scale);
    bitmap->setScaleY(scale);
    // Uneven on purpose: the picture is expected to settle on whole pixels, so -700.4 and -900.7
    // show the part that begins at 700, 901.
    bitmap->setPosition(-700.4, -900.7);
    stage->addChild(bitmap);
    QImage seen(600, 400, QImage::Format_RGB32);
    const auto paint = [&](const QRect& area) {
        QPainter painter(&seen);
        stage->paint(painter, area, Qt::white);
    };
    paint({0, 0, 600, 400});
    const QImage whole = average(sheet, (QSizeF(sheet.size()) * scale).toSize());
    EXPECT_LT(distance(seen, whole.copy(700, 901, 600, 400)), 2);
    // The next painting goes into the same image, so the comparison needs a copy of its own.
    const QImage before = seen.copy();
    // An odd area in the middle: if the shrinking began at the corner of whatever is painted, its
    // pixels would be averaged in other groups and differ from those around.
    paint({101, 53, 37, 29});
    EXPECT_EQ(seen, before);
}

/// That takes too long for the event thread.
TEST(BitmapTest, shrinksLargePicturesBesideIt)
{
    const auto stage = make<Stage>(600, 800);
    const QImage sheet = scannedSheet({2480, 3508});
    const auto bitmap = make<Bitmap>(sheet);
    stage->addChild(bitmap);
    // The scale goes down and then up again, so the version made for one step is never the right
    // one for the next.
    for (const double scale : {0.2, 0.15, 0.21}) {
        bitmap->setScaleX(scale);
        bitmap->setScaleY(scale);
        const QSize size = (QSizeF(sheet.size()) * scale).toSize();
        const QImage whole = average(sheet, size);
        const auto isSharp = [&] { return distance(stage->picture().copy({{0, 0}, size}), whole) < 2; };
        // At first a rougher picture has to do. Being sharp at once would mean that the shrinking
        // had held up this thread.
        EXPECT_FALSE(isSharp());
        EXPECT_TRUE(testing::waitFor(isSharp)) << scale;
        EXPECT_FALSE(stage->takeDirtyRegion().isEmpty()) << "else nobody would see it";
    }
}

TEST(BitmapTest, keepsWhatIsTransparent)
{
    QImage pixels(300, 300, QImage::Format_ARGB32);
    pixels.fill(QColor(255, 0, 0, 128));
    const QImage seen = drawToPicture(*make<Bitmap>(pixels), {100, 100}, {.scaleX = 0.3, .scaleY = 0.3});
    // The alpha must come through unchanged, without a ground mixed in. 300 pixels at 0.3 end at
    // 90, so 95 lies outside and stays empty.
    EXPECT_EQ(seen.pixelColor(50, 50), QColor(255, 0, 0, 128));
    EXPECT_EQ(seen.pixelColor(95, 50).alpha(), 0);
}

}  // namespace
}  // namespace aulivo

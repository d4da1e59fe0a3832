/*
 * Compares the painter's output with a conversion of the whole picture in one go, over random
 * sizes, pixel formats and clip regions. Each round draws a picture with sharp edges, paints it
 * both ways onto equal screens and measures the difference in grey. Small differences are allowed,
 * as the two ways may round differently. The seed is fixed, so a round that fails can be repeated.
 */
#include "runtime/media/pictures/PicturePainter.h"

#include <gtest/gtest.h>

#include <QPainter>
#include <cmath>
#include <random>

extern "C" {
#include <libavutil/cpu.h>
#include <libavutil/pixdesc.h>
}

namespace aulivo {
namespace {

/// Like a desktop with text: thin dark strokes on bright grounds whose colours change slowly.
std::shared_ptr<const VideoPicture> makeDesktop(QSize size, AVPixelFormat format, std::mt19937& random)
{
    QImage desktop = PictureConverter::makeImage(size);
    QPainter painter(&desktop);
    QLinearGradient ground({0, 0}, QPointF(size.width(), size.height()));
    ground.setColorAt(0, QColor::fromHsv(static_cast<int>(random() % 360), 60, 255));
    ground.setColorAt(1, QColor::fromHsv(static_cast<int>(random() % 360), 60, 230));
    painter.fillRect(desktop.rect(), ground);
    // Strokes are 2 pixels wide and start 5 to 24 pixels apart; such edges make a shift or a seam
    // visible that a smooth ground would hide.
    for (int x = 3; x < size.width(); x += 5 + static_cast<int>(random() % 20))
        painter.fillRect(x, static_cast<int>(random() % 9), 2, size.height() / 2, Qt::black);
    painter.end();

    // This frame only points into the image and owns no pixels, so it has to be converted while
    // the image still exists.
    const auto frame = ffmpeg::makeFrame();
    frame->width = size.width();
    frame->height = size.height();
    frame->format = AV_PIX_FMT_BGR0;
    frame->data[0] = desktop.bits();
    frame->linesize[0] = static_cast<int>(desktop.bytesPerLine());
    return std::make_shared<const VideoPicture>(PictureConverter().toFrame(*frame, size, format));
}

/// The plain way: all of it at once.
QImage convertWhole(const VideoPicture& picture, QSize size)
{
    QImage image = PictureConverter::makeImage(size);
    const AVFrame& from = picture.frame();
    const ffmpeg::Scaler scaler(sws_getContext(from.width, from.height, static_cast<AVPixelFormat>(from.format),
                                               size.width(), size.height(), AV_PIX_FMT_BGR0,
                                               SWS_BICUBIC | SWS_ACCURATE_RND, nullptr, nullptr, nullptr));
    std::uint8_t* const lines[] = {image.bits()};
    const int strides[] = {static_cast<int>(image.bytesPerLine())};
    sws_scale(scaler.get(), from.data, from.linesize, 0, from.height, lines, strides);
    return image;
}

struct Difference {
    int most = 0;
    double mean = 0;
};

Difference compare(const QImage& one, const QImage& other, const QRegion& region)
{
    Difference difference;
    double sum = 0;
    double count = 0;
    // The rectangles of a QRegion don't overlap, so each pixel counts once. Their bottom and right
    // are the last pixels inside, hence the <=.
    for (const QRect& area : region) {
        for (int y = area.top(); y <= area.bottom(); ++y) {
            for (int x = area.left(); x <= area.right(); ++x) {
                const int here = std::abs(qGray(one.pixel(x, y)) - qGray(other.pixel(x, y)));
                difference.most = std::max(difference.most, here);
                sum += here;
                ++count;
            }
        }
    }
    // An empty region, as when the clip misses the picture, counts as no difference instead of
    // dividing by zero.
    difference.mean = count > 0 ? sum / count : 0;
    return difference;
}

class PicturePainterTest : public ::testing::Test {
protected:
    // The flags apply to the whole process. -1 returns to detecting the processor, also when a
    // test ends early.
    ~PicturePainterTest() override { av_force_cpu_flags(-1); }
};

TEST_F(PicturePainterTest, paintsWhatAWholeConversionWouldShow)
{
    std::mt19937 random(7);
    // Both ends are included: between(2, 400) picks one of 399 values.
    const auto between = [&](int least, int most) {
        return least + static_cast<int>(random() % static_cast<unsigned>(most - least + 1));
    };
    constexpr AVPixelFormat formats[] = {AV_PIX_FMT_YUV420P, AV_PIX_FMT_YUV420P, AV_PIX_FMT_YUV422P, AV_PIX_FMT_YUV444P,
                                         AV_PIX_FMT_BGR24};
    for (int round = 0; round < 150; ++round) {
        av_force_cpu_flags(round % 2 == 0 ? -1 : 0);  // 0: as on processors for which the library has no quick way
        const AVPixelFormat format = formats[random() % std::size(formats)];
        const QSize size(between(2, 400), between(2, 300));
        const auto picture = makeDesktop(size, format, random);
        // One round in three keeps the size; the others shrink each side on its own, down to about
        // a third: a width of 400 becomes 134 to 400.
        const QSize shown = random() % 3 == 0 ? size
                                              : QSize(between(1 + size.width() / 3, size.width()),
                                                      between(1 + size.height() / 3, size.height()));
        const QRect area({between(0, 30), between(0, 30)}, shown);
        // The area reaches at most 430 x 330, so it lies wholly on the screen, and magenta remains
        // around it to reveal paint in the wrong place.
        QImage screen(500, 400, QImage::Format_RGB32);
        screen.fill(Qt::magenta);
        QRegion region(screen.rect());
        if (random() % 2 == 0)
            region = QRegion(between(0, 200), between(0, 150), 100, 90) + QRegion(between(0, 90), 20, 50, 200);

        QImage expected = screen;
        QPainter plain(&expected);
        plain.setClipRegion(region);
        plain.drawImage(area, convertWhole(*picture, shown));
        plain.end();
        PicturePainter pictures;
        // The second pass uses the same painter and picture again, so anything kept from the first
        // must still give the right result.
        for (const bool isAgain : {false, true}) {
            QPainter painter(&screen);
            painter.setClipRegion(region);
            pictures.paint(painter, picture, area, true);
            painter.end();
            // The largest difference is taken over the whole screen, to catch paint outside the
            // clip. The mean is taken only where the picture shows, as untouched pixels would
            // dilute it.
            const auto difference = compare(screen, expected, screen.rect());
            const auto within = compare(screen, expected, region & area);
            EXPECT_LE(difference.most, 40) << isAgain;
            EXPECT_LE(within.mean, 3) << isAgain;
        }
        ASSERT_FALSE(HasFailure()) << av_get_pix_fmt_name(format) << ", " << size.width() << " x " << size.height()
                                   << " shown as " << shown.width() << " x " << shown.height() << ", round " << round;
    }
}

}  // namespace
}  // namespace aulivo

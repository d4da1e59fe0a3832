/*
 * Draws a scene whose colours follow from the place alone, stores it in the layouts of V4L2
 * cameras and checks decoded pictures against it. forms() lists the layouts, take() writes the
 * scene in one of them, and isMiddle() works out afresh what each sample should be. Both get their
 * colours from colourAt() and part(), so no reference picture has to be stored.
 */
#include "runtime/media/cameraScene.h"

#include <linux/videodev2.h>

#include <QBuffer>
#include <QImage>

namespace aulivo::testing {
namespace {

/// Places go from 0 to 1.
QRgb colourAt(double x, double y)
{
    const int brightness = qRound(30 + 190 * x);
    return qRgb(brightness, brightness, qRound(60 + 130 * y));
}

int part(char letter, QRgb colour)
{
    // Y goes from 16 for black to 235 for white, as 16 + 0.859 * 255 = 235. U and V lie around
    // 128, which is grey.
    const auto mix = [&](double least, double red, double green, double blue) {
        return qRound(least + red * qRed(colour) + green * qGreen(colour) + blue * qBlue(colour));
    };
    switch (letter) {
    case 'R': return qRed(colour);
    case 'G': return qGreen(colour);
    case 'B': return qBlue(colour);
    case 'Y': return mix(16, 0.257, 0.504, 0.098);
    case 'U': return mix(128, -0.148, -0.291, 0.439);
    case 'V': return mix(128, 0.439, -0.368, -0.071);
    // A '-' in a layout is a byte that carries no colour, written as 0.
    default: return 0;
    }
}

}  // namespace

std::string cameraScene::Form::parts() const
{
    std::string all;
    for (const Plane& plane : planes)
        all += plane.parts + ' ';
    return all;
}

int cameraScene::Form::lineFor(int width) const
{
    // Without planes, as for JPEG, a line has no fixed length. Otherwise the width is rounded up
    // to whole blocks: 5 pixels of YUYV take 3 blocks of 4 bytes, which makes 12.
    if (planes.empty())
        return 0;
    const int block = planes.front().block.width();
    return (width + block - 1) / block * static_cast<int>(planes.front().parts.size());
}

const std::vector<cameraScene::Form>& cameraScene::forms()
{
    static const std::vector<Form> all{
        {V4L2_PIX_FMT_YUYV, {{{2, 1}, "YUYV"}}},
        {V4L2_PIX_FMT_YVYU, {{{2, 1}, "YVYU"}}},
        {V4L2_PIX_FMT_UYVY, {{{2, 1}, "UYVY"}}},
        {V4L2_PIX_FMT_YUV420, {{{1, 1}, "Y"}, {{2, 2}, "U"}, {{2, 2}, "V"}}},
        {V4L2_PIX_FMT_YUV422P, {{{1, 1}, "Y"}, {{2, 1}, "U"}, {{2, 1}, "V"}}},
        {V4L2_PIX_FMT_NV12, {{{1, 1}, "Y"}, {{2, 2}, "UV"}}},
        {V4L2_PIX_FMT_NV21, {{{1, 1}, "Y"}, {{2, 2}, "VU"}}},
        {V4L2_PIX_FMT_GREY, {{{1, 1}, "Y"}}},
        {V4L2_PIX_FMT_Y16, {{{1, 1}, "-Y"}}},
        {V4L2_PIX_FMT_RGB24, {{{1, 1}, "RGB"}}},
        {V4L2_PIX_FMT_BGR24, {{{1, 1}, "BGR"}}},
        {V4L2_PIX_FMT_XRGB32, {{{1, 1}, "-RGB"}}},
        {V4L2_PIX_FMT_XBGR32, {{{1, 1}, "BGR-"}}},
        {V4L2_PIX_FMT_MJPEG, {}},
    };
    return all;
}

QByteArray cameraScene::take(const Form& form, QSize size, int bytesPerLine)
{
    const auto pixel = [size](int x, int y) { return colourAt((x + 0.5) / size.width(), (y + 0.5) / size.height()); };
    QByteArray bytes;
    for (const auto& [block, parts] : form.planes) {
        const bool isFirst = bytes.isEmpty();
        // bytesPerLine belongs to the first plane, padding included, and the later planes get
        // their share of it. With 640 bytes, the UV plane of NV12 has 640 * 2 / 2 = 640 and the U
        // plane of YUV420 has 640 * 1 / 2 = 320.
        const int length = isFirst ? bytesPerLine : bytesPerLine * static_cast<int>(parts.size()) / block.width();
        for (int y = 0; y < size.height(); y += block.height()) {
            QByteArray line;
            for (int x = 0; x < size.width(); x += block.width()) {
                int brightnesses = 0;  // each pixel has its own, but they share the colour of the first one
                for (const char letter : parts)
                    line += static_cast<char>(part(letter, pixel(letter == 'Y' ? x + brightnesses++ : x, y)));
            }
            // A reader that takes the padding for pixels gets wrong colours from it. A line that
            // is already longer than that is not cut.
            bytes += line.leftJustified(length, '\x55');
        }
    }
    if (!form.planes.empty())
        return bytes;
    QImage image(size, QImage::Format_RGB32);
    for (int y = 0; y < size.height(); ++y)
        for (int x = 0; x < size.width(); ++x)
            image.setPixel(x, y, pixel(x, y));
    QBuffer buffer(&bytes);
    image.save(&buffer, "JPG", 100);
    return bytes;
}

::testing::AssertionResult cameraScene::isMiddle(const AVFrame& picture, QSize taken, const Form& form)
{
    const QSize shown(picture.width, picture.height);
    // The largest part of the taken picture that has the shape of the shown one: 100x100 out of
    // 640x480 gives 480x480. The places then reach 0.375 to either side of the centre, so an
    // eighth of the scene is missing at the left and at the right.
    const QSizeF middle = QSizeF(shown).scaled(taken, Qt::KeepAspectRatio);
    const auto shortSide = [](QSize size) { return std::min(size.width(), size.height()); };
    // Whole pairs of pixels are cut off, and what lies between the pixels is made up
    const double allowed = 3 + 150 * (3.0 / shortSide(taken) + 1.0 / shortSide(shown));
    const bool isGrey = form.name == V4L2_PIX_FMT_GREY || form.name == V4L2_PIX_FMT_Y16;
    for (const int plane : {0, 1, 2}) {
        // In the decoded picture, U and V have one sample for every 2x2 pixels.
        const int block = plane == 0 ? 1 : 2;
        for (int y = 0; y < shown.height() / block; ++y) {
            for (int x = 0; x < shown.width() / block; ++x) {
                const double right = ((x + 0.5) * block / shown.width() - 0.5) * middle.width() / taken.width();
                const double down = ((y + 0.5) * block / shown.height() - 0.5) * middle.height() / taken.height();
                // A grey layout hands over no colour, so U and V must be neutral.
                const int expected = isGrey && plane > 0 ? 128 : part("YUV"[plane], colourAt(0.5 + right, 0.5 + down));
                const int found = picture.data[plane][y * picture.linesize[plane] + x];
                if (std::abs(found - expected) > allowed)
                    return ::testing::AssertionFailure() << "YUV"[plane] << " at " << x << ", " << y << " is " << found
                                                         << " in place of " << expected;
            }
        }
    }
    return ::testing::AssertionSuccess();
}

}  // namespace aulivo::testing

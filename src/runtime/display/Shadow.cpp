/*
 * Turns the alpha of a finished picture into a blurred shadow of the same size in one colour. The
 * alpha is spread to 16 bits, averaged along the rows, then along the columns, and at last
 * multiplied by the filter's colour and strength. The filter's distance and angle are not applied
 * here.
 */
#include "runtime/display/Shadow.h"

#include <QColor>
#include <algorithm>
#include <cmath>
#include <vector>

namespace aulivo {
namespace {

/// One pass of averaging along a row or column of coverage values.
void average(std::vector<std::uint16_t>& line, std::vector<std::uint16_t>& result, int radius)
{
    const int count = static_cast<int>(line.size());
    const int window = 2 * radius + 1;
    int sum = 0;
    for (int i = -radius; i <= radius; ++i)
        sum += i >= 0 && i < count ? line[i] : 0;
    for (int i = 0; i < count; ++i) {
        result[i] = static_cast<std::uint16_t>(sum / window);
        const int enters = i + radius + 1;
        const int leaves = i - radius;
        sum += (enters < count ? line[enters] : 0) - (leaves >= 0 ? line[leaves] : 0);
    }
    // Leaves the result in `line`, ready for the next pass.
    line.swap(result);
}

/// Two passes come close enough to a soft edge.
template <class At>
void blur(int lines, int length, int radius, At at)
{
    if (radius < 1)
        return;
    std::vector<std::uint16_t> line(length);
    std::vector<std::uint16_t> spare(length);
    for (int i = 0; i < lines; ++i) {
        for (int j = 0; j < length; ++j)
            line[j] = at(i, j);
        average(line, spare, radius);
        average(line, spare, radius);
        for (int j = 0; j < length; ++j)
            at(i, j) = line[j];
    }
}

}  // namespace

QImage makeShadow(const QImage& picture, const Filter& filter, double scaleX, double scaleY)
{
    const int width = picture.width();
    const int height = picture.height();
    constexpr int finer = 256;  // keeps what rounding would lose between the passes
    std::vector<std::uint16_t> coverage(static_cast<std::size_t>(width) * height);
    for (int y = 0; y < height; ++y) {
        // Reads 32 bits per pixel, so the picture has to be in such a format.
        const auto* line = reinterpret_cast<const QRgb*>(picture.constScanLine(y));
        for (int x = 0; x < width; ++x)
            coverage[static_cast<std::size_t>(y) * width + x] =
                static_cast<std::uint16_t>(qAlpha(line[x]) * (finer - 1));
    }
    const auto pixel = [&](int x, int y) -> std::uint16_t& {
        return coverage[static_cast<std::size_t>(y) * width + x];
    };
    // Each of the two passes reaches one radius further: a blur of 8 at scale 2 gives radius 4 and
    // spreads by 8 pixels. Less than 4 scaled pixels leaves the edge sharp.
    blur(height, width, static_cast<int>(filter.blurX * scaleX / 4),
         [&](int y, int x) -> std::uint16_t& { return pixel(x, y); });
    blur(width, height, static_cast<int>(filter.blurY * scaleY / 4),
         [&](int x, int y) -> std::uint16_t& { return pixel(x, y); });

    QImage shadow(picture.size(), QImage::Format_ARGB32_Premultiplied);
    // Also takes back the factor 255 from above. A strength above 1 can exceed full cover, hence
    // the limit below.
    const double alpha = filter.colour.alphaF() * filter.strength / (finer - 1);
    for (int y = 0; y < height; ++y) {
        auto* line = reinterpret_cast<QRgb*>(shadow.scanLine(y));
        for (int x = 0; x < width; ++x) {
            const int cover = std::min(255, static_cast<int>(pixel(x, y) * alpha));
            line[x] = qPremultiply(qRgba(filter.colour.red(), filter.colour.green(), filter.colour.blue(), cover));
        }
    }
    return shadow;
}

}  // namespace aulivo

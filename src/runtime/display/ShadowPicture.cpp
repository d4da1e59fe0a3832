/*
 * Keeps the outline of a node as 8-bit coverage and the blurred shadow made from it, and renews as
 * little of both as it can. paint() sees whether place or scale differ or something lies in
 * _changed, has renewShape() draw that part again, and calls blur() only if the coverage came out
 * different. blur() sends the coverage through averaging, turning and colouring once for each
 * filter. Both pictures are placed relative to the node's origin, so moving the node alone costs
 * nothing but a copy.
 */
#include "runtime/display/ShadowPicture.h"

#include <QPainter>
#include <array>
#include <cmath>
#include <cstring>
#include <numbers>

namespace aulivo {
namespace {

/// How much of each pixel is covered, 0 to 255.
struct Coverage {
    /// Columns that the processor works on at once; lines are filled up to a multiple of it.
    static constexpr int strip = 16;

    int width;
    int height;
    int stride;
    std::vector<float> values;

    // Rounds the line length up to whole strips: a width of 20 gives a stride of 32. The filling
    // starts as 0 and is averaged along with the rest, but is never turned or coloured.
    Coverage(int width, int height)
        : width(width),
          height(height),
          stride((width + strip - 1) / strip * strip),
          values(static_cast<std::size_t>(stride) * height)
    {
    }
    [[nodiscard]] float* line(int y) { return values.data() + static_cast<std::ptrdiff_t>(y) * stride; }
};

Coverage coverageOf(const QImage& shape)
{
    // Reads one byte per pixel, so the shape has to be Format_Alpha8.
    Coverage coverage(shape.width(), shape.height());
    for (int y = 0; y < coverage.height; ++y)
        std::copy_n(shape.constScanLine(y), coverage.width, coverage.line(y));
    return coverage;
}

// Swaps rows and columns, so that the averaging of columns can serve for the rows too. Turning
// twice restores the order.
Coverage turned(Coverage& coverage)
{
    constexpr int block = 16;  // keeps both sides in the processor's cache
    Coverage result(coverage.height, coverage.width);
    for (int top = 0; top < coverage.height; top += block) {
        const int bottom = std::min(top + block, coverage.height);
        for (int x = 0; x < coverage.width; ++x) {
            float* line = result.line(x);
            for (int y = top; y < bottom; ++y)
                line[y] = coverage.line(y)[x];
        }
    }
    return result;
}

/// Each value becomes the average of those above and below it.
void averageColumns(Coverage& coverage, int radius)
{
    const float share = 1.0F / static_cast<float>(2 * radius + 1);
    Coverage result(coverage.width, coverage.height);
    for (int left = 0; left < coverage.stride; left += Coverage::strip) {
        std::array<float, Coverage::strip> sums{};
        for (int y = -radius; y < coverage.height; ++y) {
            if (y + radius < coverage.height) {
                const float* entering = coverage.line(y + radius) + left;
                for (int x = 0; x < Coverage::strip; ++x)
                    sums[x] += entering[x];
            }
            if (y < 0)
                continue;
            float* average = result.line(y) + left;
            for (int x = 0; x < Coverage::strip; ++x)
                average[x] = sums[x] * share;
            // Taken away after the average is written, since this line still belongs to the window
            // of y.
            if (y >= radius) {
                const float* leaving = coverage.line(y - radius) + left;
                for (int x = 0; x < Coverage::strip; ++x)
                    sums[x] -= leaving[x];
            }
        }
    }
    // A separate result is needed because the lines that leave must still hold their old values.
    coverage = std::move(result);
}

/// Two passes come close enough to a soft edge.
void blurColumns(Coverage& coverage, double size)
{
    // A size of 16 gives radius 4, so two passes spread the shape by 8 pixels. Below 4 nothing is
    // blurred.
    const int radius = static_cast<int>(size / 4);
    for (int pass = 0; pass < 2 && radius > 0; ++pass)
        averageColumns(coverage, radius);
}

QImage colour(Coverage& coverage, const Filter& filter)
{
    // There are just 256 steps of cover, so the colour is worked out once for each instead of for
    // each pixel.
    std::array<QRgb, 256> shades{};
    for (int i = 0; i < 256; ++i) {
        const int alpha = std::min(255, static_cast<int>(i * filter.colour.alphaF() * filter.strength));
        shades[i] = qPremultiply(qRgba(filter.colour.red(), filter.colour.green(), filter.colour.blue(), alpha));
    }
    QImage image(coverage.width, coverage.height, QImage::Format_ARGB32_Premultiplied);
    // Adding and taking away fractions can leave a sum slightly off, even below 0; the clamp keeps
    // the index inside the table.
    for (int y = 0; y < coverage.height; ++y)
        std::transform(coverage.line(y), coverage.line(y) + coverage.width, reinterpret_cast<QRgb*>(image.scanLine(y)),
                       [&](float value) { return shades[std::clamp(static_cast<int>(value + 0.5F), 0, 255)]; });
    return image;
}

QPointF offsetOf(const Filter& filter)
{
    // In the node's own units, with y pointing down: a distance of 4 goes right at 0 degrees and
    // down at 90.
    const double angle = filter.angleDegrees * std::numbers::pi / 180;
    return {filter.distance * std::cos(angle), filter.distance * std::sin(angle)};
}

}  // namespace

QMarginsF ShadowPicture::reach(const std::vector<Filter>& filters, const PixelSpace& space)
{
    const double scaleX = std::abs(space.scaleX);
    const double scaleY = std::abs(space.scaleY);
    // Starts at 0 on all sides, so a shadow thrown far to one side never shrinks the area on the
    // other. At scale 1, a blur of 8 and an offset of 5 to the right need 5 pixels on the left and
    // 15 on the right.
    QMarginsF reach;
    for (const Filter& filter : filters) {
        const QPointF offset = offsetOf(filter);
        const double x = filter.blurX * scaleX + 2;
        const double y = filter.blurY * scaleY + 2;
        reach = QMarginsF(
            std::max(reach.left(), x - offset.x() * scaleX), std::max(reach.top(), y - offset.y() * scaleY),
            std::max(reach.right(), x + offset.x() * scaleX), std::max(reach.bottom(), y + offset.y() * scaleY));
    }
    return reach;
}

void ShadowPicture::paint(QPainter& painter, const PixelSpace& space, const QRectF& bounds,
                          const std::vector<Filter>& filters, const DrawShape& drawShape)
{
    const PixelSpace scaled{space.scaleX, space.scaleY};
    const QRect place = scaled.map(bounds).normalized().marginsAdded(reach(filters, space)).toAlignedRect();
    // A new place or scale makes the old pixels useless, so all is drawn again. Changes in the
    // drawing itself are known only through _changed.
    const bool isNew = place != _place || space.scaleX != _scaleX || space.scaleY != _scaleY;
    if (isNew) {
        _place = place;
        _scaleX = space.scaleX;
        _scaleY = space.scaleY;
        _shape = QImage(place.size(), QImage::Format_Alpha8);
        _shape.fill(0);
    }
    const QRect changed = scaled.map(_changed).normalized().toAlignedRect().adjusted(-1, -1, 1, 1);
    if (isNew || !_changed.isNull()) {
        // Cutting the changed part to the place keeps renewShape() from writing outside _shape.
        const bool hasOtherOutline = renewShape(isNew ? place : changed & place, drawShape);
        // A change that leaves the coverage alone, such as another opaque colour, is spared the
        // blurring, which is the costly part.
        if (isNew || hasOtherOutline)
            blur(filters);
        _changed = {};
    }
    painter.setTransform({});
    painter.drawImage(QPoint(qRound(space.x), qRound(space.y)) + _place.topLeft(), _shadow);
}

/// False when it covers the same as before.
bool ShadowPicture::renewShape(const QRect& pixels, const DrawShape& drawShape)
{
    if (pixels.isEmpty())
        return false;
    QImage part(pixels.size(), QImage::Format_ARGB32_Premultiplied);
    part.fill(Qt::transparent);
    QPainter painter(&part);
    painter.setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
    // Moves the first of these pixels to the corner of the small picture.
    drawShape(painter, {_scaleX, _scaleY, -static_cast<double>(pixels.x()), -static_cast<double>(pixels.y())});
    // The painter has to let go of the picture before it is read.
    painter.end();

    const QImage covered = part.convertToFormat(QImage::Format_Alpha8);
    const QPoint at = pixels.topLeft() - _place.topLeft();
    const auto width = static_cast<std::size_t>(pixels.width());
    bool isOther = false;
    // Goes line by line, since the two pictures differ in line length. One byte per pixel makes
    // the width also the number of bytes to compare.
    for (int y = 0; y < pixels.height(); ++y) {
        const uchar* now = covered.constScanLine(y);
        uchar* before = _shape.scanLine(at.y() + y) + at.x();
        if (std::memcmp(before, now, width) == 0)
            continue;
        std::memcpy(before, now, width);
        isOther = true;
    }
    return isOther;
}

void ShadowPicture::blur(const std::vector<Filter>& filters)
{
    _shadow = QImage(_place.size(), QImage::Format_ARGB32_Premultiplied);
    _shadow.fill(Qt::transparent);
    QPainter painter(&_shadow);
    for (const Filter& filter : filters) {
        // Each filter starts from the plain shape, so no shadow casts another; later ones are laid
        // over earlier ones.
        Coverage coverage = coverageOf(_shape);
        blurColumns(coverage, filter.blurY * std::abs(_scaleY));
        Coverage onItsSide = turned(coverage);
        blurColumns(onItsSide, filter.blurX * std::abs(_scaleX));
        coverage = turned(onItsSide);
        const QPointF offset = offsetOf(filter);
        // The offset is rounded to whole pixels, which keeps the blurred picture from being
        // resampled. The margins from reach() leave room for it.
        painter.drawImage(QPoint(qRound(offset.x() * _scaleX), qRound(offset.y() * _scaleY)), colour(coverage, filter));
    }
}

}  // namespace aulivo

#include "runtime/display/shrink.h"

#include <cmath>
#include <cstring>
#include <vector>

namespace aulivo {
namespace {

/// The pixels of a line that one of the shrunk line covers, and what each gives to it: together 256.
struct Covered {
    int first = 0;
    std::vector<std::uint16_t> shares;

    [[nodiscard]] int end() const { return first + static_cast<int>(shares.size()); }
};

/// For `count` pixels of the shrunk line.
std::vector<Covered> coveredFrom(int begin, int count, int shrunkLength, int length)
{
    std::vector<Covered> line(static_cast<std::size_t>(count));
    const double width = static_cast<double>(length) / shrunkLength;
    for (Covered& covered : line) {
        const double from = begin++ * width;
        covered.first = std::min(static_cast<int>(from), length - 1);
        for (int given = 0; given < 256;) {
            const int next = covered.end() + 1;
            const double reached = next == length ? 1 : std::min((next - from) / width, 1.0);
            const int sum = static_cast<int>(std::lround(256 * reached));
            covered.shares.push_back(static_cast<std::uint16_t>(sum - given));
            given = sum;
        }
    }
    return line;
}

/// As four bytes a pixel, which can be added up.
QImage plain(const QImage& picture, QRect area)
{
    using Format = QImage::Format;
    const Format format = picture.hasAlphaChannel() ? Format::Format_ARGB32_Premultiplied : Format::Format_RGB32;
    if (picture.format() != format)
        return picture.copy(area).convertToFormat(format);
    return {picture.constScanLine(area.y()) + 4 * static_cast<std::ptrdiff_t>(area.x()), area.width(), area.height(),
            picture.bytesPerLine(), format};
}

/// In steps that compilers turn into a few instructions: all of a large picture passes here.
void add(const uchar* __restrict bytes, std::size_t count, std::uint16_t share, std::uint16_t* __restrict sums)
{
    constexpr std::size_t step = 16;
    for (; count >= step; count -= step, bytes += step, sums += step) {
        for (std::size_t i = 0; i < step; ++i)
            sums[i] += static_cast<std::uint16_t>(bytes[i] * share);
    }
    for (std::size_t i = 0; i < count; ++i)
        sums[i] += static_cast<std::uint16_t>(bytes[i] * share);
}

/// The average of pixels whose four colours have been added up.
QRgb average(const std::uint16_t* sums, const std::vector<std::uint16_t>& shares)
{
    constexpr std::uint64_t halves = 0x0080'0080'0080'0080;
    constexpr std::uint64_t bytes = 0x00FF'00FF'00FF'00FF;
    std::uint64_t all = halves;  // four sums at once
    for (const std::uint64_t share : shares) {
        std::uint64_t pixel = 0;
        std::memcpy(&pixel, sums, sizeof(pixel));
        all += ((pixel + halves) >> 8 & bytes) * share;
        sums += 4;
    }
    all = all >> 8 & bytes;
    all |= all >> 8;
    return static_cast<QRgb>((all & 0xFFFF) | (all >> 16 & 0xFFFF'0000));
}

std::int64_t pixelsOf(QSize size)
{
    return static_cast<std::int64_t>(size.width()) * size.height();
}

}  // namespace

bool takesLongToShrink(const QImage& picture, QSize size)
{
    constexpr std::int64_t quicklyDone = 2048 * 2048;  // some milliseconds
    constexpr int fewForEach = 4;                      // then it is the screen that has so many
    return pixelsOf(picture.size()) > std::max(quicklyDone, fewForEach * pixelsOf(size));
}

QImage shrink(const QImage& picture, QSize size, QRect part)
{
    const auto rows = coveredFrom(part.y(), part.height(), size.height(), picture.height());
    const auto columns = coveredFrom(part.x(), part.width(), size.width(), picture.width());
    const int left = columns.front().first;
    const int width = columns.back().end() - left;

    QImage result(part.size(), plain(picture, {0, 0, 1, 1}).format());
    std::vector<std::uint16_t> sums(4 * static_cast<std::size_t>(width));
    for (int y = 0; y < part.height(); ++y) {
        const Covered& row = rows[static_cast<std::size_t>(y)];
        const QImage lines = plain(picture, {left, row.first, width, static_cast<int>(row.shares.size())});
        std::ranges::fill(sums, 0);
        for (int line = 0; line < lines.height(); ++line)
            add(lines.constScanLine(line), sums.size(), row.shares[static_cast<std::size_t>(line)], sums.data());

        auto* pixel = reinterpret_cast<QRgb*>(result.scanLine(y));
        for (const Covered& column : columns)
            *pixel++ = average(&sums[4 * static_cast<std::size_t>(column.first - left)], column.shares);
    }
    return result;
}

}  // namespace aulivo

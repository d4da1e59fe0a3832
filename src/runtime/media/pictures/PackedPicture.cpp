/*
 * Unpacks a fetched picture, with the cheap checks ahead of the costly work: format, traps, then
 * the size, and only then the pixels. A refusal returns a fault and no picture. What passes may be
 * scaled down while it is read, and gets a second, shrunk copy if drawing it in its box would take
 * long.
 */
#include "runtime/media/pictures/PackedPicture.h"

#include <QBuffer>
#include <QImageReader>

#include "runtime/display/shrink.h"
#include "runtime/media/pictures/pictureTraps.h"
#include "runtime/value/limits.h"

namespace aulivo {
namespace {

std::int64_t pixelsOf(QSize size)
{
    // Widened before multiplying: 100000 × 100000 would overflow an int.
    return static_cast<std::int64_t>(size.width()) * size.height();
}

bool isWithin(QSize size, QSize largest)
{
    return size.boundedTo(largest) == size;
}

/// Qt has a limit of its own, for any picture anywhere. The largest of ours may have eight bytes a pixel.
void liftLimitOfQt()
{
    constexpr std::int64_t megabyte = 1024 * 1024;
    QImageReader::setAllocationLimit(static_cast<int>(limits::picturePixels * 8 / megabyte));
}

}  // namespace

PackedPicture::Unpacked PackedPicture::unpack() const
{
    QBuffer buffer;
    buffer.setData(_file);
    buffer.open(QIODevice::ReadOnly);
    const QByteArray format = QImageReader::imageFormat(&buffer);
    // Qt's other formats include some that read further files.
    const bool isKnown = QList<QByteArray>{"jpeg", "png", "gif"}.contains(format);
    if (!isKnown)
        return {.fault = u"The answer is no picture"_s};
    if (format == "jpeg" && pictureTraps::isDrawnTooOften(_file))
        return {.fault = u"The picture would take too long to unpack"_s};
    if (format == "png") {
        // A QBuffer takes no new data while it is open; the reader opens it again.
        buffer.close();
        buffer.setData(pictureTraps::seenOf(_file));
    }
    QImageReader reader(&buffer, format);
    const QSize size = reader.size();
    if (pixelsOf(size) > limits::picturePixels)
        return {.fault = u"The picture is too large: %1 × %2"_s.arg(size.width()).arg(size.height())};
    // A picture of 4000 × 2 for 1000 × 1000 would come out as 1000 × 0; the last step makes that
    // 1000 × 1.
    if (!_largest.isEmpty() && !isWithin(size, _largest))
        reader.setScaledSize(size.scaled(_largest, Qt::KeepAspectRatio).expandedTo({1, 1}));
    // Runs once, and has to precede the read, which is where Qt applies its limit.
    [[maybe_unused]] static const bool isLifted = (liftLimitOfQt(), true);
    QImage picture = reader.read();
    if (picture.isNull())
        return {.fault = u"The picture is damaged: "_s + reader.errorString()};
    if (picture.depth() > 32)  // finer than screens, it would take twice the memory
        picture.convertTo(QImage::Format_ARGB32_Premultiplied);
    // Without a box the sides come out negative, so this is empty and no shrunk copy is made.
    const QSize seen = QSizeF(picture.size()).scaled(_box, Qt::KeepAspectRatio).toSize();
    if (seen.isEmpty() || !takesLongToShrink(picture, seen))
        return {.picture = picture};
    return {.picture = picture, .shrunk = shrink(picture, seen, {{0, 0}, seen})};
}

}  // namespace aulivo

/*
 * Looks through the bytes of PNG and JPEG files without unpacking them: one function copies a PNG
 * without the chunks it can do without, the other counts the scans of a JPEG. Both find their way
 * by the lengths written in the file.
 */
#include "runtime/media/pictures/pictureTraps.h"

#include <QtEndian>
#include <algorithm>

namespace aulivo {

QByteArray pictureTraps::seenOf(const QByteArray& png)
{
    constexpr qsizetype signature = 8;
    constexpr qsizetype frame = 12;  // a chunk's length, its kind and its checksum
    QByteArray seen = png.first(std::min(signature, png.size()));
    for (qsizetype at = signature; at + frame <= png.size();) {
        // A length beyond the end is cut to what is left, so a last chunk that breaks off is still
        // copied.
        const qsizetype size = std::min(frame + qFromBigEndian<quint32>(png.constData() + at), png.size() - at);
        const QByteArrayView kind(png.constData() + at + 4, 4);
        const bool isNeeded = kind.front() >= 'A' && kind.front() <= 'Z';
        if (isNeeded || kind == "tRNS")
            seen += QByteArrayView(png).sliced(at, size);
        at += size;
    }
    return seen;
}

bool pictureTraps::isDrawnTooOften(const QByteArray& jpeg)
{
    constexpr int mostScans = 100;  // usual are ten; each takes a moment for a large picture
    constexpr uchar startOfScan = 0xDA;
    constexpr uchar end = 0xD9;
    int scans = 0;
    for (qsizetype at = 0; (at = jpeg.indexOf('\xFF', at)) >= 0 && at + 4 <= jpeg.size();) {
        const auto marker = static_cast<uchar>(jpeg[at + 1]);
        if (marker == end)
            break;
        if (marker == startOfScan && ++scans > mostScans)
            return true;
        // Markers without a length, and zeros stuffed after 0xFF, are passed byte by byte. Other
        // segments are jumped over whole, so a thumbnail inside one adds no scans.
        const bool isAlone = marker < 0xC0 || marker == 0xFF || (marker >= 0xD0 && marker <= 0xD8);
        at += isAlone ? 1 : 2 + qFromBigEndian<quint16>(jpeg.constData() + at + 2);
    }
    return false;
}

}  // namespace aulivo

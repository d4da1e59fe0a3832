/*
 * Packs images in memory and checks what unpacking gives back: the same pixels without attached
 * text, and a null picture for a JPEG with far too many scans.
 */
#include "runtime/media/pictures/PackedPicture.h"

#include <gtest/gtest.h>

#include <QBuffer>
#include <QImageWriter>

namespace aulivo {
namespace {

// Progressive writing matters for JPEG only: it spreads the picture over several scans.
QByteArray pack(const QImage& picture, const char* format)
{
    QBuffer buffer;
    QImageWriter writer(&buffer, format);
    writer.setProgressiveScanWrite(true);
    EXPECT_TRUE(writer.write(picture)) << writer.errorString().toStdString();
    return buffer.data();
}

TEST(PackedPictureTest, unpacksOfAPngOnlyWhatIsSeen)
{
    QImage picture(3, 2, QImage::Format_Indexed8);
    picture.setColorTable({qRgb(200, 0, 0), qRgba(0, 200, 0, 100)});
    picture.fill(0);
    picture.setPixel(1, 1, 1);
    picture.setText(u"Comment"_s, QString(100'000, u'x'));
    const QImage unpacked = PackedPicture(pack(picture, "png")).unpack().picture;
    EXPECT_EQ(unpacked.convertToFormat(QImage::Format_ARGB32), picture.convertToFormat(QImage::Format_ARGB32));
    EXPECT_TRUE(unpacked.textKeys().isEmpty()) << "a thousand of them take gigabytes";
}

TEST(PackedPictureTest, refusesAJpegThatIsDrawnOverAndOverAgain)
{
    QImage picture(300, 200, QImage::Format_RGB32);
    picture.fill(Qt::darkCyan);
    const QByteArray once = pack(picture, "jpeg");
    // FF DA starts a scan, and the file's last two bytes mark its end. Repeating what lies between
    // adds scans that cost decoding time but few bytes; repeated once, it gives the original file
    // again.
    const qsizetype lastScan = once.lastIndexOf("\xFF\xDA");
    const auto drawn = [&](int times) {
        return once.first(lastScan) + once.sliced(lastScan).chopped(2).repeated(times) + once.last(2);
    };
    EXPECT_EQ(PackedPicture(drawn(1)).unpack().picture.size(), picture.size());
    EXPECT_TRUE(PackedPicture(drawn(10'000)).unpack().picture.isNull());
}

}  // namespace
}  // namespace aulivo

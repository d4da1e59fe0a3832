#pragma once

#include <QImage>

#include "runtime/http/HttpLoader.h"
#include "runtime/http/PictureLimits.h"
#include "runtime/media/pictures/PackedPicture.h"

namespace aulivo {

/// Fetches a JPEG, PNG or GIF picture. Complete once it is whole and unpacked; anything else is an "ioError".
class PictureLoader final : public HttpLoader {
public:
    static inline const QString unpackedAgain = u"unpackedAgain"_s;

    explicit PictureLoader(const PictureLimits& limits = {});
    ~PictureLoader() override { _exchange.abort(); }

    void close() override;  ///< also ends the transfer

    [[nodiscard]] bool isArriving() const { return _exchange.isArriving() || _unpacking; }
    [[nodiscard]] qint64 keptBytes() const { return _exchange.keptBytes(); }  ///< of one that was interrupted
    [[nodiscard]] const QImage& picture() const { return _unpacked.picture; }
    [[nodiscard]] const QImage& shrunkPicture() const { return _unpacked.shrunk; }  ///< to `box`, if that takes long
    void releasePicture();                                                          ///< the file stays
    void unpackAgain();  ///< "unpackedAgain" tells when it is there

    QSizeF box;  ///< where it will be seen, in pixels; empty: nobody knows

protected:
    void received() override { unpack(complete); }

private:
    void unpack(const QString& news);
    void take(const PackedPicture::Unpacked& unpacked, const QString& news);

    QSize _largest;
    PackedPicture::Unpacked _unpacked;
    std::shared_ptr<void> _unpacking;  // while it waits for the thread; it is dropped there with this
};

}  // namespace aulivo

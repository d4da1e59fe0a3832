#pragma once

#include <QImage>

#include "runtime/http/HttpLoader.h"
#include "runtime/http/PictureLimits.h"
#include "runtime/media/PackedPicture.h"

namespace aulivo {

/// Fetches a JPEG, PNG or GIF picture. Complete once it is whole and unpacked; anything else is an "ioError".
/// Large pictures are unpacked one after the other on a thread of their own: each takes long, and much memory.
class PictureLoader final : public HttpLoader {
public:
    static inline const QString unpackedAgain = u"unpackedAgain"_s;

    explicit PictureLoader(const PictureLimits& limits = {});
    ~PictureLoader() override { _exchange.abort(); }

    void close() override;  ///< also ends the transfer

    [[nodiscard]] bool isArriving() const { return _exchange.isArriving() || _unpacking; }
    [[nodiscard]] const QImage& picture() const { return _picture; }
    void releasePicture();  ///< the file stays
    void unpackAgain();     ///< "unpackedAgain" tells when it is there: a small picture is at once

protected:
    void received() override { unpack(complete); }

private:
    void unpack(const QString& news);
    void take(const PackedPicture::Unpacked& unpacked, const QString& news);

    QSize _largest;
    QImage _picture;
    std::shared_ptr<void> _unpacking;  // while it waits for the thread; it is dropped there with this
};

}  // namespace aulivo

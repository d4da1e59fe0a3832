#pragma once

#include <QImage>

#include "runtime/http/HttpLoader.h"

namespace aulivo {

/// Fetches a JPEG, PNG or GIF picture. Complete once it is whole and decoded; anything else is an "ioError".
class PictureLoader final : public HttpLoader {
public:
    PictureLoader() : HttpLoader(HttpLimits::picture) {}
    ~PictureLoader() override { _exchange.abort(); }

    void close() override;  ///< also ends the transfer

    [[nodiscard]] bool isArriving() const { return _exchange.isArriving(); }
    [[nodiscard]] const QImage& picture() const { return _picture; }
    void releasePicture() { _picture = {}; }  ///< the file stays
    void decodeAgain();

protected:
    void accept(const QByteArray& body) override;

private:
    [[nodiscard]] static QImage decode(const QByteArray& file);

    QImage _picture;
};

}  // namespace aulivo

#pragma once

#include <QByteArray>
#include <QImage>

namespace aulivo {

/// A JPEG, PNG or GIF picture as it was fetched. It may unpack to a thousand times its bytes, so it is asked for its
/// size first.
class PackedPicture {
public:
    /// One that doesn't fit into `largest` is unpacked smaller, so that it does. Without it each keeps its own size.
    /// `box`: where it will be seen, as large as it fits.
    explicit PackedPicture(QByteArray file, QSize largest = {}, QSizeF box = {})
        : _file(std::move(file)), _largest(largest), _box(box)
    {
    }

    struct Unpacked {
        QImage picture;  ///< none: it has a fault
        QImage shrunk;   ///< to the box, if that takes long
        QString fault;
    };

    [[nodiscard]] Unpacked unpack() const;  ///< takes too long for the event thread

private:
    QByteArray _file;
    QSize _largest;
    QSizeF _box;
};

}  // namespace aulivo

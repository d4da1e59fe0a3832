#pragma once

#include <QByteArray>
#include <QImage>

namespace aulivo {

/// A JPEG, PNG or GIF picture as it was fetched. It may unpack to a thousand times its bytes, so it is asked for its
/// size first.
class PackedPicture {
public:
    /// One that doesn't fit into `largest` is unpacked smaller, so that it does. Without it each keeps its own size.
    explicit PackedPicture(QByteArray file, QSize largest = {}) : _file(std::move(file)), _largest(largest) {}

    struct Unpacked {
        QImage picture;  ///< none: it has a fault
        QString fault;
    };

    [[nodiscard]] bool takesLong() const;   ///< to unpack: too long for the event thread
    [[nodiscard]] Unpacked unpack() const;  ///< on any thread

private:
    QByteArray _file;
    QSize _largest;
};

}  // namespace aulivo

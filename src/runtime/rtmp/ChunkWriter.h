#pragma once

#include <QByteArrayList>
#include <QHash>

#include "runtime/rtmp/RtmpMessage.h"

namespace aulivo {

/// Cuts messages into chunks, with the shortest header that says enough. Follows its own chunk size messages.
class ChunkWriter {
public:
    [[nodiscard]] QByteArray write(const RtmpMessage& message);  ///< on a chunk stream that suits it
    [[nodiscard]] QByteArray write(const RtmpMessage& message, std::uint32_t chunkStream);
    /// As `write`, but each chunk by itself: sound may travel between those of a picture.
    [[nodiscard]] QByteArrayList cut(const RtmpMessage& message);

private:
    [[nodiscard]] QByteArrayList cut(const RtmpMessage& message, std::uint32_t chunkStream);

    struct Last {
        RtmpMessage::Type type;
        std::uint32_t streamId;
        std::uint32_t timestamp;
        qsizetype length;
    };

    QHash<std::uint32_t, Last> _last;  // by chunk stream
    std::uint32_t _chunkSize = 128;
};

}  // namespace aulivo

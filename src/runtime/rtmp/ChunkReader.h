#pragma once

#include <QHash>
#include <optional>

#include "runtime/rtmp/RtmpMessage.h"

namespace aulivo {

/// Puts messages together from the chunks of one connection. Follows chunk size and abort messages by itself and still
/// hands them out. Throws Error on bytes that break the protocol.
class ChunkReader {
public:
    void feed(const QByteArray& bytes);
    [[nodiscard]] std::optional<RtmpMessage> next();  ///< none until more bytes have come
    [[nodiscard]] bool isAmidMessage() const { return _unfinishedBytes > 0 || _position < _bytes.size(); }

private:
    struct ChunkStream {
        RtmpMessage message;  // the body as far as it has come
        std::uint32_t timestampDelta = 0;
        std::uint32_t length = 0;
        bool hasExtendedTimestamp = false;
        bool isKnown = false;
    };

    /// One chunk; false when it has not come wholly yet.
    bool readChunk(std::optional<RtmpMessage>& finished);
    void follow(const RtmpMessage& message);
    void dropUnfinished(ChunkStream& stream);

    QHash<std::uint32_t, ChunkStream> _streams;  // all that were ever used: servers take new ones as they go
    qsizetype _unfinishedBytes = 0;              // in the messages of all of them
    QByteArray _bytes;
    qsizetype _position = 0;
    std::uint32_t _chunkSize = 128;
};

}  // namespace aulivo

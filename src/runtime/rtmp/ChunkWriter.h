#pragma once

#include <QHash>

#include "runtime/rtmp/RtmpMessage.h"

namespace aulivo {

/// Cuts messages into chunks, with the shortest header that says enough. Follows its own chunk size messages.
class ChunkWriter {
public:
    [[nodiscard]] QByteArray write(const RtmpMessage& message, std::uint32_t chunkStream);

private:
    QHash<std::uint32_t, RtmpMessage> _last;  // by chunk stream, without bodies
    std::uint32_t _chunkSize = 128;
};

}  // namespace aulivo

#pragma once

#include <QByteArray>
#include <cstdint>

namespace aulivo {

/// One whole message of the protocol, whatever chunks it travels in.
struct RtmpMessage {
    enum class Type : std::uint8_t {
        ChunkSize = 1,
        Abort = 2,
        Acknowledgement = 3,
        UserControl = 4,
        WindowSize = 5,
        PeerBandwidth = 6,
        Audio = 8,
        Video = 9,
        DataAmf3 = 15,
        SharedObjectAmf3 = 16,
        CommandAmf3 = 17,
        DataAmf0 = 18,
        SharedObjectAmf0 = 19,
        CommandAmf0 = 20,
        Aggregate = 22,
    };

    Type type = Type::CommandAmf0;
    std::uint32_t streamId = 0;
    std::uint32_t timestamp = 0;  ///< milliseconds
    QByteArray body;
};

}  // namespace aulivo

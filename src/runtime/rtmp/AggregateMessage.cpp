/*
 * Walks through the body of an aggregate, where each message has its own header, body and back
 * pointer, and gives each the stream id of the aggregate.
 */
#include "runtime/rtmp/AggregateMessage.h"

#include <optional>

#include "runtime/amf/ByteReader.h"

namespace aulivo::aggregateMessage {
namespace {

constexpr qsizetype streamIdSize = 3;
constexpr qsizetype backPointerSize = 4;

std::uint32_t readUInt24(ByteReader& bytes)
{
    // Read in a statement of its own: both reads move the reader, and the operands of an or have
    // no fixed order.
    const std::uint32_t high = bytes.number<std::uint8_t>();
    return high << 16 | bytes.number<std::uint16_t>();
}

}  // namespace

std::vector<RtmpMessage> takeApart(const RtmpMessage& aggregate)
{
    std::vector<RtmpMessage> messages;
    std::optional<std::uint32_t> first;
    ByteReader bytes(aggregate.body);
    while (bytes.left() > 0) {
        RtmpMessage message{.type = static_cast<RtmpMessage::Type>(bytes.number<std::uint8_t>()),
                            .streamId = aggregate.streamId};
        const std::uint32_t size = readUInt24(bytes);
        const std::uint32_t time = readUInt24(bytes);
        // The highest byte of the time comes after the lower three.
        const std::uint32_t timestamp = time | bytes.number<std::uint8_t>() << 24;
        bytes.skip(streamIdSize);
        message.body = bytes.bytes(size);
        bytes.skip(std::min(backPointerSize, bytes.left()));
        // Only the distances count: the aggregate itself says when its first message is due.
        first = first.value_or(timestamp);
        // With the aggregate due at 1000, inner times 5000 and 5040 become 1000 and 1040.
        message.timestamp = aggregate.timestamp + timestamp - *first;
        messages.push_back(std::move(message));
    }
    return messages;
}

}  // namespace aulivo::aggregateMessage

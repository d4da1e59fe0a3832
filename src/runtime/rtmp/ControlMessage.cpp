/*
 * Builds and reads the bodies of control messages: either a single number of 32 bits, or an event
 * of 16 bits with numbers of 32 bits behind it.
 */
#include "runtime/rtmp/ControlMessage.h"

#include "runtime/amf/ByteReader.h"
#include "runtime/amf/appendNumber.h"

namespace aulivo::controlMessage {

RtmpMessage number(RtmpMessage::Type type, std::uint32_t number)
{
    RtmpMessage message{.type = type};
    appendNumber(message.body, number);
    return message;
}

RtmpMessage userControl(Event event, std::initializer_list<std::uint32_t> numbers)
{
    RtmpMessage message{.type = RtmpMessage::Type::UserControl};
    appendNumber(message.body, static_cast<std::uint16_t>(event));
    for (const std::uint32_t number : numbers)
        appendNumber(message.body, number);
    return message;
}

std::uint32_t readNumber(const RtmpMessage& message)
{
    return ByteReader(message.body).number<std::uint32_t>();
}

UserControl readUserControl(const RtmpMessage& message)
{
    ByteReader bytes(message.body);
    const auto event = bytes.number<std::uint16_t>();
    const auto first = bytes.number<std::uint32_t>();
    // A buffer length for stream 1 with 3000 gives 1 and 3000; a ping ends after its first number,
    // so its second is 0.
    return {event, first, bytes.left() > 0 ? bytes.number<std::uint32_t>() : 0};
}

}  // namespace aulivo::controlMessage

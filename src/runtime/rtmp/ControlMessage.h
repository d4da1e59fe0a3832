#pragma once

#include <initializer_list>

#include "runtime/rtmp/RtmpMessage.h"

/// The messages with which both sides keep their connection in order.
namespace aulivo::controlMessage {

enum Event : std::uint16_t {
    StreamBegin = 0,
    StreamEnd = 1,
    BufferLength = 3,
    StreamIsRecorded = 4,
    Ping = 6,
    Pong = 7,
};

/// An event of user control; the numbers that it holds depend on its kind, the first mostly names a stream.
struct UserControl {
    std::uint16_t event = 0;
    std::uint32_t first = 0;
    std::uint32_t second = 0;  ///< 0 for kinds with one number
};

[[nodiscard]] RtmpMessage number(RtmpMessage::Type type, std::uint32_t number);
[[nodiscard]] RtmpMessage userControl(Event event, std::initializer_list<std::uint32_t> numbers);

// Throw Error on messages that are too short.
[[nodiscard]] std::uint32_t readNumber(const RtmpMessage& message);
[[nodiscard]] UserControl readUserControl(const RtmpMessage& message);

}  // namespace aulivo::controlMessage

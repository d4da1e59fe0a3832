/*
 * Turns one table into a list of example messages by including it twice under different macros:
 * first its event types become named constants, then its rows become calls of message(), which may
 * refer to those constants.
 */
#include "support/RoomMessages.h"

namespace aulivo::testing {
namespace {

struct Sender {
    RoomMessage::Sender kind;
    // Null stands for the event's own type as the method.
    const char* method = nullptr;
};

constexpr Sender News{RoomMessage::News};
constexpr Sender Drawing{RoomMessage::Drawing};

// Binds the kind, so that a row can name its sender and method as in Center("method").
template <RoomMessage::Sender kind>
constexpr Sender by(const char* method)
{
    return {kind, method};
}
constexpr auto Center = by<RoomMessage::Center>;
constexpr auto Answer = by<RoomMessage::Answer>;
constexpr auto Whiteboard = by<RoomMessage::Whiteboard>;
constexpr auto Relay = by<RoomMessage::Relay>;

/// Broadcasts are named like their events.
RoomMessage message(const char* eventType, Sender sender, const char* reader, const char* json)
{
    return {eventType, sender.kind, sender.method ? sender.method : eventType, reader, json};
}

// The types of all events, by their names in the table
namespace types {
#define AULIVO_MESSAGE(name, type, ...) constexpr const char* name = type;
#include "data/RemoteMessages.inc"
}  // namespace types

}  // namespace

const std::vector<RoomMessage>& roomMessages()
{
    // Built at the first call and kept until the program ends, so the returned reference stays
    // valid.
    static const std::vector<RoomMessage> messages = {
#define AULIVO_MESSAGE(name, type, sender, reader, when, what, example) message(type, sender, #reader, example),
#define AULIVO_MESSAGE_TOO(name, sender, reader, example) message(types::name, sender, #reader, example),
#define AULIVO_LOG(sender, example) message("", sender, "", example),
#include "data/RemoteMessages.inc"
    };
    return messages;
}

}  // namespace aulivo::testing

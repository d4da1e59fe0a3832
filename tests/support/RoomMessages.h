#pragma once

#include <vector>

namespace aulivo::testing {

/// A message of a live room's servers, whole and sound, as the table of them gives an example of each.
struct RoomMessage {
    enum Sender { News, Drawing, Center, Answer, Whiteboard, Relay };

    const char* eventType;  ///< that becomes of it; empty: none
    Sender sender;
    const char* method;
    const char* reader;
    const char* json;
};

[[nodiscard]] const std::vector<RoomMessage>& roomMessages();

}  // namespace aulivo::testing

#pragma once

#include <vector>

#include "foundation/messages/RemoteEvent.h"

/// What the servers of a live seminar say, and the RemoteEvents that become of it, as "data/RemoteMessages.inc" lists
/// it.
namespace aulivo::remoteMessages {

/// Makes an event's value of what a server sent.
using Reader = Value (*)(const Value& data);

struct Message {
    QString method;     ///< that the server calls, or that we have called
    QString eventType;  ///< empty: it is just written to the debug log
    Reader read;
};
using Messages = std::vector<Message>;

// By the id of the connection, see ConnectionType
[[nodiscard]] const Messages& callsOf(std::uint32_t connection);
[[nodiscard]] const Messages& resultsOf(std::uint32_t connection);  ///< answers to calls of this client

/// Broadcasts have the names of their events. Those without a reader here are of no interest to this client.
[[nodiscard]] const QHash<QString, Reader>& broadcasts();

}  // namespace aulivo::remoteMessages

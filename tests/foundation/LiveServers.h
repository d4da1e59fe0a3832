#pragma once

#include "net/LiveServerConnectionManager.h"
#include "service/rtmp/RtmpServer.h"
#include "support/waitFor.h"

namespace aulivo::testing {

/// Center, whiteboard and relay of one seminar, connected and ready to say something.
class LiveServers {
public:
    LiveServers();

    /// Lets one server call a method of the client, as it would during a seminar.
    void call(std::uint32_t connection, const QString& method, const Value& argument);
    /// Tells something to everybody on the communication stream.
    void broadcast(const Value& message) { room.stream(streamName).send({u"onMulticast"_s, message}); }

    static inline const QString streamName = u"communication"_s;

    service::RtmpServer server;
    service::RtmpApplication& room = server.application("room");

private:
    std::map<std::uint32_t, std::shared_ptr<service::RtmpPeer>> _peers;
};

}  // namespace aulivo::testing

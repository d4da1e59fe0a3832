#pragma once

#include "service/rtmp/RtmpServer.h"
#include "service/seminar/Script.h"

namespace aulivo::service {

/// What goes wrong with the seminar's servers: at once for all their clients, or when a client sends a command.
///
///     the whiteboard hangs up
///     the center falls silent at getRoomStatus
///     the relay slows down to 500 kbit/s
///     the center refuses connect with FULL
///     the center recovers
///     the network slows down to 200 kbit/s   # the line that all clients and connections share
///     the network recovers
class Faults {
public:
    Faults(RtmpServer& server, Script& script);

private:
    using Fault = std::function<void(RtmpPeer&)>;

    void teachNetwork(Script& script);
    void teachGateway(Script& script);  ///< "the gateway refuses serviceLogin with "Closed""
    void teachGatewayFault(Script& script, const QString& verb, void (*fault)(HttpResponse&));
    void setGatewayMethod(const QString& name, HttpSite::Method method);  ///< until the gateway recovers
    [[nodiscard]] RtmpApplication& find(const QString& server) const;
    void happenNow(const QString& server, const Fault& fault) const;  ///< to all its present clients
    void happenAt(const QString& server, const QString& command, const Fault& fault) const;

    RtmpServer& _server;
    std::map<QString, HttpSite::Method> _replaced;  // methods of the gateway, as they were
};

}  // namespace aulivo::service

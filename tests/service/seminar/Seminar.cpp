#include "service/seminar/Seminar.h"

namespace aulivo::service {

Seminar::Seminar(quint16 port)
    : _server(port),
      _gateway(_server.web(), u"http://127.0.0.1:"_qs + QString::number(_server.port())),
      _settings(_server.web(), _server.port(), *_script),
      _center(_server.application("center")),
      _status(_center, *_script),
      _stage(_center, _status, *_script),
      _talk(_center, _status, *_script)
{
    _server.application("p_Check");
    serveRelay(_server.application("relay"));
    _server.application("movie");
    int boards = 0;
    _server.application("whiteboard").onConnected = [boards](RtmpPeer& client) mutable {
        client.call("callGateway", {"onConnectSucsses", Value::record({{"id", ++boards}})});
    };
}

void Seminar::serveRelay(RtmpApplication& relay)
{
    relay.onConnected = [](RtmpPeer& client) {
        client.call("callGateway", {"connectResultQuazelSeminarRelay", Value::list({"127.0.0.1"})});
    };
    for (const auto* method : {"monitorAlive", "quazelCdnAddOrigin", "quazelCdnRemoveOrigin"})
        relay.setMethod(method, [](RtmpPeer&, const auto&) { return nullptr; });
}

}  // namespace aulivo::service

#pragma once

#include <map>
#include <set>

#include "service/rtmp/RtmpServer.h"
#include "service/seminar/Script.h"

namespace aulivo::service {

/// What brings the seminar's streams to the audience. The client's relay carries a stream once it was told its origin;
/// other players get them all. Every address that begins with 127 is an edge.
class Relays {
public:
    Relays(RtmpServer& server, Script& script);

private:
    void setOrigin(RtmpPeer& client, const QString& streamName, bool isKnown);
    [[nodiscard]] bool carries(const RtmpPeer& client, const QString& streamName) const;

    std::map<const RtmpPeer*, std::set<QString>> _origins;  // of clients, by stream
    std::set<QString> _silentEdges;
    QString _recommendedEdge;  // to clients whose edge brings nothing
};

}  // namespace aulivo::service

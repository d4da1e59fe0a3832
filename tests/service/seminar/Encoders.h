#pragma once

#include "service/rtmp/RtmpServer.h"
#include "service/seminar/Center.h"
#include "service/seminar/Script.h"

namespace aulivo::service {

/// Two external encoders, "studio" and "stage", and the server that manages them. A host who has one publish presents
/// with it.
class Encoders {
public:
    Encoders(RtmpServer& server, Center& center, Script& script);

private:
    void publish(RtmpPeer& client, const QString& id);
    void unpublish(RtmpPeer& client, const QString& id);

    Center& _center;
    Script& _script;
    std::map<QString, int> _streams = {{"stage", 3}, {"studio", 3}};  // how many each has
    QString _orderedId;                                               // as a host has told the center
    QString _host;                                                    // who did
    QString _onAir;                                                   // an encoder
};

}  // namespace aulivo::service

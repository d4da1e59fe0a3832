#pragma once

#include "service/rtmp/RtmpServer.h"
#include "service/seminar/Gateway.h"
#include "service/seminar/Settings.h"
#include "service/seminar/Stage.h"
#include "service/seminar/Talk.h"

namespace aulivo::service {

/// A live seminar, with all servers that a client needs for it on one port. A script tells what happens there:
///
///     Seminar seminar;
///     seminar.play("Anna presents");
///     …                                   // log in at seminar.gateway(), join
///     seminar.play("Anna says \"Welcome\"");
class Seminar {
public:
    explicit Seminar(quint16 port = 0);  ///< 0: any free port

    void play(const QString& script) { _script->play(script); }
    [[nodiscard]] const QStringList& sentences() const { return _script->sentences(); }  ///< that scripts can use

    [[nodiscard]] Gateway& gateway() { return _gateway; }
    [[nodiscard]] Settings& settings() { return _settings; }
    [[nodiscard]] RtmpServer& server() { return _server; }

private:
    void serveRelay(RtmpApplication& relay);

    std::shared_ptr<Script> _script = make<Script>();
    RtmpServer _server;
    Gateway _gateway;
    Settings _settings;
    Center _center;
    RoomStatus _status;
    Stage _stage;
    Talk _talk;
};

}  // namespace aulivo::service

#pragma once

#include "service/account/Portal.h"
#include "service/checker/NetworkCheck.h"
#include "service/contents/Library.h"
#include "service/seminar/Banners.h"
#include "service/seminar/Board.h"
#include "service/seminar/Cabinet.h"
#include "service/seminar/Chat.h"
#include "service/seminar/Encoders.h"
#include "service/seminar/Faults.h"
#include "service/seminar/Floor.h"
#include "service/seminar/Gateway.h"
#include "service/seminar/HostOrders.h"
#include "service/seminar/Movies.h"
#include "service/seminar/Poll.h"
#include "service/seminar/Relays.h"
#include "service/seminar/Research.h"
#include "service/seminar/Settings.h"
#include "service/seminar/SharedDesktop.h"

namespace aulivo::service {

/// A live seminar, with all servers that a client needs for it on one port. A script tells what happens there:
///
///     Seminar seminar;
///     seminar.play("Anna presents");
///     …                                   // log in at seminar.gateway(), join
///     seminar.play("Anna says \"Welcome\"");
class Seminar {
public:
    explicit Seminar(quint16 port = 0, const QString& address = Listener::thisMachine);  ///< 0: any free port

    void play(const QString& script) { _script->play(script); }
    [[nodiscard]] Script& script() { return *_script; }

    [[nodiscard]] Gateway& gateway() { return _gateway; }
    [[nodiscard]] Settings& settings() { return _settings; }
    [[nodiscard]] Center& center() { return _center; }
    [[nodiscard]] Research& research() { return _research; }
    [[nodiscard]] NetworkCheck& networkCheck() { return _networkCheck; }
    [[nodiscard]] Library& library() { return _library; }
    /// Its applications: "center", "whiteboard", "relay", "cdn", "movie", "recordings", "encoders", "checker".
    [[nodiscard]] RtmpServer& server() { return _server; }

private:
    void serveProbes();
    void teachWireForms();

    std::shared_ptr<Script> _script = make<Script>();
    RtmpServer _server;
    Gateway _gateway;
    AccountService _accounts;
    Portal _portal;
    Settings _settings;
    Center _center;
    RoomStatus _status;
    Stage _stage;
    Floor _floor;
    Chat _chat;
    Poll _poll;
    Research _research;
    Cabinet _cabinet;
    Banners _banners;
    HostOrders _hostOrders;
    Encoders _encoders;
    SharedDesktop _desktop;
    Movies _movies;
    Library _library;
    Board _board;
    Relays _relays;
    NetworkCheck _networkCheck;
    Faults _faults;
};

}  // namespace aulivo::service

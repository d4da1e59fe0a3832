#pragma once

#include <list>

#include "service/http/HttpSite.h"
#include "service/net/Listener.h"
#include "service/rtmp/RtmpApplication.h"
#include "service/rtmp/RtmpPeer.h"
#include "service/rtmp/Tunnels.h"

namespace aulivo::service {

/// A server for calls, streams and shared objects. One port takes rtmp, rtmps, rtmpt and plain web requests:
///
///     RtmpServer server;
///     auto& live = server.application("live");
///     live.setMethod("echo", [](RtmpPeer&, const auto& arguments) { return arguments[0]; });
///     connection->connect(server.uri("live"));
///     …
///     live.clients().back()->call("welcome", {"Ann"});
///     live.stream("room").send({"onNews", 1});
class RtmpServer {
public:
    explicit RtmpServer(quint16 port = 0, QString address = Listener::thisMachine);  ///< 0: any free port
    ~RtmpServer();

    /// What is offered at a path: "live", also for "live/any instance", or "live/room" alone. Made when first named;
    /// clients of other paths are rejected.
    RtmpApplication& application(const QString& path);
    [[nodiscard]] RtmpApplication* find(const QString& path);

    [[nodiscard]] quint16 port() const { return _listeners.front().port(); }
    [[nodiscard]] const QString& address() const { return _address; }  ///< where clients find it
    void listenAlso(quint16 port, const QString& address);  ///< throws Error when another program has the port
    [[nodiscard]] QString uri(const QString& path, const QString& protocol = "rtmp") const;
    [[nodiscard]] HttpSite& web() { return _web; }

    /// Of all its connections: rtmp, tunnels and web requests.
    [[nodiscard]] SharedLine& line() { return *_line; }

    std::function<void(Link&)> onAccept;  ///< for faults from the first byte on
    void stop() { _listeners.clear(); }   ///< further clients are refused

    /// Of all who speak rtmp, also of those who were not let in.
    [[nodiscard]] std::size_t openConnections() const { return _peers.size(); }

    /// Servers that run for days forget what clients sent.
    void setKeepsHistory(bool keeps);
    [[nodiscard]] bool keepsHistory() const { return _keepsHistory; }

private:
    void accept(std::shared_ptr<Link> link);
    void greet(Link* newcomer, const QByteArray& firstBytes);

    QString _address;
    std::shared_ptr<SharedLine> _line = std::make_shared<SharedLine>();
    HttpSite _web;
    Tunnels _tunnels;
    std::map<QString, RtmpApplication> _applications;
    std::map<Link*, std::shared_ptr<Link>> _newcomers;  // that have not said yet what they speak
    std::map<const RtmpPeer*, std::shared_ptr<RtmpPeer>> _peers;
    std::list<Listener> _listeners;
    bool _keepsHistory = true;
};

}  // namespace aulivo::service

/*
 * Takes in links from its listeners and from the HTTP tunnels, and sorts them by their first byte.
 * Until a link has spoken it waits among the newcomers; then it becomes an RTMP peer or goes to
 * the web site. Tunnelled links come through accept() again, and so are sorted in the same way.
 * Peers stay in the map until their onGone removes them.
 */
#include "service/rtmp/RtmpServer.h"

namespace aulivo::service {
namespace {

constexpr char rtmpVersion = 3;

}  // namespace

RtmpServer::RtmpServer(quint16 port, QString address)
    : _address(std::move(address)), _tunnels(_web, std::bind_front(&RtmpServer::accept, this))
{
    listenAlso(port, _address);
}

RtmpServer::~RtmpServer()
{
    // Peers may be held elsewhere and outlive the server, whose map their callback would otherwise
    // still touch.
    for (const auto& [key, peer] : _peers)
        peer->onGone = {};
}

void RtmpServer::listenAlso(quint16 port, const QString& address)
{
    _listeners.emplace_back(port, std::bind_front(&RtmpServer::accept, this), address, _line);
}

RtmpApplication& RtmpServer::application(const QString& path)
{
    return _applications[path];
}

RtmpApplication* RtmpServer::find(const QString& path)
{
    // The whole path is tried first: "live/room" finds its own application if there is one, and
    // else that of "live".
    for (const auto& name : {path, path.section(u'/', 0, 0)}) {
        if (const auto found = _applications.find(name); found != _applications.end())
            return &found->second;
    }
    return nullptr;
}

QString RtmpServer::uri(const QString& path, const QString& protocol) const
{
    return u"%1://%2:%3/%4"_s.arg(protocol, _address).arg(port()).arg(path);
}

void RtmpServer::setKeepsHistory(bool keeps)
{
    _keepsHistory = keeps;
    _web.setKeepsHistory(keeps);
}

void RtmpServer::accept(std::shared_ptr<Link> link)
{
    const auto key = link.get();
    link->onBytes = [this, key](const QByteArray& bytes) { greet(key, bytes); };
    link->onClosed = [this, key] { _newcomers.erase(key); };
    _newcomers[key] = std::move(link);
    if (onAccept)
        onAccept(*key);
}

void RtmpServer::greet(Link* newcomer, const QByteArray& firstBytes)
{
    const auto link = _newcomers.extract(newcomer).mapped();
    // An RTMP handshake begins with its version, 3, which no HTTP request starts with.
    if (firstBytes.startsWith(rtmpVersion)) {
        const auto peer = make<RtmpPeer>(*this, link);
        peer->onGone = [this, key = peer.get()] { _peers.erase(key); };
        _peers[peer.get()] = peer;
    } else {
        _web.serve(link);
    }
    // By now the new owner has put its own handler in place, and gets the bytes that were read for
    // the choice.
    link->onBytes(firstBytes);
}

}  // namespace aulivo::service

/*
 * Holds what the clients of one application share: methods, live streams, shared objects and
 * recordings, looked up by name, and the clients themselves. Connections come in through enter and
 * go through leave.
 */
#include "service/rtmp/RtmpApplication.h"

#include "service/rtmp/RtmpPeer.h"

namespace aulivo::service {

RtmpApplication::Method RtmpApplication::method(const QString& name) const
{
    const auto found = _methods.find(name);
    return found == _methods.end() ? Method() : found->second;
}

LiveStream& RtmpApplication::stream(const QString& name)
{
    // A map keeps its elements in place, so the pointer that a PeerStream holds stays valid while
    // others are added. With an origin set, the streams held here are not used.
    return _origin ? _origin->stream(name) : _streams.try_emplace(name, name).first->second;
}

SharedRecord& RtmpApplication::sharedObject(const QString& name)
{
    return _sharedObjects.try_emplace(name, name).first->second;
}

void RtmpApplication::setRecording(const QString& name, const QString& flvFile)
{
    // If the file can't be read, the error leaves an earlier recording in place. Players that
    // still hold a replaced one play it on.
    _recordings[name] = std::make_shared<Recording>(flvFile);
}

std::shared_ptr<const Recording> RtmpApplication::recording(const QString& name) const
{
    const auto found = _recordings.find(name);
    return found == _recordings.end() ? nullptr : found->second;
}

int RtmpApplication::connectedClients() const
{
    return static_cast<int>(std::ranges::count_if(_clients, [](const auto& client) { return client->isConnected(); }));
}

std::vector<RtmpApplication::Arguments> RtmpApplication::calls(const QString& method) const
{
    std::vector<Arguments> calls;
    for (const auto& client : _clients)
        std::ranges::copy(client->calls(method), std::back_inserter(calls));
    return calls;
}

void RtmpApplication::callAll(const QString& method, const Arguments& arguments)
{
    // Goes through a copy, as a call may change the list of clients.
    for (const auto& client : std::vector(_clients)) {
        if (client->isConnected())
            client->call(method, arguments);
    }
}

void RtmpApplication::enter(const std::shared_ptr<RtmpPeer>& client)
{
    _clients.push_back(client);
    if (onConnected)
        onConnected(*client);
}

void RtmpApplication::leave(RtmpPeer& client)
{
    for (auto& [name, object] : _sharedObjects)
        object.leave(&client);
    if (onDisconnected)
        onDisconnected(client);
    // Comes last, because the list may hold the last reference to the client, which onDisconnected
    // still needs.
    if (!client.keepsHistory())
        std::erase_if(_clients, [&](const auto& other) { return other.get() == &client; });
}

}  // namespace aulivo::service

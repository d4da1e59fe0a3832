/*
 * Plays the relay that passes on the center's streams, and decides for each client which of them
 * it gets. A client must first announce a stream with quazelCdnAddOrigin; what it has announced is
 * kept per connection and looked up by carries. The script can silence an edge or name one to
 * recommend, which a client hears of when it reports trouble.
 */
#include "service/seminar/Relays.h"

#include "service/rtmp/PeerStream.h"
#include "service/rtmp/RtmpPeer.h"

namespace aulivo::service {
namespace {

constexpr std::size_t argumentsOfClients = 6;  // other players have fewer

QString edgeOf(const RtmpPeer& client)
{
    return client.connectArguments()[1].toText();
}

bool isClient(const RtmpPeer& peer)
{
    return peer.connectArguments().size() >= argumentsOfClients;
}

/// As the answer to a report.
Value recommendation(const QString& edge)
{
    constexpr int ownRelay = 1;
    return Value::record({{"recommend", Value::list({Value::list({edge, ownRelay})})}, {"replyRetryFailure", true}});
}

}  // namespace

Relays::Relays(RtmpServer& server, Script& script)
{
    auto& relay = server.application("relay");
    relay.takeStreamsFrom(server.application("center"));
    relay.carries = [this](const RtmpPeer& client, const QString& name) { return carries(client, name); };
    // A client is told the edge it named itself when connecting; other players get an empty value
    // in its place.
    relay.onConnected = [](RtmpPeer& client) {
        const Value edge = isClient(client) ? Value(edgeOf(client)) : Value();
        client.call("callGateway", {"connectResultQuazelSeminarRelay", Value::list({edge})});
    };
    // The sets are keyed by the peer's address in memory. A later connection could get the same
    // address and would inherit the old streams if they stayed.
    relay.onDisconnected = [this](const RtmpPeer& client) { _origins.erase(&client); };
    relay.setMethod("monitorAlive", [](RtmpPeer&, const auto&) { return nullptr; });
    for (const auto& [method, isKnown] : {std::pair("quazelCdnAddOrigin", true), {"quazelCdnRemoveOrigin", false}})
        relay.setMethod(method, [this, isKnown = isKnown](RtmpPeer& client, const auto& arguments) {
            setOrigin(client, arguments.at(1).toText(), isKnown);
            return nullptr;
        });

    // A CDN tells clients which of its edges is theirs.
    server.web().set("/fcs/ident", HttpResponse::xml(u"<fcs><ip>%1</ip></fcs>"_s.arg(server.address())));

    // Only trouble of kind 3 brings a recommendation, and only once the script has named an edge.
    // Other reports are just acknowledged.
    server.application("center").setMethod("noticeStreamingTrouble", [this](RtmpPeer& client, const auto& arguments) {
        constexpr int refreshDidNotWork = 3;
        if (arguments.at(2).toInt32() == refreshDidNotWork && !_recommendedEdge.isEmpty())
            client.call("callGateway", {"noticeRecommendEdge", recommendation(_recommendedEdge)});
        return nullptr;
    });
    script.teach("the edge ADDRESS sends no stream", [this](const auto& words) { _silentEdges.insert(words[0]); });
    script.teach("the service recommends the edge ADDRESS", [this](const auto& words) { _recommendedEdge = words[0]; });
}

// Announcing a known stream or removing an unknown one changes nothing and ends here, so running
// streams aren't started again for it. Otherwise the set is updated first and then the client's
// streams of that name play again, so that carries can decide by the new state.
void Relays::setOrigin(RtmpPeer& client, const QString& streamName, bool isKnown)
{
    auto& known = _origins[&client];
    if (isKnown ? !known.insert(streamName).second : known.erase(streamName) == 0)
        return;
    for (const auto& stream : client.streams()) {
        if (stream->name() == streamName)
            stream->playAgain();
    }
}

// Other players get every stream. A client needs both: the stream announced on this connection,
// and an edge that hasn't been silenced.
bool Relays::carries(const RtmpPeer& client, const QString& streamName) const
{
    if (!isClient(client))
        return true;
    const auto known = _origins.find(&client);
    return known != _origins.end() && known->second.contains(streamName) && !_silentEdges.contains(edgeOf(client));
}

}  // namespace aulivo::service

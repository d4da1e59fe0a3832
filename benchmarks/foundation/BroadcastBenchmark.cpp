/*
 * Measures how fast broadcasts get from AMF bytes through the stream listener and the dispatcher
 * to event listeners. The messages are encoded before the loop, so decoding is timed and encoding
 * isn't; no network takes part. A count of the events heard guards against a fast figure that
 * comes from dropped messages.
 */
#include <benchmark/benchmark.h>

#include "foundation/messages/LiveCommunicationStreamListener.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "foundation/users/UserList.h"
#include "runtime/encoding/Json.h"
#include "runtime/rtmp/RtmpValues.h"

namespace aulivo {
namespace {

/// Broadcasts of a lively seminar, from their bytes to those who listen. Wanted: 20,000 a second, as 5,000 may take a
/// quarter of a core.
void followBroadcasts(benchmark::State& state)
{
    const char* const messages[] = {
        R"({"method": "receiveDrawPoint", "to": "1", "from": "p", "uid": 3, "result": {"data": [[1, 2], [3, 4], [5, 6]]}})",
        R"({"method": "receiveMousePoint", "to": "1", "from": "p", "uid": 3, "result": {"data": [100.5, 200.25]}})",
        R"({"method": "addChatMessage", "result": {"senderName": "Ann", "senderID": "a", "message": "Hello everybody"}})",
        R"({"method": "setMute", "uid": "Ann", "result": {"pid": "a", "mode": true}})",
    };
    std::vector<RtmpMessage> received;
    for (const char* message : messages)
        received.push_back({.type = RtmpMessage::Type::DataAmf0,
                            .body = rtmpValues::encode({"onMulticast", json::parse(message)}, AmfVersion::Amf0)});

    std::int64_t heard = 0;
    const auto dispatcher = LiveRemoteEventDispatcher::getInstance();
    for (const QString& type : {RemoteEvent::DRAW_LINE, RemoteEvent::MOVE_POINTER, RemoteEvent::ACCEPT_CHAT_MESSAGE})
        dispatcher->addEventListener(type, [&] { ++heard; });
    const auto users = UserList::getInstance();
    const auto listener = LiveCommunicationStreamListener::getInstance();
    std::int64_t sent = 0;
    // Goes round the four messages. Element 1 is the content, after the name "onMulticast".
    for ([[maybe_unused]] auto _ : state)
        listener->onMulticast(rtmpValues::decode(received[sent++ % received.size()])[1]);
    // Yields items_per_second, the counter that was promised.
    state.SetItemsProcessed(sent);
    // Half is enough, as no listener is added here for setMute, one of the four. In a trial with a
    // single message the bound is 1 / 2 = 0.
    if (heard < sent / 2)
        state.SkipWithError("messages got lost");
}
BENCHMARK(followBroadcasts);

}  // namespace
}  // namespace aulivo

/*
 * Measures RTMP connections in three ways: how fast small data messages are handled, how much heap
 * idle connections take, and how long calls and connections last when the other side falls silent.
 * The idle case starts its server as a second process, so that the server's memory stays out of
 * the count. Figures that the library's own timing can't give are handed over as counters.
 */
#include <benchmark/benchmark.h>
#include <malloc.h>

#include <QCoreApplication>
#include <QElapsedTimer>
#include <QProcess>

#include "runtime/FloodingServer.h"
#include "runtime/rtmp/MessageChannel.h"
#include "runtime/rtmp/RtmpConnection.h"
#include "service/rtmp/RtmpServer.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::waitFor;

/// Small data messages, received, decoded and handed to a listener.
void receiveData(benchmark::State& state)
{
    const FloodingServer server;
    const auto connection = make<RtmpConnection>();
    connection->connect(server.uri());
    if (!waitFor([&] { return connection->isConnected(); }))
        return state.SkipWithError("no connection");

    std::int64_t count = 0;
    const auto channel = connection->openChannel();
    // Adds one for a message whose second value has isOn set. Others leave the count alone, so
    // without such messages the wait below runs out.
    channel->onData = [&](const std::vector<Value>& values, std::int64_t) { count += values[1]["isOn"].truth(); };
    constexpr int step = 10'000;
    for ([[maybe_unused]] auto _ : state) {
        // The goal starts from what has come so far, so messages beyond the last goal don't
        // shorten this round: at 10,003 the next goal is 20,003.
        const std::int64_t wanted = count + step;
        if (!waitFor([&] { return count >= wanted; }))
            return state.SkipWithError("no messages");
    }
    state.SetItemsProcessed(count);
    connection->close();
}
BENCHMARK(receiveData)->Unit(benchmark::kMillisecond);

// All connections start at once and are waited for together. The result of the wait is dropped, so
// a caller may get some that aren't connected.
std::vector<std::shared_ptr<RtmpConnection>> openConnections(const QString& uri, int count)
{
    std::vector<std::shared_ptr<RtmpConnection>> connections;
    for (int i = 0; i < count; ++i) {
        connections.push_back(make<RtmpConnection>());
        connections.back()->connect(uri);
    }
    (void)waitFor([&] { return std::ranges::all_of(connections, &RtmpConnection::isConnected); });
    return connections;
}

/// What connections take that stay open without being used.
void keepOpen(benchmark::State& state)
{
    QProcess server;
    // The server is this same program with another argument; it prints its address, which is read
    // below.
    server.start(QCoreApplication::applicationFilePath(), {"--serve"});
    server.waitForReadyRead();
    const QString uri = QString::fromUtf8(server.readAllStandardOutput()).trimmed();
    constexpr int count = 60;
    // One connection is opened beforehand and held, so that what is allocated just once, for the
    // first, isn't charged to the 60.
    const auto first = openConnections(uri, 1);
    for ([[maybe_unused]] auto _ : state) {
        const auto before = mallinfo2().uordblks;
        const auto connections = openConnections(uri, count);
        // 1,200,000 bytes more for 60 connections would give 20,000.
        state.counters["bytesEach"] = static_cast<double>(mallinfo2().uordblks - before) / count;
    }
    server.kill();
    server.waitForFinished();
}
BENCHMARK(keepOpen)->Iterations(1)->Unit(benchmark::kMillisecond);

/// Servers that vanish without a word, one for 90 seconds and one for ever.
void loseServer(benchmark::State& state)
{
    service::RtmpServer server;
    auto& live = server.application("live");
    live.setMethod("echo", [](service::RtmpPeer&, const auto&) { return true; });
    // Opened before the other one, because the front client below is taken for its peer.
    const auto returning = openConnections(server.uri("live"), 1).front();
    const auto vanished = openConnections(server.uri("live"), 1).front();
    testing::letPass(1000);  // else the servers, still missing a receipt, would go on sending
    for ([[maybe_unused]] auto _ : state) {
        QElapsedTimer clock;
        clock.start();
        for (const auto& client : live.clients())
            client->link().dropPackets(true);
        bool isAnswered = false;
        // Called while packets are dropped, so an answer shows that the call has outlasted the
        // silence.
        returning->call("echo", RtmpConnection::Responder{[&](const Value&) { isAnswered = true; }, {}});

        testing::letPass(90'000);
        live.clients().front()->link().dropPackets(false);
        if (!waitFor([&] { return isAnswered; }, 30'000))
            return state.SkipWithError("the connection did not go on");
        // The clock runs from the moment the packets stop, so this includes the 90 seconds of
        // silence.
        state.counters["answeredAfterSeconds"] = static_cast<double>(clock.elapsed()) / 1000;
        // The other link stays mute, so here the end of the connection is the wanted result,
        // within a further minute.
        if (!waitFor([&] { return !vanished->isConnected(); }, 60'000))
            return state.SkipWithError("the connection did not end");
        state.counters["closedAfterSeconds"] = static_cast<double>(clock.elapsed()) / 1000;
    }
}
BENCHMARK(loseServer)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace aulivo

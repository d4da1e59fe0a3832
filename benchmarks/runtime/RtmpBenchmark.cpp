#include <benchmark/benchmark.h>
#include <malloc.h>

#include <QCoreApplication>
#include <QProcess>

#include "runtime/FloodingServer.h"
#include "runtime/rtmp/MessageChannel.h"
#include "runtime/rtmp/RtmpConnection.h"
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
    channel->onData = [&](const std::vector<Value>& values, std::int64_t) { count += values[1]["isOn"].truth(); };
    constexpr int step = 10'000;
    for ([[maybe_unused]] auto _ : state) {
        const std::int64_t wanted = count + step;
        if (!waitFor([&] { return count >= wanted; }))
            return state.SkipWithError("no messages");
    }
    state.SetItemsProcessed(count);
    connection->close();
}
BENCHMARK(receiveData)->Unit(benchmark::kMillisecond);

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
    server.start(QCoreApplication::applicationFilePath(), {"--serve"});
    server.waitForReadyRead();
    const QString uri = QString::fromUtf8(server.readAllStandardOutput()).trimmed();
    constexpr int count = 60;
    const auto first = openConnections(uri, 1);
    for ([[maybe_unused]] auto _ : state) {
        const auto before = mallinfo2().uordblks;
        const auto connections = openConnections(uri, count);
        state.counters["bytesEach"] = static_cast<double>(mallinfo2().uordblks - before) / count;
    }
    server.kill();
    server.waitForFinished();
}
BENCHMARK(keepOpen)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace aulivo

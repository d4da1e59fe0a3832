/*
 * Runs the network check's streaming test against a PlayedService and compares its cost with
 * decoding the same stream. The check's settings are fetched from the gateway first; then the core
 * is pointed at the service, the test is started, and the loop measures while it plays. An answer
 * or a start that doesn't come ends the benchmark with an error.
 */
#include <benchmark/benchmark.h>

#include "PlayedService.h"
#include "app/AmfUtil.h"
#include "checker/CheckerCore.h"
#include "checker/network/ConnectTesterActionEvent.h"
#include "checker/network/StreamingTestAction.h"
#include "core/gateway/AMFGetCheckerInfoAction.h"
#include "core/gateway/AMFGetResultEvent.h"
#include "runtime/Processor.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::waitFor;

/// The network check's long test plays a stream that nobody sees or hears, while ffmpeg decodes the same.
void playUnseenStream(benchmark::State& state)
{
    const PlayedService service;
    const auto action = make<AMFGetCheckerInfoAction>();
    bool isReady = false;
    action->addEventListener(AMFGetResultEvent::SUCCESS, [&](const AMFGetResultEvent& event) {
        CheckerDefine::createWithObject(event.data());
        isReady = true;
    });
    action->doAMF(AmfUtil::addCheckerAmfPath(service.gateway));
    if (!waitFor([&] { return isReady; }))
        return state.SkipWithError("no service");
    letPass(10'000);  // the service makes the streams

    const auto core = CheckerCore::getInstance();
    core->run(1024, 2.3, 0.3, 2);
    core->destroy();
    core->cdnStreamingServerUrl = service.server.section(u'/', 0, 2) + u"/checker/cdn"_s;
    bool isStarted = false;
    const auto test = make<StreamingTestAction>();
    test->addEventListener(ConnectTesterActionEvent::WILL_START_STREAMING_TEST, [&] { isStarted = true; });
    test->run();
    if (!waitFor([&] { return isStarted; }))
        return state.SkipWithError("no stream");
    letPass(2000);

    for ([[maybe_unused]] auto _ : state) {
        // The name ends in the 1024 that run() was given above.
        const auto compared = processor::compareWithDecoding({core->cdnStreamingServerUrl + u"/check1024"_s}, 20);
        state.counters["clientPercent"] = 100 * compared.own;
        state.counters["ffmpegPercent"] = 100 * compared.others;
        state.counters["ratio"] = compared.ratio();
    }
    // Not before the loop has ended: the test has to play while it is measured.
    test->destroy();
}
BENCHMARK(playUnseenStream)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
}  // namespace aulivo

#include "PlayedService.h"
#include "business/sharing/LiveDesktopSharingVideoComponentModel.h"
#include "business/video/LivePresenterVideoComponentModel.h"
#include "business/video/LiveSpeakerVideoComponentModel.h"
#include "member/Member.h"
#include "runtime/Processor.h"
#include "runtime/display/StageWindow.h"
#include "runtime/media/PictureFeed.h"
#include "runtime/media/PlayStream.h"
#include "runtime/media/VideoDisplay.h"
#include "support/waitFor.h"

#include <benchmark/benchmark.h>

namespace aulivo {
namespace {

using testing::waitFor;
using Seat = std::shared_ptr<VideoComponentModel>;

bool isShown(const Seat& seat)
{
    return seat->ns() && seat->ns()->pictures()->picture();
}

/// Presenter, speaker and desktop of a seminar, each at its own size, in a window of 1280 x 800.
void showLiveRoom(benchmark::State& state)
{
    const PlayedService service("Anna presents\nBen speaks\nAnna shares a desktop beside the camera");
    testing::Member member(service.gateway);
    member.login();
    member.join();
    if (!waitFor([&] { return member.isInRoom(); }))
        return state.SkipWithError("no seminar");

    const auto stage = make<Stage>(1280, 800);
    StageWindow window(stage);
    window.resize(1280, 800);
    window.show();
    const auto presenter = make<LivePresenterVideoComponentModel>();
    const std::vector<Seat> seats = {presenter, make<LiveSpeakerVideoComponentModel>(),
                                     LiveDesktopSharingVideoComponentModel::getInstance()};
    double x = 0;
    QStringList streams;
    for (const Seat& seat : seats) {
        if (!waitFor([&] { return isShown(seat); }, 20'000))
            return state.SkipWithError("no picture");
        const auto display = make<VideoDisplay>();
        display->attachStream(seat->ns());
        display->setX(std::exchange(x, x + 420));
        stage->addChild(display);
        streams += service.server + seat->streamName();
    }
    for ([[maybe_unused]] auto _ : state) {
        const auto compared = processor::compareWithDecoding(streams, 10);
        state.counters["clientPercent"] = 100 * compared.own;
        state.counters["ratio"] = compared.ratio();
    }
    (void)testing::Member::leave();
}
BENCHMARK(showLiveRoom)->Iterations(1)->Unit(benchmark::kSecond);

/// What is left of a presenter's cost once the user has switched off videos.
void hearPresenterOnly(benchmark::State& state)
{
    const PlayedService service;
    testing::Member member(service.gateway);
    member.login();
    member.join();
    const auto presenter = make<LivePresenterVideoComponentModel>();
    if (!waitFor([&] { return isShown(presenter); }, 20'000))
        return state.SkipWithError("no picture");

    const auto secondsOfWork = [] {
        const double begun = processor::ownSeconds();
        testing::letPass(5000);
        return processor::ownSeconds() - begun;
    };
    for ([[maybe_unused]] auto _ : state) {
        const double seen = secondsOfWork();
        presenter->setStaticReceiveVideo(false);
        testing::letPass(1000);
        state.counters["share"] = secondsOfWork() / seen;
        state.counters["videoBytes"] = presenter->ns()->statistics()->videoBytesPerSecond;
    }
    (void)testing::Member::leave();
}
BENCHMARK(hearPresenterOnly)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
}  // namespace aulivo

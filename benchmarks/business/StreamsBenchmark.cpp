#include "PlayedService.h"
#include "business/sharing/LiveDesktopSharingVideoComponentModel.h"
#include "business/video/LivePresenterVideoComponentModel.h"
#include "business/video/LiveSpeakerVideoComponentModel.h"
#include "clientAnalyzer/quality/ClientInfoAnalyzeManager.h"
#include "clientAnalyzer/quality/ReceivedStreams.h"
#include "foundation/users/UserList.h"
#include "foundation/video/LiveStreamObserver.h"
#include "member/Member.h"
#include "net/video/LiveStreamManager.h"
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

constexpr int periodMs = 5000;

double secondsOfWork()
{
    const double begun = processor::ownSeconds();
    testing::letPass(periodMs);
    return processor::ownSeconds() - begun;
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

/// One stream in all seats: more would cost more by themselves than by being watched.
struct SameInAllSeats final : ReceivedStreams {
    [[nodiscard]] Received presenter() const override { return {stream, true, true}; }
    [[nodiscard]] Received speaker() const override { return presenter(); }
    [[nodiscard]] Received movie() const override { return presenter(); }
    [[nodiscard]] Received sharing() const override { return presenter(); }
    std::shared_ptr<PlayStream> stream = LiveStreamManager::getInstance()->createDownStream();
};

/// What it takes to observe four streams and to collect how well they arrive.
void watchStreams(benchmark::State& state)
{
    const PlayedService service;
    testing::Member member(service.gateway);
    member.login();
    member.join();
    if (!waitFor([&] { return member.isInRoom() && UserList::getInstance()->isPresentPresenter(); }))
        return state.SkipWithError("no presenter");

    const auto received = make<SameInAllSeats>();
    ReceivedStreams::setCurrent(received);
    const auto& stream = received->stream;
    std::vector<std::shared_ptr<LiveStreamObserver>> observers;
    for (int seat = 0; seat < 4; ++seat) {
        observers.push_back(make<LiveStreamObserver>(stream, u"heard"_s, stream->bufferTime()));
        observers.back()->startObservation();
    }
    stream->receiveVideo(false);
    stream->play(UserList::getInstance()->presenter()->pid);
    if (!waitFor([&] { return stream->time() > 1; }))
        return state.SkipWithError("no sound");
    for ([[maybe_unused]] auto _ : state) {
        const double watched = secondsOfWork();
        ClientInfoAnalyzeManager::stop();
        for (const auto& observer : observers)
            observer->destroy();
        state.counters["percentOfCore"] = 100 * (watched - secondsOfWork()) * 1000 / periodMs;
    }
    (void)testing::Member::leave();
}
BENCHMARK(watchStreams)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
}  // namespace aulivo

/*
 * Measures what the client spends on live streams that it plays from a PlayedService. Each
 * benchmark starts that service, logs a member in and joins, waits until pictures or sound have
 * come and only then measures, so that connecting isn't part of the figures. ShownSeats puts
 * streams in a window; processor does the measuring, against decoding the same streams or over a
 * fixed period. The figures go into state.counters, where PromisesReporter finds the promised ones
 * by name.
 */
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
#include "runtime/media/pictures/PictureFeed.h"
#include "runtime/media/pictures/VideoDisplay.h"
#include "runtime/media/streams/PlayStream.h"
#include "support/waitFor.h"

#include <benchmark/benchmark.h>

namespace aulivo {
namespace {

using testing::waitFor;
using Seat = std::shared_ptr<VideoComponentModel>;

/// What a user looks at: seats side by side, each at the size of its picture, in a window of 1280 x 800.
class ShownSeats {
public:
    ShownSeats()
    {
        _window.resize(1280, 800);
        _window.show();
    }
    /// False when no picture comes.
    [[nodiscard]] bool add(const Seat& seat)
    {
        if (!waitFor([&] { return seat->ns() && seat->ns()->pictures()->picture(); }, 20'000))
            return false;
        const auto display = make<VideoDisplay>();
        display->attachStream(seat->ns());
        // Takes this place and moves the next one on: 0, 420, 840.
        display->setX(std::exchange(_x, _x + 420));
        _stage->addChild(display);
        return true;
    }

private:
    // Declared before _window, which is built from it.
    std::shared_ptr<Stage> _stage = make<Stage>(1280, 800);
    StageWindow _window{_stage};
    double _x = 0;
};

constexpr int periodMs = 5000;

/// Presenter, speaker and desktop of a seminar.
void showLiveRoom(benchmark::State& state)
{
    // One line of the script for each of the three seats below.
    const PlayedService service("Anna presents\nBen speaks\nAnna shares a desktop beside the camera");
    testing::Member member(service.gateway);
    member.login();
    member.join();
    if (!waitFor([&] { return member.isInRoom(); }))
        return state.SkipWithError("no seminar");

    ShownSeats shown;
    const auto presenter = make<LivePresenterVideoComponentModel>();
    const std::vector<Seat> seats = {presenter, make<LiveSpeakerVideoComponentModel>(),
                                     LiveDesktopSharingVideoComponentModel::getInstance()};
    QStringList streams;
    for (const Seat& seat : seats) {
        if (!shown.add(seat))
            return state.SkipWithError("no picture");
        // Full addresses of the streams on show, so that the decoding compared with has the same
        // work.
        streams += service.server + seat->streamName();
    }
    for ([[maybe_unused]] auto _ : state) {
        const auto compared = processor::compareWithDecoding(streams, 10);
        state.counters["clientPercent"] = 100 * compared.own;
        state.counters["ratio"] = compared.ratio();
    }
    (void)testing::Member::leave();
}
// The loop's body measures over a time of its own, so one pass is enough; without this the library
// would choose the count.
BENCHMARK(showLiveRoom)->Iterations(1)->Unit(benchmark::kSecond);

/// What is left of a presenter's cost once the user has switched off videos.
void hearPresenterOnly(benchmark::State& state)
{
    const PlayedService service;
    testing::Member member(service.gateway);
    member.login();
    member.join();
    const auto presenter = make<LivePresenterVideoComponentModel>();
    ShownSeats shown;
    if (!shown.add(presenter))
        return state.SkipWithError("no picture");

    for ([[maybe_unused]] auto _ : state) {
        const double seen = processor::workWhilePassing(periodMs);
        // The second period starts a second later, so that the switching itself isn't counted.
        // With 0.9 of work before and 0.27 after, the share is 0.3, within the promised 0.33.
        presenter->setStaticReceiveVideo(false);
        testing::letPass(1000);
        state.counters["share"] = processor::workWhilePassing(periodMs) / seen;
        state.counters["videoBytes"] = presenter->ns()->statistics()->videoBytesPerSecond;
    }
    (void)testing::Member::leave();
}
// Nothing in the loop switches the video on again, so a second pass would compare two periods
// without it.
BENCHMARK(hearPresenterOnly)->Iterations(1)->Unit(benchmark::kSecond);

/// One stream in all seats: more would cost more by themselves than by being watched.
struct SameInAllSeats final : ReceivedStreams {
    [[nodiscard]] Received presenter() const override { return {stream, true, true}; }
    [[nodiscard]] Received speaker() const override { return presenter(); }
    [[nodiscard]] Received movie() const override { return presenter(); }
    [[nodiscard]] Received sharing() const override { return presenter(); }
    // Created with the object, so that the seats, the observers and the benchmark share it.
    std::shared_ptr<PlayStream> stream = LiveStreamManager::getInstance()->createDownStream();
};

/// What it takes to observe four streams and to collect how well they arrive.
void watchStreams(benchmark::State& state)
{
    const PlayedService service;
    testing::Member member(service.gateway);
    member.login();
    member.join();
    // The presenter is waited for as well, since the pid is needed below to play the stream.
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
    // Before play(), and sound alone: the cost of video could bury the small difference that is
    // measured.
    stream->receiveVideo(false);
    stream->play(UserList::getInstance()->presenter()->pid);
    if (!waitFor([&] { return stream->time() > 1; }))
        return state.SkipWithError("no sound");
    for ([[maybe_unused]] auto _ : state) {
        // The same stream is measured twice, first with the observers and the analysis, then
        // without; the difference is what they cost. The work counts in seconds: 0.10 and 0.06
        // over 5000 ms give 100 * 0.04 * 1000 / 5000 = 0.8 %.
        const double watched = processor::workWhilePassing(periodMs);
        ClientInfoAnalyzeManager::stop();
        for (const auto& observer : observers)
            observer->destroy();
        state.counters["percentOfCore"] = 100 * (watched - processor::workWhilePassing(periodMs)) * 1000 / periodMs;
    }
    (void)testing::Member::leave();
}
// The observers are destroyed in the first pass, so a second would have nothing left to measure.
BENCHMARK(watchStreams)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
}  // namespace aulivo

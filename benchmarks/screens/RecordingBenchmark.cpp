/*
 * Measures the playing of recorded seminars in the client: the waits after the start and after a
 * jump, the load compared with ffmpeg's, and the paintings while it is paused. ShownRecording
 * registers the movie and the seminar with the server before it opens the invocation, and waits
 * until the start button is there. Only then can start be called, which returns with the first
 * picture. The benchmarks differ in the seminar they hand in and in what they do afterwards.
 */
#include <benchmark/benchmark.h>

#include <QTemporaryDir>

#include "business/video/VideoComponentModel.h"
#include "business/video/VideoPlayModeManager.h"
#include "ondemand/timeline/OndemandTimelineManager.h"
#include "runtime/PaintMeter.h"
#include "runtime/Processor.h"
#include "runtime/display/StageWindow.h"
#include "runtime/media/streams/PlayStream.h"
#include "service/media/TestMovie.h"
#include "skins/SkinConst.h"
#include "support/waitFor.h"
#include "walk/Guest.h"

namespace aulivo {
namespace {

std::shared_ptr<OndemandTimelineManager> clock()
{
    return OndemandTimelineManager::getInstance();
}

// False while there is no model or no stream yet, so it can be polled from the beginning.
bool isPresenterSeenFrom(double second)
{
    const auto model = VideoPlayModeManager::presenterVideoModel();
    return model && model->ns() && model->ns()->time() >= second;
}

/// The client on a tablet, and a recording of two people beside it. The stand-in's work counts, too.
struct ShownRecording {
    explicit ShownRecording(const service::RecordedSeminar& recorded)
    {
        auto& recordings = client.seminar.server().application("recordings");
        // One movie of 90 seconds serves both people. A jump that waits for a picture has to stay
        // within it, even if the seminar lasts two hours.
        service::TestMovie{.seconds = 90}.save(folder.filePath("movie"));
        for (const auto* name : {"anna", "ben"})
            recordings.setRecording(u"qbox/"_s + name, folder.filePath("movie"));
        client.seminar.library().add(u"recording"_s, recorded);
        client.play("there are no banners");
        window.resize(static_cast<int>(client.stage->width()), static_cast<int>(client.stage->height()));
        window.show();
        client.Client::open(client.seminar.gateway().invocation("ondemandinfo", u"recording"_s));
        testing::Client::await("the start button",
                               [this] { return client.shows(SkinConst::DetailViewingButtonSkin()); });
    }

    void start()
    {
        client.tap(SkinConst::DetailViewingButtonSkin());
        testing::Client::await("a picture", [] { return isPresenterSeenFrom(0.01); });
    }

    // The order matters: the window is built on the client's stage and is destroyed first, and the
    // folder with the movie goes last.
    const QTemporaryDir folder;
    testing::Guest client;
    StageWindow window{client.stage};
};

/// Somebody draws on one page after the other for two hours.
service::RecordedSeminar longSeminar(int pages, int events)
{
    constexpr double seconds = 7200;
    service::RecordedSeminar seminar;
    seminar.presenter = {{"anna", seconds}};
    auto& scene = seminar.scene(seconds, u"All of it"_s);
    scene.presents(0, u"Anna"_s);
    // One event of each page's share is the turn to it. With 50 pages and 20,000 events that
    // leaves 399 for drawing, and the events are 0.36 s apart.
    const int eventsEach = events / pages - 1;
    const double step = seconds / events;
    double at = 0;
    for (int page = 0; page < pages; ++page) {
        seminar.page({});
        scene.turnsTo(at, page);
        scene.does(at += step, page, 503, {1, 10, 10, 0, 2, 100});
        // The event above is the first of the page's 399, hence the start at 1. The remainders
        // keep the points within 509 and 309, however many there are.
        for (int i = 1; i < eventsEach; ++i)
            scene.does(at += step, page, 504, {1, 10 + i % 500, 10 + i % 300});
        // Makes room for the next turn: a page takes 1 + 398 + 1 = 400 steps, so 50 pages fill the
        // 7200 s exactly.
        at += step;
    }
    return seminar;
}

/// From the start button to the first picture, and from there to the picture of another place.
void playLongRecording(benchmark::State& state)
{
    ShownRecording shown(longSeminar(static_cast<int>(state.range(0)), static_cast<int>(state.range(1))));
    const auto msOf = [](const std::function<void()>& work) {
        const double begun = Schedule::instance().now();
        work();
        return Schedule::instance().now() - begun;
    };
    for ([[maybe_unused]] auto _ : state) {
        state.counters["msToPicture"] = msOf([&] { shown.start(); });
        state.counters["msToOtherPlace"] = msOf([] {
            // The jump is given in milliseconds, the look below in seconds. It asks for 70.01 and
            // not 70, so the stream has to have moved on from the target.
            clock()->seek(70'000);
            testing::Client::await("the place", [] { return isPresenterSeenFrom(70.01); });
        });
        // Nothing is awaited here, so just the work done within the call counts. The place is one
        // second before the end.
        state.counters["msToBoardOfEnd"] = msOf([] { clock()->seek(7'199'000); });
    }
}
BENCHMARK(playLongRecording)->Iterations(1)->Args({50, 20'000})->Args({300, 100'000})->Unit(benchmark::kSecond);

service::RecordedSeminar twoPeople()
{
    service::RecordedSeminar seminar;
    seminar.presenter = {{"anna", 90}};
    seminar.audience = {{"ben", 90}};
    auto& scene = seminar.scene(90, u"All of it"_s);
    scene.presents(0, u"Anna"_s);
    scene.speaks(0, u"Ben"_s);
    return seminar;
}

// Compares playing the recordings of both people with ffmpeg decoding the same two. Three seconds
// pass first, to keep the start out of the figures.
void watchRecording(benchmark::State& state)
{
    ShownRecording shown(twoPeople());
    shown.start();
    testing::letPass(3000);
    const auto uri = [&](const QString& name) {
        return shown.client.seminar.server().uri(u"recordings/room1/qbox/"_s + name);
    };
    for ([[maybe_unused]] auto _ : state)
        state.counters["ratio"] = processor::compareWithDecoding({uri(u"anna"_s), uri(u"ben"_s)}, 10).ratio();
}
BENCHMARK(watchRecording)->Iterations(1)->Unit(benchmark::kSecond);

// Counts how often the window is painted during five seconds of pause. The meter is installed only
// after the bar has gone, as its leaving causes paintings, too.
void restInRecording(benchmark::State& state)
{
    ShownRecording shown(twoPeople());
    shown.start();
    clock()->pause();
    testing::letPass(5000);  // the bar goes
    PaintMeter meter;
    shown.window.installEventFilter(&meter);
    for ([[maybe_unused]] auto _ : state)
        testing::letPass(5000);
    state.counters["paintings"] = meter.paintings;
}
BENCHMARK(restInRecording)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
}  // namespace aulivo

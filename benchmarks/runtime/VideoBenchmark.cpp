/*
 * Plays a live stream in a window and measures the delay from its first key frame to the first
 * picture, then the load of this process against that of ffmpeg. Media messages pass through a
 * hook on their way to the stream, whose picture feed reports when there is a picture. Hook and
 * listener have to be in place before play is called, or the first moments could be missed.
 */
#include <benchmark/benchmark.h>

#include "PlayedService.h"
#include "runtime/Processor.h"
#include "runtime/display/StageWindow.h"
#include "runtime/media/pictures/PictureFeed.h"
#include "runtime/media/pictures/VideoDisplay.h"
#include "runtime/media/streams/PlayStream.h"
#include "runtime/rtmp/MessageChannel.h"
#include "runtime/rtmp/RtmpConnection.h"
#include "runtime/time/Schedule.h"
#include "service/rtmp/mediaKind.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::waitFor;

/// When the stream's first key frame comes: before that, no client has anything to show.
void noteKeyFrame(MessageChannel& channel, double& atMs)
{
    // Copies the handler in place now and calls it for each message, so playing goes on as before.
    // A handler set later would replace this hook.
    channel.onMedia = [&atMs, receive = channel.onMedia](const RtmpMessage& message) {
        // Zero stands for not seen yet, so later key frames don't move the time.
        if (atMs == 0 && service::isKeyFrame(message))
            atMs = Schedule::instance().now();
        receive(message);
    };
}

/// The presenter, 640 x 480 at 30 pictures a second, H.264 and AAC, in a window of 1280 x 800, while ffmpeg decodes the
/// same stream.
void showLiveStream(benchmark::State& state)
{
    const PlayedService service;
    const auto connection = make<RtmpConnection>();
    connection->connect(service.server.chopped(1));
    if (!waitFor([&] { return connection->isConnected(); }))
        return state.SkipWithError("no service");

    const auto stage = make<Stage>(1280, 800);
    StageWindow window(stage);
    window.resize(1280, 800);
    window.show();
    const auto channel = connection->openChannel();
    const auto stream = make<PlayStream>(channel);
    const auto display = make<VideoDisplay>();
    display->setSmoothing(true);
    display->setWidth(static_cast<double>(state.range(0)));
    display->setHeight(static_cast<double>(state.range(1)));
    display->attachStream(stream);
    stage->addChild(display);

    double keyFrameMs = 0;
    double shownMs = 0;
    noteKeyFrame(*channel, keyFrameMs);
    // The feed can report many pictures; a time above 0 is kept, so that of the first one stands.
    stream->pictures()->addEventListener(PictureFeed::pictureChanged,
                                         [&] { shownMs = shownMs > 0 ? shownMs : Schedule::instance().now(); });
    stream->setBufferTime(0.3);
    stream->play(service.presenter.section(u'/', -1), PlayRange::live());
    if (!waitFor([&] { return shownMs > 0; }))
        return state.SkipWithError("no picture");

    for ([[maybe_unused]] auto _ : state) {
        // The window goes on playing, as the wait for ffmpeg turns the event loop.
        const auto compared = processor::compareWithDecoding({service.presenter}, 10);
        state.counters["clientPercent"] = 100 * compared.own;
        state.counters["ffmpegPercent"] = 100 * compared.others;
        state.counters["ratio"] = compared.ratio();
    }
    state.counters["msUntilPicture"] = shownMs - keyFrameMs;
    state.counters["dropped"] = stream->statistics()->droppedFrames;
    connection->close();
}
// The second size scales the picture to the height of the window: 640 * 800 / 480 is about 1066.
BENCHMARK(showLiveStream)->Args({640, 480})->Args({1066, 800})->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
}  // namespace aulivo

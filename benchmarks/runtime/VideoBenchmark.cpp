#include <benchmark/benchmark.h>
#include <sys/resource.h>

#include <QCoreApplication>
#include <QEventLoop>
#include <QRegularExpression>

#include "runtime/display/StageWindow.h"
#include "runtime/media/PictureFeed.h"
#include "runtime/media/PlayStream.h"
#include "runtime/media/VideoDisplay.h"
#include "runtime/rtmp/RtmpConnection.h"
#include "runtime/rtmp/StatusEvent.h"
#include "runtime/time/Schedule.h"
#include "support/Program.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::Program;
using testing::waitFor;

/// Processor time of this process, or of all its children that have ended.
double processorSeconds(int whose)
{
    rusage usage{};
    getrusage(whose, &usage);
    const auto seconds = [](const timeval& time) {
        return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_usec) / 1e6;
    };
    return seconds(usage.ru_utime) + seconds(usage.ru_stime);
}

/// Without the regular looks at its state that tests take: they would count, too.
void runToItsEnd(const QString& program, const QStringList& arguments)
{
    QEventLoop loop;
    QProcess process;
    QObject::connect(&process, &QProcess::finished, &loop, &QEventLoop::quit);
    process.setStandardInputFile(QProcess::nullDevice());
    process.start(program, arguments);
    loop.exec();
}

/// The presenter of the stand-in seminar, a process of its own: 640 x 480 at 30 pictures a second, H.264 and AAC.
class LiveStream {
public:
    LiveStream()
        : _service(QCoreApplication::applicationDirPath() + "/../tests/service/aulivo_service", {"--port", "0"})
    {
        const QRegularExpression address("rtmp://\\S+");
        (void)waitFor([&] { return address.match(QString::fromUtf8(_service.output())).hasMatch(); });
        uri = address.match(QString::fromUtf8(_service.output())).captured();
    }

    QString uri;

private:
    Program _service;
};

/// Shown in a window of 1280 x 800, while ffmpeg decodes the same stream.
void showLiveStream(benchmark::State& state)
{
    const LiveStream live;
    const auto connection = make<RtmpConnection>();
    connection->connect(live.uri.section(u'/', 0, -2));
    if (!waitFor([&] { return connection->isConnected(); }))
        return state.SkipWithError("no service");

    const auto stage = make<Stage>(1280, 800);
    StageWindow window(stage);
    window.resize(1280, 800);
    window.show();
    const auto stream = make<PlayStream>(connection);
    const auto display = make<VideoDisplay>();
    display->setSmoothing(true);
    display->setWidth(static_cast<double>(state.range(0)));
    display->setHeight(static_cast<double>(state.range(1)));
    display->attachStream(stream);
    stage->addChild(display);

    const auto now = [] { return Schedule::instance().now(); };
    double fullMs = 0;
    double shownMs = 0;
    stream->addEventListener(StatusEvent::netStatus, [&](const StatusEvent& event) {
        if (event.code() == u"NetStream.Buffer.Full"_s)
            fullMs = now();
    });
    stream->pictures()->addEventListener(PictureFeed::pictureChanged, [&] { shownMs = shownMs > 0 ? shownMs : now(); });
    stream->setBufferTime(0.3);
    stream->play(live.uri.section(u'/', -1), PlayRange::live());
    if (!waitFor([&] { return fullMs > 0 && shownMs > 0; }))
        return state.SkipWithError("no picture");

    constexpr int seconds = 10;
    for ([[maybe_unused]] auto _ : state) {
        const double own = processorSeconds(RUSAGE_SELF);
        const double children = processorSeconds(RUSAGE_CHILDREN);
        const double begun = now();
        runToItsEnd("ffmpeg", {"-v", "error", "-i", live.uri, "-t", QString::number(seconds), "-f", "null", "-"});
        const double share = (processorSeconds(RUSAGE_SELF) - own) / (now() - begun) * 1000;
        const double othersShare = (processorSeconds(RUSAGE_CHILDREN) - children) / seconds;
        state.counters["clientPercent"] = 100 * share;
        state.counters["ffmpegPercent"] = 100 * othersShare;
        state.counters["ratio"] = share / othersShare;
    }
    state.counters["msUntilPicture"] = std::max(0.0, shownMs - fullMs);
    state.counters["dropped"] = stream->statistics()->droppedFrames;
    connection->close();
}
BENCHMARK(showLiveStream)->Args({640, 480})->Args({1066, 800})->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
}  // namespace aulivo

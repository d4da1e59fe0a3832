/*
 * Measures the live room: the load with two pictures, the time to enter, the paintings at rest,
 * and the cost of painting a page that is dragged. The service has a process of its own, so its
 * work isn't in the figures of this one. Three of the benchmarks drive the whole client in a
 * window, while the phone pages stand alone on a stage and are painted into an image. Where video
 * is awaited, the tree of nodes is searched for displays that have some.
 */
#include <benchmark/benchmark.h>

#include <QPainter>

#include "PlayedService.h"
#include "components/pages/LivePhonePages.h"
#include "member/Member.h"
#include "mobile/MobileStage.h"
#include "mobile/controls.h"
#include "runtime/PaintMeter.h"
#include "runtime/Processor.h"
#include "runtime/display/StageWindow.h"
#include "runtime/media/pictures/VideoDisplay.h"
#include "screens/LiveScreen.h"
#include "skins/SkinConst.h"
#include "support/waitFor.h"
#include "walk/Client.h"

namespace aulivo {
namespace {

using testing::waitFor;

// Counts the displays below the parent, at any depth, whose video has a width already. The parent
// itself isn't counted, and visibility isn't looked at.
int shownPictures(const Node& parent)
{
    int pictures = 0;
    for (int i = 0; i < parent.childCount(); ++i) {
        const auto* video = dynamic_cast<const VideoDisplay*>(parent.childAt(i).get());
        pictures += video && video->videoWidth() > 0 ? 1 : 0;
        pictures += shownPictures(*parent.childAt(i));
    }
    return pictures;
}

/// The client on a tablet, with a seminar whose service has a process of its own.
struct ShownClient {
    explicit ShownClient(const QString& script) : service(script)
    {
        window.resize(static_cast<int>(client.stage->width()), static_cast<int>(client.stage->height()));
        window.show();
    }

    // The window needs the client's stage, so it comes last. Destruction runs the other way, so
    // the service outlives the client.
    PlayedService service;
    testing::Client client;
    StageWindow window{client.stage};
};

// Both pictures have to be there before the comparison, because ffmpeg decodes two streams. With
// one missing, the client would do less work and the ratio would look too good.
void watchRoom(benchmark::State& state)
{
    ShownClient shown("Anna presents\nBen speaks");
    shown.client.enterRoom(shown.service.invocation);
    if (!waitFor([&] { return shownPictures(*shown.client.stage) >= 2; }, 20'000))
        return state.SkipWithError("no pictures");
    for ([[maybe_unused]] auto _ : state) {
        const auto compared =
            processor::compareWithDecoding({shown.service.presenter, shown.service.server + "played2"}, 10);
        state.counters["ratio"] = compared.ratio();
    }
}
BENCHMARK(watchRoom)->Iterations(1)->Unit(benchmark::kSecond);

// Times the way from the tap on the enter button to the first picture. The rest is awaited
// beforehand, down to a key frame of the presenter, so that a late stream isn't charged to the
// client.
void enterRoom(benchmark::State& state)
{
    ShownClient shown("Anna presents");
    shown.client.open(shown.service.invocation);
    if (!waitFor([&] { return shown.client.shows(SkinConst::EnterButtonSkin()); }))
        return state.SkipWithError("no seminar");
    shown.client.type("Maria");
    if (!shown.service.awaitKeyFrame())
        return state.SkipWithError("no presenter");
    for ([[maybe_unused]] auto _ : state) {
        shown.client.tap(SkinConst::EnterButtonSkin());
        state.PauseTiming();  // while the user reads
        shown.client.allowDevices();
        state.ResumeTiming();
        // No return is needed on failure, as the single iteration ends here anyway.
        if (!waitFor([&] { return shownPictures(*shown.client.stage) > 0; }))
            state.SkipWithError("no picture");
    }
}
BENCHMARK(enterRoom)->Iterations(1)->Unit(benchmark::kMillisecond);

// Three seconds go by before the meter is installed, so the paintings of entering don't count
// among those of the five seconds after.
void restInRoom(benchmark::State& state)
{
    ShownClient shown("there are no banners");
    shown.client.enterRoom(shown.service.invocation);
    testing::letPass(3000);
    PaintMeter meter;
    shown.window.installEventFilter(&meter);
    for ([[maybe_unused]] auto _ : state)
        testing::letPass(5000);
    state.counters["paintings"] = meter.paintings;
}
BENCHMARK(restInRoom)->Iterations(1)->Unit(benchmark::kSecond);

/// The page follows the finger.
void turnPhonePage(benchmark::State& state)
{
    const PlayedService service;
    const testing::MobileStage mobile(720, 1280);
    testing::Member member(service.gateway);
    member.login();
    member.join();
    if (!waitFor([&] { return member.isInRoom(); }))
        return state.SkipWithError("no seminar");
    const auto pages = make<LivePhonePages>();
    mobile.stage->addChild(pages);
    pages->setSize(720, 1280);
    pages->enter();
    if (!waitFor([&] { return shownPictures(*pages) > 0; }))
        return state.SkipWithError("no picture");

    QImage image(720, 1280, QImage::Format_RGB32);
    double x = 600;
    // The pointer isn't released in the loop, so all rounds belong to a single drag.
    mobile.stage->pointerPressed({x, 900});
    for ([[maybe_unused]] auto _ : state) {
        state.PauseTiming();
        // Goes from 600 down to 100 in steps of 20, then jumps back to 600: 26 places in turn.
        x = x > 100 ? x - 20 : 600;
        mobile.stage->pointerMoved({x, 900});
        // Lets pending work run, so that its changes are in the region taken next. All this is
        // outside the timing, which covers just the painting.
        testing::letPass(0);
        const QRegion changed = mobile.stage->takeDirtyRegion();
        state.ResumeTiming();
        QPainter painter(&image);
        mobile.stage->paint(painter, changed, Qt::white);
    }
    pages->destroy();
    (void)testing::Member::leave();
}
BENCHMARK(turnPhonePage)->Iterations(100)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace aulivo

/*
 * Measures how long screens full of widgets take to open, on a played time that the benchmark
 * moves on by itself. A round pushes a new screen and passes one frame, so that the work planned
 * for it is done. It then takes the screen away, passes another 100 ms and destroys it, outside
 * the measured time, so that the next round starts afresh.
 */
#include <benchmark/benchmark.h>

#include <QElapsedTimer>
#include <QPainter>

#include "mobile/MobileStage.h"
#include "runtime/kit/PushButton.h"
#include "skins/Palette.h"
#include "skins/SkinBase.h"
#include "skins/SkinConst.h"
#include "support/PlayedTime.h"
#include "ui/QZLabel.h"

namespace aulivo {
namespace {

constexpr int stageWidth = 1280;
constexpr int stageHeight = 800;

/// 20 rows of four labels, four buttons and a box each, in containers: 200 widgets.
std::shared_ptr<QZScreen> makeScreen()
{
    const auto screen = make<QZScreen>();
    screen->setBackground(palette::page);
    const QStringList skins = SkinConst::names();
    for (int row = 0; row < 20; ++row) {
        // With its four labels, four buttons and the box, each line makes ten widgets.
        const auto line = make<QZContainer>();
        line->flow = QZContainer::Flow::Horizontal;
        line->layoutSize = 5;
        for (int i = 0; i < 4; ++i) {
            const auto label = make<QZLabel>();
            label->setText(u"Label %1 of row %2"_s.arg(i).arg(row));
            line->addChild(label);
            const auto button = make<PushButton>();
            // Goes through the skins in turn and starts again after the last: button 1 of row 2
            // takes number 9, or number 1 if there were eight skins.
            button->setSkin(make<SkinBase>(*SkinConst::data().find(skins[(row * 4 + i) % skins.size()])));
            button->setSize(100, 36);
            line->addChild(button);
        }
        const auto box = make<QZContainer>();
        box->setBackgroundVisible(true);
        box->setBackgroundCornerRadius(5);
        box->setSize(40, 30);
        line->addChild(box);
        screen->addChild(line);
    }
    return screen;
}

/// Runs what is planned for then, and looks at nothing else: that would count.
void pass(testing::PlayedTime& time, double ms)
{
    const double until = time.now() + ms;
    // The body is empty because goOn does the work and tells by its result whether to call it
    // again.
    while (time.goOn(until)) {
    }
}

/// From nothing to the picture of a new screen. Promised: under 16 ms, one frame.
void openScreen(benchmark::State& state)
{
    testing::PlayedTime time;
    testing::MobileStage mobile(stageWidth, stageHeight);
    // Comes before makeScreen, which takes the skins of its buttons from SkinConst.
    SkinConst::create("en_US");
    QImage image(stageWidth, stageHeight, QImage::Format_RGB32);

    for ([[maybe_unused]] auto _ : state) {
        const auto screen = makeScreen();
        mobile.app->pushView(screen);
        // What is planned for the next frame belongs to the opening, and has to be done before the
        // painting.
        pass(time, Schedule::frameMs);
        QPainter painter(&image);
        mobile.stage->paint(painter, mobile.stage->takeDirtyRegion(), Qt::white);
        // Ended by hand, so that finishing the picture is still timed and the image is free before
        // the screen is taken down.
        painter.end();

        state.PauseTiming();
        mobile.app->popView();
        pass(time, 100);
        screen->destroy();
        state.ResumeTiming();
    }
}
BENCHMARK(openScreen)->Unit(benchmark::kMillisecond);

// The average of 50 openings, without any painting. Building the tree and taking it down lie
// outside the timer, which leaves the push and one frame.
double msToOpenNested(testing::PlayedTime& time, const testing::MobileStage& mobile, int levels)
{
    constexpr int times = 50;
    double ms = 0;
    for (int i = 0; i < times; ++i) {
        const auto screen = make<QZScreen>();
        std::shared_ptr<QZContainer> innermost = screen;
        for (int level = 0; level < levels; ++level) {
            const auto inner = make<QZContainer>();
            // Neighbouring levels differ: the outermost gets 0, the next one 100, and so on.
            inner->layoutSize = level % 2 ? 100 : 0;
            inner->addChild(make<PushButton>());
            innermost->addChild(inner);
            innermost = inner;
        }
        QElapsedTimer timer;
        timer.start();
        mobile.app->pushView(screen);
        pass(time, Schedule::frameMs);
        ms += static_cast<double>(timer.nsecsElapsed()) / 1e6;
        mobile.app->popAllView(false);
        pass(time, 100);
        screen->destroy();
    }
    return ms / times;
}

/// Containers in containers, 16 levels against 8. Promised: the cost grows with their number, not with its square.
void openNestedScreen(benchmark::State& state)
{
    testing::PlayedTime time;
    const testing::MobileStage mobile(stageWidth, stageHeight);
    // If the cost grows with the number of levels, 16 against 8 gives about 2; with its square, it
    // would be 4. Each round overwrites the counter, so the last one is reported.
    for ([[maybe_unused]] auto _ : state)
        state.counters["growth"] = msToOpenNested(time, mobile, 16) / msToOpenNested(time, mobile, 8);
}
BENCHMARK(openNestedScreen)->Iterations(5);

}  // namespace
}  // namespace aulivo

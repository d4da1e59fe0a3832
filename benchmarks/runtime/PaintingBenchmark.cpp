/*
 * Measures what painting a stage costs: into an image, where the loop paints frame by frame, and
 * in a window at rest, where processor time, paint events and pixels are counted. BusyScreen is
 * the scene for sliding and for resting, with HandMadeCameras behind its videos; their pictures
 * come when deliver() is called and not by themselves. rest() serves restIdle and
 * restUnderSpinner, which differ in the one node that runs.
 */
#include <benchmark/benchmark.h>

#include <QEventLoop>
#include <QPaintEvent>
#include <QPainter>
#include <QTimer>
#include <ctime>

#include "runtime/PaintMeter.h"
#include "runtime/display/StageWindow.h"
#include "runtime/media/cameras/CameraDevice.h"
#include "runtime/media/pictures/VideoDisplay.h"
#include "runtime/text/TextField.h"
#include "skins/SkinImage.h"

namespace aulivo {
namespace {

constexpr int stageWidth = 1280;
constexpr int stageHeight = 800;

/// Cameras that deliver when they are told to.
class HandMadeCameras final : public CaptureDevices {
public:
    std::vector<Camera> cameras() override { return {{"left", "front"}, {"right", "back"}}; }
    QStringList microphones() override { return {}; }
    // Keeps the receiver for deliver() and starts nothing. The index doesn't matter: both cameras
    // get the same pictures, in the mode that was asked for last.
    std::unique_ptr<Capture> openCamera(int /*index*/, const CameraMode& mode, PictureReceiver receiver) override
    {
        _mode = mode;
        _receivers.push_back(std::move(receiver));
        return std::make_unique<Capture>();
    }
    std::unique_ptr<Capture> openMicrophone(int, bool, SoundReceiver) override { return nullptr; }
    QString permission(Kind /*kind*/) override { return "granted"; }
    void askPermission(Kind /*kind*/, std::function<void(const QString&)> /*answer*/) override {}
    bool canCancelEcho() override { return false; }

    void deliver(int step) const
    {
        for (const auto& receive : _receivers)
            receive(picture(step));
    }

private:
    [[nodiscard]] std::shared_ptr<const VideoPicture> picture(int step) const
    {
        auto frame = ffmpeg::makeFrame();
        frame->format = AV_PIX_FMT_YUV420P;
        frame->width = _mode.width;
        frame->height = _mode.height;
        av_frame_get_buffer(frame.get(), 0);
        for (int plane = 0; plane < 3; ++plane) {
            // In YUV 4:2:0 the two colour planes have half the height.
            const int height = plane == 0 ? frame->height : frame->height / 2;
            // Fills the lines with their padding, as linesize may exceed the width. Step 0 gives
            // the planes 60, 100 and 140; the values move on with the step and wrap within 60 to
            // 159.
            std::fill_n(frame->data[plane], static_cast<std::ptrdiff_t>(frame->linesize[plane]) * height,
                        static_cast<std::uint8_t>(60 + (40 * plane + step) % 100));
        }
        return std::make_shared<const VideoPicture>(std::move(frame));
    }

    CameraMode _mode;
    std::vector<PictureReceiver> _receivers;
};

std::shared_ptr<Node> makeButton(int number)
{
    auto button = make<Node>();
    Graphics& graphics = button->graphics();
    graphics.lineStyle(1, 0x808080, 1, true);
    graphics.beginFill(Gradient{.colours = {0xFFFFFF, 0xC0D0E0U + number},
                                .alphas = {1, 1},
                                .ratios = {0, 255},
                                .box = {0, 0, 76, 34},
                                .angleDegrees = 90});
    graphics.drawRoundRect(0, 0, 76, 34, 12, 12);
    return button;
}

std::shared_ptr<Node> makeLabel(int number)
{
    auto label = make<TextField>();
    label->setAutoSize(TextField::AutoSize::Left);
    label->setText(u"Label number %1"_s.arg(number));
    return label;
}

/// A screen as a busy seminar has it: 300 drawn nodes, 60 labels, two running videos.
struct BusyScreen {
    BusyScreen()
    {
        // Before CameraDevice::get(), so that the devices find these cameras and not those of the
        // machine.
        CaptureDevices::setInstance(cameras);
        screen->graphics().beginFill(0xF0F0F0);
        screen->graphics().drawRect(0, 0, stageWidth, stageHeight);
        // 15 columns and 20 rows: the last button, 299, stands at 4 + 14 * 85 = 1194 and 4 + 19 *
        // 40 = 764, so the buttons just fill the stage.
        for (int i = 0; i < 300; ++i)
            place(makeButton(i), 4 + i % 15 * 85, 4 + i / 15 * 40);
        for (int i = 0; i < 60; ++i)
            place(makeLabel(i), 10 + i % 10 * 125, 10 + i / 10 * 130);
        for (int i = 0; i < 2; ++i) {
            const auto camera = CameraDevice::get(i);
            camera->setMode(640, 480, 30);
            const auto video = make<VideoDisplay>();
            video->setWidth(480);
            video->setHeight(360);
            video->attachCamera(camera);
            place(video, 100 + i * 560, 200);
        }
        stage->addChild(screen);
    }

    void place(const std::shared_ptr<Node>& node, double x, double y) const
    {
        node->setPosition(x, y);
        screen->addChild(node);
    }

    std::shared_ptr<HandMadeCameras> cameras = std::make_shared<HandMadeCameras>();
    std::shared_ptr<Stage> stage = make<Stage>(stageWidth, stageHeight);
    std::shared_ptr<Node> screen = make<Node>();
};

/// Promised: at most 4 ms.
void slideBusyScreen(benchmark::State& state)
{
    const BusyScreen busy;
    QImage image(stageWidth, stageHeight, QImage::Format_RGB32);
    int frame = 0;
    for ([[maybe_unused]] auto _ : state) {
        // Delivering pictures and moving the screen aren't timed; taking the dirty region and
        // painting it are.
        state.PauseTiming();
        if (frame % 2 == 0)
            busy.cameras->deliver(frame);  // 30 pictures a second, 60 frames
        // Slides from 0 to -100.3, which is 59 * 1.7, and jumps back at frame 60. Most of these
        // places fall between two pixels.
        busy.screen->setX(-(++frame % 60) * 1.7);
        state.ResumeTiming();
        QPainter painter(&image);
        busy.stage->paint(painter, busy.stage->takeDirtyRegion(), Qt::white);
    }
}
BENCHMARK(slideBusyScreen)->Unit(benchmark::kMillisecond);

/// A page that floats over its shadow, with many lines on it and one that grows.
void drawOnShadowedPage(benchmark::State& state)
{
    const auto stage = make<Stage>(stageWidth, stageHeight);
    const auto page = make<Node>();
    page->graphics().beginFill(0xFFFFFF);
    page->graphics().drawRect(0, 0, 800, 600);
    page->setClipRect(QRectF(0, 0, 800, 600));
    page->setPosition(200, 100);
    page->setFilters({Filter::dropShadow(2, 90, QColor(0, 0, 0, 178), 15, 1.2)});
    stage->addChild(page);
    std::shared_ptr<Node> line;
    const auto draw = [&](int step) {
        // 400 +- 380 and 300 +- 280 keep the points on the page of 800 x 600.
        const auto at = [&](int i) { return QPointF(400 + 380 * std::sin(i * 0.11), 300 + 280 * std::sin(i * 0.07)); };
        // A new line after 100 segments, from the point where the last one ended. Step 0 must come
        // first, as it creates the first line.
        if (step % 100 == 0) {
            line = make<Node>();
            line->graphics().lineStyle(3, 0x0000FF);
            line->graphics().moveTo(at(step).x(), at(step).y());
            page->addChild(line);
        }
        line->graphics().lineTo(at(step + 1).x(), at(step + 1).y());
    };
    int step = 0;
    // Puts 50 lines of 100 segments on the page before the timing starts.
    while (step < 5000)
        draw(step++);
    QImage image(stageWidth, stageHeight, QImage::Format_RGB32);
    for ([[maybe_unused]] auto _ : state) {
        // Step 5000 becomes 0, so drawing goes on along the same path with a new line, and a
        // further node joins the page every 100 iterations.
        draw(step++ % 5000);
        QPainter painter(&image);
        stage->paint(painter, stage->takeDirtyRegion(), Qt::white);
    }
}
BENCHMARK(drawOnShadowedPage)->Unit(benchmark::kMillisecond);

/// Wakes for nothing of its own.
void sleepFor(int ms)
{
    // The loop sleeps until the timer fires. Polling for the end would itself use the processor
    // and spoil the figure of an idle window.
    QEventLoop loop;
    QTimer::singleShot(ms, &loop, &QEventLoop::quit);
    loop.exec();
}

/// What a window takes that shows a busy screen at rest; with a running thing on it when there is one.
void rest(benchmark::State& state, const std::shared_ptr<Node>& running)
{
    const BusyScreen busy;
    if (running)
        busy.place(running, 600, 40);
    StageWindow window(busy.stage);
    window.show();
    // The new window's first paintings pass before the meter is installed, else they would count.
    sleepFor(500);

    PaintMeter meter;
    window.installEventFilter(&meter);
    constexpr int periodMs = 3000;
    for ([[maybe_unused]] auto _ : state) {
        // Processor time of the process, not the time of day: 30 ms of work within 3000 ms make 1
        // %.
        const std::clock_t before = std::clock();
        sleepFor(periodMs);
        const double workedMs = 1000.0 * static_cast<double>(std::clock() - before) / CLOCKS_PER_SEC;
        state.counters["percentOfCore"] = 100 * workedMs / periodMs;
    }
    state.counters["paintings"] = meter.paintings;
    // The average of one painting: 60 paintings with 216,000 pixels make 3600, the area of 60 x
    // 60. With no painting, as restIdle promises, there is nothing to divide by.
    state.counters["pixelsEach"] = meter.paintings > 0 ? meter.pixels / meter.paintings : 0;
}

/// Promised: no painting, under 0.5 % of a core.
void restIdle(benchmark::State& state)
{
    rest(state, nullptr);
}
// The meter adds up over the whole loop, so one pass makes paintings the count of one period.
BENCHMARK(restIdle)->Iterations(1)->Unit(benchmark::kMillisecond);

/// Promised: only the spinner's own area, under 2 % of a core.
void restUnderSpinner(benchmark::State& state)
{
    rest(state, SkinImage(SkinPicture::find(u"Spinner"), PictureLook::Up, {}).create());
}
BENCHMARK(restUnderSpinner)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace aulivo

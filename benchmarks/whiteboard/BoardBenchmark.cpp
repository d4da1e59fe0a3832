/*
 * Measures the whiteboard: drawing on a full page, turning pages with pictures, and zooming and
 * moving a large scan. Changes go in through the tools or straight to the viewport, and paint then
 * brings the changed region of the stage into an image, without any window. Each benchmark paints
 * its board once before the timing starts, or the first round would bear the cost of the whole
 * page.
 */
#include <benchmark/benchmark.h>

#include <QBuffer>
#include <QPainter>
#include <cmath>

#include "data/whiteboard/LineDrawData.h"
#include "runtime/Processor.h"
#include "runtime/display/Bitmap.h"
#include "runtime/display/Stage.h"
#include "service/http/HttpServer.h"
#include "support/waitFor.h"
#include "whiteboard/drawing/RemoteWhitebordToolManager.h"
#include "whiteboard/drawing/WhiteboardViewport.h"
#include "whiteboard/pages/ImageLoadResultEvent.h"

namespace aulivo {
namespace {

constexpr int boardWidth = 1280;
constexpr int boardHeight = 960;

/// A board as it fills a large window.
struct ShownBoard {
    ShownBoard()
    {
        viewport->setWidth(boardWidth);
        viewport->setHeight(boardHeight);
        stage->addChild(viewport);
    }
    void paint()
    {
        QPainter painter(&image);
        stage->paint(painter, stage->takeDirtyRegion(), Qt::white);
    }

    // The tools are made from the viewport, so they have to stay below it.
    std::shared_ptr<Stage> stage = make<Stage>(boardWidth, boardHeight);
    std::shared_ptr<WhiteboardViewport> viewport = make<WhiteboardViewport>();
    std::shared_ptr<RemoteWhitebordToolManager> tools = make<RemoteWhitebordToolManager>(viewport);
    QImage image{boardWidth, boardHeight, QImage::Format_RGB32};
};

/// 2,000 lines of 50 points, then the last one goes on.
void drawOnFullPage(benchmark::State& state)
{
    ShownBoard board;
    const auto size = static_cast<double>(state.range());
    const auto pointOf = [size](int line, int step) {
        // 50 points span 49 * 0.2 = 9.8 radians, about one and a half turns.
        const double angle = step * 0.2 + line;
        return QPointF(20 + line % 50 * 9.7 + size * std::cos(angle),
                       20 + line / 50 * 8.8 + size * std::sin(angle * 1.1));
    };
    constexpr int lines = 2000;
    for (int line = 0; line < lines; ++line) {
        board.tools->restoreDraw(LineInitData(1, Value::list({2, line * 977, 100}), pointOf(line, 0)));
        for (int step = 1; step < 50; ++step)
            board.tools->restoreDraw(LineDrawData(1, pointOf(line, step)));
    }
    board.paint();
    // The setup ended with step 49, so each round adds a new point to the last line, which grows
    // longer with the number of rounds.
    int step = 50;
    for ([[maybe_unused]] auto _ : state) {
        board.tools->restoreDraw(LineDrawData(1, pointOf(lines - 1, step++)));
        board.paint();
    }
}
BENCHMARK(drawOnFullPage)->ArgName("size")->Arg(5)->Arg(60)->Unit(benchmark::kMillisecond);  // letters, and curves

/// 300 pages with pictures like photographs, from the first to the last and back.
void turnPages(benchmark::State& state)
{
    constexpr int pages = 300;
    service::HttpServer server;
    // The server lives in this process, so requests it kept would count towards the megabytes
    // below.
    server.setKeepsHistory(false);
    for (int page = 0; page < pages; ++page) {
        QImage picture(1200, 900, QImage::Format_RGB32);
        for (int y = 0; y < picture.height(); ++y) {
            // The colours stay within a byte: red reaches at most 239 + 15 = 254 and green 224,
            // while blue starts again at 0 with page 256. The remainder of x * y adds fine detail.
            for (int x = 0; x < picture.width(); ++x)
                picture.setPixel(x, y, qRgb(x / 5 + x * y % 16, y / 4, page % 256));
        }
        QBuffer buffer;
        picture.save(&buffer, "jpg", 80);
        server.set(u"/%1.jpg"_s.arg(page), {.body = buffer.data()});
    }
    ShownBoard board;
    bool isThere = false;
    // Listens for failure as well, so either result ends the wait for a page.
    board.tools->addEventListener({ImageLoadResultEvent::DID_SUCCESS_LOAD, ImageLoadResultEvent::DID_ERROR_LOAD},
                                  [&] { isThere = true; });
    const auto show = [&](int page) {
        // Cleared before the change and not after it, so that an event raised at once isn't lost.
        isThere = false;
        board.tools->changeBackGround(server.url(u"/%1.jpg"_s.arg(page)));
        if (!testing::waitFor([&] { return isThere; }))
            state.SkipWithError("a page doesn't come");
        board.paint();
    };
    show(0);
    // The first page is shown already, so the counter tells what turning adds at its peak, beyond
    // the server's pictures and one page.
    const double before = processor::megabytesInUse();
    double most = before;
    for ([[maybe_unused]] auto _ : state) {
        for (int turn = 0; turn < 2 * pages; ++turn) {
            // Up and back again: turns 299 and 300 both show page 299, and turn 599 shows page 0.
            show(std::min(turn, 2 * pages - 1 - turn));
            most = std::max(most, processor::megabytesInUse());
        }
    }
    state.counters["megabytes"] = most - before;
}
BENCHMARK(turnPages)->Iterations(1)->Unit(benchmark::kMillisecond);

/// A board with a scanned page: 2 is an A4 sheet at 300 dpi, 5 more than anybody should send.
struct ScannedPage : ShownBoard {
    explicit ScannedPage(const benchmark::State& state)
    {
        // Size 2 gives 3508 x 2480 pixels, size 5 gives 8770 x 6200.
        QImage scan(QSize(1754, 1240) * state.range(0), QImage::Format_RGB32);
        for (int y = 0; y < scan.height(); ++y) {
            // 9 of the 61 possible remainders turn black, which scatters dark pixels over a white
            // page.
            for (int x = 0; x < scan.width(); ++x)
                scan.setPixel(x, y, x * y % 61 < 9 ? 0x000000 : 0xFFFFFF);
        }
        viewport->changeBackground(make<Bitmap>(scan));
        paint();
    }
};

void zoomPage(benchmark::State& state)
{
    ScannedPage board(state);
    double zoom = static_cast<double>(state.range(1));
    for ([[maybe_unused]] auto _ : state) {
        // The scale differs a little in each round, so a picture scaled for the round before
        // doesn't fit.
        board.viewport->changeScale(zoom += 0.01);
        board.paint();
    }
}
BENCHMARK(zoomPage)->ArgNames({"size", "zoom"})->ArgsProduct({{2, 5}, {100, 150, 300}})->Unit(benchmark::kMillisecond);

void movePage(benchmark::State& state)
{
    ScannedPage board(state);
    // Set once outside the loop, so that the rounds measure moving and not scaling.
    board.viewport->changeScale(static_cast<double>(state.range(1)));
    double place = 0;
    for ([[maybe_unused]] auto _ : state) {
        // Moves on by a tenth, so ten rounds make one whole unit and the places in between are
        // painted, too.
        board.viewport->scrollView({place -= 0.1, -100});
        board.paint();
    }
}
BENCHMARK(movePage)->ArgNames({"size", "zoom"})->ArgsProduct({{2, 5}, {150, 300}})->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace aulivo

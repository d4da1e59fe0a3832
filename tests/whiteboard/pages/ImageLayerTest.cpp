/*
 * Shows pages with pictures from a local web server on a board and checks pixels, load events,
 * reported errors and the memory in use. Most tests turn pages with show(), which goes through the
 * tool manager to the shared image layers, and then draw the board at 524 × 393 to look at single
 * pixels. A layer can also be asked for directly, which loads it ahead of being shown. Layers are
 * shared by URL, so a second request for the same address finds what the first one fetched. The
 * memory limit, the error manager and the slide players are shared as well, and reached through
 * static functions.
 */
#include <gtest/gtest.h>

#include <QBuffer>
#include <QPainter>
#include <random>
#include <semaphore>

#include "runtime/display/Bitmap.h"
#include "runtime/display/Stage.h"
#include "runtime/event/ErrorEvent.h"
#include "runtime/http/HttpFault.h"
#include "runtime/http/HttpLoader.h"
#include "runtime/media/pictures/PictureThread.h"
#include "runtime/time/Clock.h"
#include "service/http/HttpServer.h"
#include "support/Heard.h"
#include "support/waitFor.h"
#include "whiteboard/ScriptedSlide.h"
#include "whiteboard/drawing/PresentationSlideManager.h"
#include "whiteboard/drawing/RemoteWhitebordThumbnailToolManager.h"
#include "whiteboard/drawing/WhiteboardViewport.h"
#include "whiteboard/pages/ImageLayer.h"
#include "whiteboard/pages/ImageLoadResultEvent.h"
#include "whiteboard/pages/SlidePlayers.h"
#include "whiteboard/pages/ThumbnailImageLayer.h"
#include "whiteboard/pages/WhiteboardViewportErrorManager.h"

namespace aulivo {
namespace {

using testing::Heard;
using testing::waitFor;

QByteArray pictureOf(const QColor& color)
{
    QImage pixels(400, 100, QImage::Format_RGB32);
    pixels.fill(color);
    QBuffer buffer;
    pixels.save(&buffer, "png");
    return buffer.data();
}

/// A board whose pages have pictures on a server.
class ImageLayerTest : public ::testing::Test {
protected:
    ImageLayerTest()
    {
        server.set("/red.jpg", {.body = red});
        server.set("/green.jpg", {.body = pictureOf(Qt::green)});
        server.set("/blue.jpg", {.body = pictureOf(Qt::blue)});
        errors.listenTo<WhiteboardViewportErrorEvent>(
            *WhiteboardViewportErrorManager::getInstance(), {WhiteboardViewportErrorEvent::DID_ERROR},
            [](const auto& error) { return QString::number(error.errorType()) + u' ' + error.errorDesc(); });
    }

    /// Turns to the page; false when its picture doesn't come.
    bool show(const QString& path)
    {
        // Must come first: the success of the page before would otherwise end the wait at once.
        outcomes.clear();
        board->clearForNextPage();
        // An empty path is passed on as it is and gives a page without a picture; with the
        // server's address before it, it would be a request.
        tools->changeBackGround(path.isEmpty() ? path : server.url(path));
        return waitFor([&] { return outcomes.contains(ImageLoadResultEvent::DID_SUCCESS_LOAD); });
    }
    [[nodiscard]] QColor middle() const { return drawToPicture(*board, {524, 393}).pixelColor(262, 196); }
    // Gives the layer that the board uses for this address too, and begins to load it if there is
    // none yet.
    [[nodiscard]] std::shared_ptr<ImageLayer> layer(const QString& path) const
    {
        return ImageLayer::getLayer(server.url(path), false, true);
    }

    QByteArray red = pictureOf(Qt::red);
    service::HttpServer server;
    // The order of these members matters: the tools need the board, and the outcomes listen to the
    // tools.
    std::shared_ptr<WhiteboardViewport> board = make<WhiteboardViewport>();
    std::shared_ptr<RemoteWhitebordToolManager> tools = make<RemoteWhitebordToolManager>(board);
    Heard outcomes{*tools,
                   {ImageLoadResultEvent::WILL_LOAD, ImageLoadResultEvent::DID_SUCCESS_LOAD,
                    ImageLoadResultEvent::DID_ERROR_LOAD}};
    Heard errors;
};

TEST_F(ImageLayerTest, showsEachPageAndFetchesItOnce)
{
    ASSERT_TRUE(show(u"/red.jpg"_s));
    EXPECT_EQ(outcomes, QStringList({u"willLoad"_s, u"didSuccessLoad"_s}));
    EXPECT_EQ(middle(), QColor(Qt::red));
    // 400 × 100 fitted to a width of 524 is 131 high and lies from 131 to 262. Row 130 is the last
    // one of the margin above it.
    EXPECT_EQ(drawToPicture(*board, {524, 393}).pixelColor(262, 130), QColor(Qt::white)) << "it isn't stretched";
    ASSERT_TRUE(show(u"/green.jpg"_s));
    EXPECT_EQ(middle(), QColor(Qt::green));

    // From now on a second fetch would fail, so success, with no "willLoad" before it, proves that
    // the picture was kept.
    server.set("/red.jpg", {.status = 404});
    ASSERT_TRUE(show(u"/red.jpg"_s));
    EXPECT_EQ(outcomes, QStringList(u"didSuccessLoad"_s));
    EXPECT_EQ(middle(), QColor(Qt::red));
    ASSERT_TRUE(show({}));
    EXPECT_EQ(middle(), QColor(Qt::white));
}

TEST_F(ImageLayerTest, tellsOnlyOfTheLatestPage)
{
    server.set("/slow.jpg", {.body = red, .delayMs = 100});
    tools->changeBackGround(server.url(u"/slow.jpg"_s));
    ASSERT_TRUE(show(u"/green.jpg"_s));
    // Waits until the slow picture is really there, since it could do harm only by arriving late.
    // By then the outcomes hold just what green has told.
    ASSERT_TRUE(waitFor([&] { return layer(u"/slow.jpg"_s)->isLoaded(); }));
    EXPECT_EQ(outcomes, QStringList({u"willLoad"_s, u"didSuccessLoad"_s}));
    EXPECT_EQ(middle(), QColor(Qt::green));
}

TEST_F(ImageLayerTest, keepsPixelsOnlyOfWhatIsShown)
{
    // Reaches through the layer to the bitmap inside. An image without pixels has 0 bytes.
    const auto pixelsOf = [](const ImageLayer& image) {
        return std::dynamic_pointer_cast<Bitmap>(image.childAt(0)->childAt(0))->pixels().sizeInBytes();
    };
    const auto ahead = layer(u"/green.jpg"_s);
    ASSERT_TRUE(waitFor([&] { return ahead->isLoaded(); }));
    // Loaded means that the file is here; it is unpacked when the page is shown.
    EXPECT_EQ(pixelsOf(*ahead), 0);
    ASSERT_TRUE(show(u"/red.jpg"_s));
    const auto shown = layer(u"/red.jpg"_s);
    EXPECT_GT(pixelsOf(*shown), 0);
    ASSERT_TRUE(show(u"/green.jpg"_s));
    EXPECT_GT(pixelsOf(*ahead), 0);
    EXPECT_EQ(pixelsOf(*shown), 0);
    // Counts the files as they were fetched, both of them, and not the pixels of the one being
    // shown.
    EXPECT_EQ(ImageLayer::memoryUsage(), red.size() + pictureOf(Qt::green).size());
}

/// Hosts may zoom until each of its pixels can be seen.
TEST_F(ImageLayerTest, showsAllPixelsOfALargePicture)
{
    // Eight times the board's 524 × 393 in each direction, with one black pixel whose upper left
    // corner is the exact middle.
    QImage fine(4192, 3144, QImage::Format_RGB32);
    fine.fill(Qt::white);
    fine.setPixelColor(2096, 1572, Qt::black);
    server.set("/fine.png", service::HttpResponse::picture(fine));
    // The first round fetches the picture, the second finds it kept, after green has taken its
    // place on the board.
    for (const bool isKept : {false, true}) {
        ASSERT_TRUE(show(u"/fine.png"_s));
        // A pixel is 1/8 unit wide at 100 %, so 12.5 at 10,000 %. The black one then reaches from
        // (262, 196.5) to (274.5, 209): (268, 202) lies within it and (250, 180) outside.
        board->changeScale(10'000);  // from its middle on, one of them covers 12 × 12 units
        const auto picture = drawToPicture(*board, {524, 393});
        EXPECT_LT(picture.pixelColor(268, 202).lightness(), 30) << isKept;
        EXPECT_EQ(picture.pixelColor(250, 180), QColor(Qt::white)) << isKept;
        ASSERT_TRUE(show(u"/green.jpg"_s));
    }
}

/// While it lives, pictures aren't unpacked: a phone's processor takes seconds for a large one.
class SlowProcessor {
public:
    SlowProcessor()
    {
        // The task waits on the picture thread until the destructor releases it, and holds up what
        // is queued behind it. It has its own share in the semaphore, which therefore outlives
        // this object for as long as the thread needs it.
        PictureThread::run<int>(_end, [end = _end] { return end->acquire(), 0; }, {});
    }
    ~SlowProcessor() { _end->release(); }
    // A copy would release the semaphore a second time, for a task that waits just once.
    SlowProcessor(const SlowProcessor&) = delete;
    SlowProcessor& operator=(const SlowProcessor&) = delete;

private:
    std::shared_ptr<std::binary_semaphore> _end = std::make_shared<std::binary_semaphore>(0);
};

/// Who sees the page before for long, and no sign of the new one, taps on and turns past it.
TEST_F(ImageLayerTest, tellsThatAPageIsAwaitedOnceThatTakesLong)
{
    // What the test expects of a page: isAskedFor once it has been turned to, isKept once its file
    // has had the chance to arrive.
    struct Page {
        QString path;
        QColor color;
        bool isAskedFor = false;
        bool isKept = false;
    };
    Page pages[] = {{u"/red.jpg"_s, Qt::red}, {u"/green.jpg"_s, Qt::green}, {u"/blue.jpg"_s, Qt::blue}};
    Page* wanted = nullptr;
    double wantedSince = 0;
    bool isAwaited = false;
    bool isTold = false;
    std::optional<SlowProcessor> slow;
    // Has the default seed, so each run takes the same steps and a failing step number can be
    // found again.
    std::mt19937 random;
    const auto oneOf = [&](auto& things) -> auto& { return things[random() % std::size(things)]; };
    const auto turnTo = [&](Page& page) {
        board->clearForNextPage();
        tools->changeBackGround(server.url(page.path));
        // Turning to the page that is already wanted changes nothing: above all, the time of
        // waiting doesn't start anew.
        if (std::exchange(wanted, &page) == &page)
            return;
        wantedSince = clock::now();
        isAwaited = page.isAskedFor = true;
        // A page that has to be fetched is announced at once. One that is kept is announced only
        // if unpacking it takes long.
        isTold = isTold || !page.isKept;
    };
    const auto failToUnpack = [&] {
        // Stands in for a file that turns out to be unusable once it is unpacked. The layer is
        // then no longer kept, and the next turn to this page has to fetch it again.
        layer(wanted->path)
            ->childAt(0)
            ->dispatchEvent(make<ErrorEvent>(ErrorEvent::ioError, u""_s, HttpFault::Unusable));
        wanted->isAskedFor = wanted->isKept = isAwaited = false;
        wanted = nullptr;
    };
    // 399 and 400 lie on either side of the time after which a wait is announced.
    constexpr double pauses[] = {1, 100, 399, 400};
    for (int step = 0; step < 600; ++step) {
        // Of 16 values, 0 and 1 free the processor, 2 to 4 block it, and 5 to 9 turn a page. If it
        // is blocked already, 2 to 4 turn a page as well. 10 fails the unpacking when there is any
        // to fail; everything else lets time pass.
        const auto event = random() % 16;
        if (event < 2)
            slow.reset();
        else if (event < 5 && !slow)
            slow.emplace();
        else if (event < 10)
            turnTo(oneOf(pages));
        else if (event < 11 && isAwaited && wanted->isKept)
            failToUnpack();
        else
            testing::letPass(oneOf(pauses));
        // Lets whatever is due by now happen before the expectation is brought up to date.
        testing::letPass(0);
        // With the processor free, everything asked for has arrived, and nothing is awaited any
        // more.
        if (!slow) {
            isAwaited = false;
            for (Page& page : pages)
                page.isKept = page.isAskedFor;
        }
        // Once told, it stays told until the page is there. A kept page wanted at 1000 is silent
        // at 1399 and announced at 1400.
        isTold = isAwaited && (isTold || clock::now() - wantedSince >= 400);
        // Only the last event counts: a success or an error after "willLoad" takes the
        // announcement back.
        ASSERT_EQ(!outcomes.isEmpty() && outcomes.last() == ImageLoadResultEvent::WILL_LOAD, isTold) << step;
        if (wanted && !isAwaited) {
            ASSERT_EQ(middle(), wanted->color) << step;
        }
    }
}

/// Its strokes would else get sharp a moment later.
TEST_F(ImageLayerTest, bringsALargePictureInTheSizeInWhichItIsSeen)
{
    QImage fine(4192, 3144, QImage::Format_RGB32);
    fine.fill(Qt::white);
    QPainter strokes(&fine);
    // Black and white take turns every 4 pixels, half a unit on the board, so that even a slight
    // difference in scaling changes what is painted.
    for (int x = 4; x < fine.width(); x += 8)
        strokes.fillRect(x, 0, 4, fine.height(), Qt::black);
    // The painter has to let go of the image before it is encoded.
    strokes.end();
    server.set("/fine.png", service::HttpResponse::picture(fine));
    const auto stage = make<Stage>(600, 500);
    stage->addChild(board);
    QImage screen(1200, 1000, QImage::Format_RGB32);
    const auto paint = [&] {
        QPainter painter(&screen);
        painter.scale(1.7, 1.7);
        stage->paint(painter, QRect(0, 0, 600, 500), Qt::white);
    };
    // Painted once before any page is asked for, so the first picture already comes to a board
    // that has been seen at 1.7.
    paint();
    for (const bool isKept : {false, true}) {
        ASSERT_TRUE(show(u"/fine.png"_s));
        paint();
        const QImage first = screen.copy();
        // Time for a sharper version to follow, if there were one; the second painting would then
        // differ from the first.
        testing::letPass(100);
        paint();
        EXPECT_EQ(first, screen) << isKept;
        ASSERT_TRUE(show(u"/green.jpg"_s));
    }
}

TEST_F(ImageLayerTest, dropsOnlyWhatNobodyNeeds)
{
    const auto blue = layer(u"/blue.jpg"_s);
    ASSERT_TRUE(waitFor([&] { return blue->isLoaded(); }));
    ASSERT_TRUE(show(u"/red.jpg"_s));
    server.set("/slow.jpg", {.body = red, .delayMs = 300});
    const auto slow = layer(u"/slow.jpg"_s);
    // Set to exactly what is in use, with the slow picture still on its way, so there is no room
    // to spare.
    ImageLayer::setMaxMemoryUsage(ImageLayer::memoryUsage());

    // Blue is the oldest, and no longer shown when red goes: it must not be dropped on its way to the board
    ASSERT_TRUE(show(u"/blue.jpg"_s));
    EXPECT_EQ(middle(), QColor(Qt::blue));
    EXPECT_EQ(ImageLayer::memoryUsage(), pictureOf(Qt::blue).size()) << "red made room";

    // Less than any picture needs. What is shown or still loading has to survive even that.
    ImageLayer::setMaxMemoryUsage(1);
    ASSERT_TRUE(show(u"/blue.jpg"_s));
    EXPECT_EQ(middle(), QColor(Qt::blue)) << "the same again was never taken off";
    ASSERT_TRUE(show(u"/slow.jpg"_s)) << "what is on its way still arrives";
    // The same object as before: it wasn't dropped and made anew while it was loading.
    EXPECT_EQ(layer(u"/slow.jpg"_s), slow);
    EXPECT_EQ(middle(), QColor(Qt::red));
}

TEST_F(ImageLayerTest, reportsFailuresAndTriesAgainWhenAsked)
{
    server.set("/gone.jpg", {.status = 404});
    tools->changeBackGround(server.url(u"/gone.jpg"_s));
    // "willLoad" and then the error.
    ASSERT_TRUE(waitFor([&] { return outcomes.size() == 2; }));
    EXPECT_EQ(outcomes.last(), u"didErrorLoad"_s);
    ASSERT_EQ(errors.size(), 1);
    EXPECT_TRUE(errors.first().startsWith(u"1 "_s + server.url(u"/gone.jpg"_s) + u" ("_s))
        << errors.first().toStdString();
    server.set("/gone.jpg", {.body = red});
    outcomes.clear();
    // Asks for the same address again. The two new events show that a failure isn't kept as a
    // result.
    tools->renewBackGround();
    ASSERT_TRUE(waitFor([&] { return outcomes.size() == 2; }));
    EXPECT_EQ(middle(), QColor(Qt::red));
}

TEST_F(ImageLayerTest, fetchesWhatCantBeUsedOnlyWhenAsked)
{
    // One file lacks its last 60 bytes, the other is a single byte over the size limit. They stand
    // for what arrives well and still can't be used.
    for (const QByteArray& body : {red.chopped(60), QByteArray(HttpLimits::picture.bytes + 1, ' ')}) {
        // Named after its size, so that each of the two has an address, and thus a layer, of its
        // own.
        const QString path = u"/%1.jpg"_s.arg(body.size());
        const QString url = server.url(path);
        server.set(path, {.body = body});
        const auto isFetched = [&](auto&& ask) {
            const auto before = server.requests().size();
            ask();
            // A whole minute, so that repeated attempts after a delay would be counted too.
            testing::letPass(60'000);
            return server.requests().size() - before;
        };
        EXPECT_EQ(isFetched([&] { tools->changeBackGround(url); }), 1);
        EXPECT_EQ(outcomes.last(), u"didErrorLoad"_s);
        EXPECT_EQ(isFetched([&] { tools->renewBackGround(); }), 0) << "the network was away, or streams fell behind";
        // This does ask again, and the file is still unusable, which leaves the layer ready for
        // the next check.
        EXPECT_EQ(isFetched([] { ImageLayer::renewUnusable(); }), 1);
        tools->changeBackGround({});
        EXPECT_EQ(isFetched([] { ImageLayer::renewUnusable(); }), 0) << "nobody sees it";
        server.set(path, {.body = red});
        // Turning to the page again is also a reason to fetch, and now the file is good.
        EXPECT_EQ(isFetched([&] { tools->changeBackGround(url); }), 1);
        EXPECT_EQ(middle(), QColor(Qt::red));
    }
}

TEST_F(ImageLayerTest, reportsASlowPictureOnceAndWaitsOn)
{
    server.set("/slow.jpg", {.body = red, .delayMs = 3300});
    ASSERT_TRUE(show(u"/slow.jpg"_s));
    // The picture takes 3.3 seconds; the report comes in the meantime, once, and loading goes on
    // to succeed.
    EXPECT_EQ(errors, QStringList(u"4 %1 ((no code))"_s.arg(server.url(u"/slow.jpg"_s))));
}

TEST_F(ImageLayerTest, hasThumbnailsOfTheirOwn)
{
    const auto thumbnails = make<RemoteWhitebordThumbnailToolManager>(board);
    thumbnails->changeBackGround(server.url(u"/red.jpg"_s));
    ASSERT_TRUE(waitFor([&] { return middle() == QColor(Qt::red); }));
    // The board shows the picture, yet nothing is counted among the layers of full size.
    EXPECT_EQ(ImageLayer::memoryUsage(), 0);

    const auto preview = ThumbnailImageLayer::getLayer(server.url(u"/red.jpg"_s));
    preview->setWidth(1200);
    preview->setHeight(900);
    // The first call comes before anything can have arrived and gives an empty picture; callers
    // have to ask again.
    EXPECT_TRUE(preview->getSnapshot()->pixels().isNull());
    ASSERT_TRUE(waitFor([&] { return !preview->getSnapshot()->pixels().isNull(); }));
    // At a width of 1200 the picture is 300 high, from 300 to 600. Its last column is red in row
    // 450, and row 10 is margin.
    EXPECT_EQ(preview->getSnapshot()->pixels().pixelColor(1199, 450), QColor(Qt::red));
    EXPECT_EQ(preview->getSnapshot()->pixels().pixelColor(600, 10), QColor(Qt::white));

    // The result is let go at once, while the next line asks for the same address and holds on to
    // it. One error comes, from the layer that is held.
    ThumbnailImageLayer::getLayer(server.url(u"/none.jpg"_s));
    const auto missing = ThumbnailImageLayer::getLayer(server.url(u"/none.jpg"_s));
    ASSERT_TRUE(waitFor([&] { return !errors.isEmpty(); }));
    EXPECT_TRUE(errors.first().startsWith(u"2 "_s)) << "one that nobody holds is silent";
    EXPECT_EQ(errors.size(), 1);
}

/// Plays what the test has made.
class ScriptedSlides final : public SlidePlayers {
public:
    explicit ScriptedSlides(std::shared_ptr<SlidePlayer> slide) : _slide(std::move(slide)) {}
    // Gives the same slide for every address, so the test can steer it from outside.
    std::shared_ptr<SlidePlayer> open(const QString& /*url*/, bool /*isAs3*/) override { return _slide; }

private:
    std::shared_ptr<SlidePlayer> _slide;
};

TEST_F(ImageLayerTest, failsForSlidesWithoutAPlayer)
{
    tools->changeBackGround(server.url(u"/a.swf"_s));
    // Announced within the call; the error follows later, even though no player has to be waited
    // for.
    EXPECT_EQ(outcomes, QStringList(u"willLoad"_s));
    ASSERT_TRUE(waitFor([&] { return outcomes.size() == 2; }));
    EXPECT_EQ(outcomes.last(), u"didErrorLoad"_s);
}

TEST_F(ImageLayerTest, handsSlidesOverOnceTheyAreShown)
{
    const auto slide = make<testing::ScriptedSlide>(true);
    slide->graphics().beginFill(0x0000FF);
    // Scaled evenly, 1048 × 200 would be 524 × 100 on the board and leave its lower part white.
    // Blue at (520, 390) shows that a slide is stretched, unlike a picture.
    slide->graphics().drawRect(0, 0, 1048, 200);
    SlidePlayers::setCurrent(make<ScriptedSlides>(slide));
    const auto manager = PresentationSlideManager::getInstance();

    const auto ahead = layer(u"/a.swf"_s);
    // The test itself says that the slide is complete, so the layer has to exist by then to hear
    // it.
    slide->dispatchEvent(HttpLoader::complete);
    EXPECT_TRUE(ahead->isLoaded());
    // A slide loaded ahead isn't under the manager's control yet; it is from when its page is
    // shown until the next page comes.
    EXPECT_FALSE(manager->isExistSlide());
    ASSERT_TRUE(show(u"/a.swf"_s));
    EXPECT_EQ(drawToPicture(*board, {524, 393}).pixelColor(520, 390), QColor(Qt::blue)) << "it fills the page";
    EXPECT_TRUE(manager->isExistSlide());
    ASSERT_TRUE(show(u"/red.jpg"_s));
    EXPECT_FALSE(manager->isExistSlide());

    // A slide that completes without any bytes counts as a failure. The layer is held in a
    // variable so that it is still there to report it.
    slide->bytes = 0;
    const auto empty = layer(u"/empty.swf"_s);
    slide->dispatchEvent(HttpLoader::complete);
    EXPECT_TRUE(errors.first().startsWith(u"3 "_s));
}

}  // namespace
}  // namespace aulivo

/*
 * Checks that a replayed whiteboard depends only on scene and time, not on the way the clock got
 * there. The tests write a recording, load it, create the board model and then move the shared
 * clock; the board follows, and its viewport is drawn to a picture whose pixels are compared. A
 * recording has to be loaded before the board is made. Other tests cover page pictures that come
 * late or fail, and the work that many pages cause.
 */
#include <random>

#include "ondemand/LoadedRecording.h"
#include "ondemand/OndemandCore.h"
#include "ondemand/loading/OndemandData.h"
#include "ondemand/whiteboard/OndemandWhiteboardComponentModel.h"
#include "runtime/display/Stage.h"
#include "service/http/HttpServer.h"
#include "support/Usage.h"
#include "support/waitFor.h"
#include "whiteboard/drawing/WhiteboardViewport.h"
#include "whiteboard/pages/ImageLayer.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::waitFor;

using Random = std::mt19937;

// Both ends are included, and most must not be negative. upTo(random, 1) gives 0 or 1.
int upTo(Random& random, int most)
{
    return std::uniform_int_distribution(0, most)(random);
}

/// Something that people do on a board, wherever.
void drawSomething(service::RecordedScene& scene, Random& random, double at, int page)
{
    const int x = upTo(random, 500);
    const int y = upTo(random, 380);
    const int colour = upTo(random, 0xFFFFFF);
    // Twelve equally likely values: 0 to 7 are single actions, and the remaining four all draw a
    // stroke, which makes strokes a third of what happens. Values inside braces are evaluated from
    // left to right, so a seed gives the same recording again.
    switch (upTo(random, 11)) {
    case 0: return scene.does(at, page, 401);
    case 1: return scene.does(at, page, 402);
    case 2: return scene.does(at, page, 501, {1, 100 + upTo(random, 100), 0, 0});
    case 3: return scene.does(at, page, 502, {1, -x / 10, -y / 10});
    case 4: return scene.does(at, page, 508, {"Text", 3, x, y, colour, 100, 30});
    case 5: return scene.does(at, page, 509, {upTo(random, 7), x, y, colour, 60, 40});
    case 6: return scene.does(at, page, 506, {1 + upTo(random, 2), upTo(random, 1) == 1});
    case 7: return scene.does(at, page, 507, {1 + upTo(random, 2), x, y});
    default:
        scene.does(at, page, 503, {1 + upTo(random, 2), x, y, colour, 3, 100});
        // The points lie at 0, 0.01, 0.02 and 0.03 seconds and the end at 0.05, so a stroke is
        // over before the next action 0.2 seconds later.
        for (int i = 0; i < 4; ++i)
            scene.does(at + 0.01 * i, page, 504, {1, upTo(random, 500), upTo(random, 380)});
        scene.does(at + 0.05, page, 505, {1, x, y});
    }
}

service::RecordedSeminar randomSeminar(Random& random)
{
    service::RecordedSeminar seminar;
    constexpr int pages = 4;
    for (int page = 0; page < pages; ++page)
        seminar.page({}, false, Value::list({Value::list({509, page, 10, 10, 0xFF0000, 50, 50})}));
    for (int i = 0; i < 3; ++i) {
        auto& scene = seminar.scene(30);
        // No turn announces this page, so a scene can begin with actions on a page that isn't
        // shown yet.
        int page = upTo(random, pages - 1);
        for (double at = upTo(random, 1); at < 30; at += 0.2) {
            // In one of eleven steps the page turns. It is assigned within the call, so that the
            // drawing that follows lands on the new page.
            if (upTo(random, 10) == 0)
                scene.turnsTo(at, page = upTo(random, pages - 1));
            drawSomething(scene, random, at, page);
        }
    }
    return seminar;
}

class BoardReplayTest : public LoadedRecording {
protected:
    // Size and ground are fixed, so two pictures differ only by what is on the board.
    static QImage pictureOf(const OndemandWhiteboardComponentModel& board)
    {
        return drawToPicture(*board.viewPort(), {524, 393}, {.ground = Qt::white});
    }
};

TEST_F(BoardReplayTest, looksAfterAnyJumpAsAfterPlayingUpToThere)
{
    Random random(7);  // failures must come back
    load(randomSeminar(random));
    const auto board = make<OndemandWhiteboardComponentModel>(true);
    for (int round = 0; round < 15; ++round) {
        const int scene = upTo(random, 2);
        clock()->changeScene(scene);
        // The model picture comes from playing without a jump. The pause keeps the clock at moment
        // while the picture is taken. At most 28'500 ms are played, which leaves room before and
        // after moment for the jumps below.
        letPass(500 + upTo(random, 28'000));
        clock()->pause();
        const int moment = clock()->currentTime();
        const QImage played = pictureOf(*board);

        // (scene + 1) % 3 is always another of the three scenes, so the way back really changes
        // the scene.
        clock()->changeScene((scene + 1) % 3, upTo(random, 29'000));
        clock()->changeScene(scene, moment);
        EXPECT_EQ(pictureOf(*board), played) << "from another scene to " << scene << ':' << moment;
        // Lands between moment + 1 and 30'000, the end of the scene; from 12'000 that is 12'001 to
        // 30'000. The last jump below goes to 0 up to moment - 1 instead.
        clock()->seek(moment + 1 + upTo(random, 29'999 - moment));
        clock()->seek(moment);
        EXPECT_EQ(pictureOf(*board), played) << "back to " << scene << ':' << moment;
        clock()->seek(upTo(random, moment - 1));
        clock()->seek(moment);
        EXPECT_EQ(pictureOf(*board), played) << "forth to " << scene << ':' << moment;
    }
}

// A turn at 1 second shows at 1000 ms, but an action at 2 seconds shows only from 2001 ms on.
// Hence the page is still red at 2000 and white one millisecond later.
TEST_F(BoardReplayTest, showsPagesOnTimeAndWhatIsDoneAMomentLater)
{
    service::RecordedSeminar seminar;
    seminar.page({}, false, Value::list({Value::list({509, 1, 0, 0, 0xFF0000, 524, 393})}));
    seminar.page({});
    auto& scene = seminar.scene(10);
    scene.turnsTo(1, 0);
    scene.does(2, 0, 401);
    scene.turnsTo(3, 7);  // there is no such page
    scene.does(4, 0, 509, {1, 0, 0, 0xFF, 524, 393});
    seminar.scene(10).does(0, 0, 509, {1, 0, 0, 0xFF, 524, 393});  // its page never comes
    load(seminar);
    const auto board = make<OndemandWhiteboardComponentModel>(true);
    // A pixel near the middle, which the shapes of 524 by 393 cover completely.
    const auto colour = [&] { return pictureOf(*board).pixelColor(250, 190); };
    clock()->changeScene(0);
    clock()->seek(999);
    EXPECT_EQ(colour(), QColor(Qt::white));
    clock()->seek(1000);
    EXPECT_EQ(colour(), QColor(Qt::red));
    clock()->seek(2000);
    EXPECT_EQ(colour(), QColor(Qt::red));
    clock()->seek(2001);
    EXPECT_EQ(colour(), QColor(Qt::white));
    // Jumps over everything at once, including the turn to the missing page 7. That turn changes
    // nothing, so page 0 stays and shows the blue shape drawn at 4 seconds.
    clock()->seek(500);
    clock()->seek(5000);
    EXPECT_EQ(colour(), QColor(Qt::blue));
    clock()->seek(1500);
    // Page 0 was showing red, but a new scene starts without a page. Its only action is for a page
    // that no turn brings up, so the board stays white.
    clock()->changeScene(1, 5000);
    EXPECT_EQ(colour(), QColor(Qt::white));
    board->destroy();
    EXPECT_EQ(clock()->currentScene(), 0);
    EXPECT_TRUE(OndemandData::getInstance()->recTimes.empty());
}

TEST_F(BoardReplayTest, opensPointersOnManyPagesAsFastAsOnOne)
{
    const auto workFor = [](int pages) {
        service::RecordedSeminar seminar;
        for (int page = 0; page < pages; ++page)
            seminar.page({});
        auto& scene = seminar.scene(1000);
        // 20'000 actions, 0.05 seconds apart, fill the 1000 seconds however many pages share them.
        // Only the number of pages differs between the two runs.
        for (int i = 0; i < 20'000; ++i)
            scene.does(0.05 * i, i % pages, 507, {1, 100, 100});
        load(seminar);
        // Taken after loading, so that only the making of the board is measured.
        const testing::Usage before;
        const auto board = make<OndemandWhiteboardComponentModel>(true);
        const double work = before.workSince();
        board->destroy();
        return work;
    };
    const double onOne = workFor(1);
    // The factor of 4 leaves room for chance, while work that grew with the number of pages would
    // go far beyond it.
    EXPECT_LT(workFor(300), 4 * onOne);
}

TEST_F(BoardReplayTest, showsAPageAlsoWhenItsPictureFails)
{
    service::RecordedSeminar seminar;
    seminar.page({});
    seminar.page(u"nothing.jpg"_s, false, Value::list({Value::list({509, 1, 0, 0, 0xFF0000, 524, 393})}));
    auto& scene = seminar.scene(10);
    scene.turnsTo(0, 0);
    scene.turnsTo(1, 1);
    load(seminar);
    const auto board = make<OndemandWhiteboardComponentModel>(true);
    const auto colour = [&] { return pictureOf(*board).pixelColor(250, 190); };
    clock()->changeScene(0);
    clock()->seek(2000);
    EXPECT_EQ(colour(), QColor(Qt::white)) << "the page before stays meanwhile";
    EXPECT_TRUE(waitFor([&] { return colour() == Qt::red; }));
}

TEST_F(BoardReplayTest, isEmptyBeforeTheFirstPageWhateverBecomesOfItsPicture)
{
    service::HttpServer store;
    QImage blue(4, 3, QImage::Format_RGB32);
    blue.fill(Qt::blue);
    auto picture = service::HttpResponse::picture(blue);
    // Slow enough for the clock to leave the page before its picture arrives.
    picture.delayMs = 100;
    store.set("/", picture);
    service::RecordedSeminar seminar;
    seminar.page(u"blue.png"_s);
    seminar.page({}, false, Value::list({Value::list({509, 1, 0, 0, 0xFF0000, 524, 393})}));
    auto& scene = seminar.scene(10);
    scene.turnsTo(1, 1);
    scene.turnsTo(2, 0);
    load(seminar, Value::record({{"storeServer", store.url("/")}}));
    const auto board = make<OndemandWhiteboardComponentModel>(true);
    const auto colour = [&] { return pictureOf(*board).pixelColor(250, 190); };
    clock()->changeScene(0, 1500);
    clock()->pause();
    clock()->seek(3000);
    EXPECT_EQ(colour(), QColor(Qt::red)) << "the page before stays meanwhile";
    // The request has to be out before the jump back, or no late picture could disturb the empty
    // board.
    ASSERT_TRUE(waitFor([&] { return !store.requests().empty(); }));
    clock()->seek(500);
    EXPECT_EQ(colour(), QColor(Qt::white));

    // The network was away, and the recording connects anew
    OndemandCore::getInstance()->dispatchEvent(
        make<OndemandCoreEvent>(OndemandCoreEvent::DID_CONNECT_TO_STREAMING_SERVER));
    // Longer than the 100 ms of delay, so the picture has had time to come. Even if the clock runs
    // on from 500 it reaches only about 650, well before the first turn at 1000.
    letPass(150);
    EXPECT_EQ(colour(), QColor(Qt::white));
    clock()->seek(3000);
    EXPECT_TRUE(waitFor([&] { return colour() == Qt::blue; }));
}

TEST_F(BoardReplayTest, keepsThePictureOfAPageOnTheWayBack)
{
    service::HttpServer store;
    QImage blue(4, 3, QImage::Format_RGB32);
    blue.fill(Qt::blue);
    store.set("/", service::HttpResponse::picture(blue));
    service::RecordedSeminar seminar;
    seminar.page(u"blue.png"_s);
    seminar.scene(10).turnsTo(0, 0);
    load(seminar, Value::record({{"storeServer", store.url("/")}}));
    // A limit this small leaves no room for a cache, and the picture of the page must survive
    // nevertheless.
    ImageLayer::setMaxMemoryUsage(1);
    const auto board = make<OndemandWhiteboardComponentModel>(true);
    clock()->changeScene(0);
    clock()->seek(5000);
    const auto isThere = [&] { return pictureOf(*board).pixelColor(250, 190) == Qt::blue; };
    ASSERT_TRUE(waitFor(isThere));
    clock()->seek(2000);
    // Checked without waiting: a picture that had to be loaded again would be missing here. The
    // short pause below gives a second request time to show up in the count.
    EXPECT_TRUE(isThere());
    letPass(20);
    EXPECT_EQ(store.requests().size(), 1);
}

}  // namespace
}  // namespace aulivo

/*
 * Shows a client's whiteboard what a played server tells and judges the result by the colours of
 * single pixels. enter() joins and opens a board, whose picture events are gathered in loading;
 * openAllPages() adds the thumbnails that speakers have. play() returns once the client has heard
 * all orders, settles() also waits for the page's picture, and at() then reads a pixel. Board,
 * thumbnails and tests share one WhiteboardStatusManager, so an old board has to be destroyed
 * before a new one is made.
 */
#include <random>

#include "foundation/LiveRoomDataManager.h"
#include "foundation/PlayedSeminarTest.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "foundation/users/MyUserData.h"
#include "net/LiveServerConnectionManager.h"
#include "runtime/display/Bitmap.h"
#include "runtime/display/Stage.h"
#include "runtime/object/Error.h"
#include "support/waitFor.h"
#include "whiteboard/LiveWhiteboardComponentModel.h"
#include "whiteboard/ScriptedSlide.h"
#include "whiteboard/drawing/PresentationSlideManager.h"
#include "whiteboard/drawing/WhiteboardStatusManager.h"
#include "whiteboard/drawing/WhiteboardViewport.h"
#include "whiteboard/input/PresentationWhiteboardComponentModel.h"
#include "whiteboard/input/PresentationWhiteboardViewPort.h"
#include "whiteboard/pages/ImageLayer.h"
#include "whiteboard/pages/ImageLoadResultEvent.h"
#include "whiteboard/pages/LiveWhiteboardThumbnailComponentModel.h"

namespace aulivo {
namespace {

using service::HttpResponse;
using testing::Heard;
using testing::letPass;
using testing::waitFor;

/// But for what blending rounds.
bool lookTheSame(const QImage& one, const QImage& other)
{
    // The allowed difference for each channel: 100 and 102 are the same, 100 and 103 are not.
    constexpr int rounding = 2;
    for (int y = 0; y < one.height(); ++y) {
        for (int x = 0; x < one.width(); ++x) {
            const QColor a = one.pixelColor(x, y);
            const QColor b = other.pixelColor(x, y);
            if (std::max({std::abs(a.red() - b.red()), std::abs(a.green() - b.green()),
                          std::abs(a.blue() - b.blue())}) > rounding)
                return false;
        }
    }
    // Decides alone when the first picture is empty, since the loops then have nothing to compare.
    return one.size() == other.size();
}

/// A client in the audience that looks at the board.
class LiveBoardTest : public testing::PlayedSeminarTest {
protected:
    void enter(bool forceJpgMode = true)
    {
        // A fatal check ends only the function it stands in, so a test goes on after a failed
        // enter() and fails again further down.
        ASSERT_TRUE(joins());
        open(forceJpgMode);
    }
    /// A new board, which knows as little as one who has just joined.
    void open(bool forceJpgMode = true)
    {
        // The old board goes first, so that the two never listen to the shared status at the same
        // time.
        if (board)
            board->destroy();
        board = make<LiveWhiteboardComponentModel>(forceJpgMode);
        status = WhiteboardStatusManager::getInstance();
        // Emptied before the new board is listened to, so that the wait below can only be met by
        // an event of this board.
        loading.clear();
        loading.listenTo(*board, {ImageLoadResultEvent::WILL_LOAD, ImageLoadResultEvent::DID_SUCCESS_LOAD,
                                  ImageLoadResultEvent::DID_ERROR_LOAD});
        // Any event will do, even the mere start of loading. Tests that need the picture itself
        // call settles() next.
        ASSERT_TRUE(waitFor([this] { return !loading.isEmpty(); }));
    }
    /// Like a speaker, who knows what is on each page.
    void openAllPages()
    {
        if (pages)
            pages->destroy();
        // The thumbnails are a model of their own beside the board; allDrawings() can only be used
        // after this.
        pages = make<LiveWhiteboardThumbnailComponentModel>(false);
        ASSERT_TRUE(waitFor([this] { return !status->thumbnailDatas.empty(); }));
    }
    /// Where the presenter has allowed it, speakers may turn the pages just here.
    void speak()
    {
        seminar.play("the links is on \n Me speaks");
        // Two separate orders lead here, so both of their effects are awaited.
        ASSERT_TRUE(waitFor([] {
            return MyUserData::getInstance()->isSpeaker() && LiveRoomDataManager::getInstance()->linkPermission();
        }));
    }
    void play(const QString& script)
    {
        seminar.play(script);
        // Without this wait a pixel might be read before the client has heard of the change.
        ASSERT_TRUE(hearsAll());
    }
    // Unlike play() it doesn't wait for the client, so that orders can pile up while it is still
    // busy.
    bool canPlay(const QString& script)
    {
        try {
            seminar.play(script);
            return true;
        } catch (const Error&) {
            return false;  // there is no such page
        }
    }
    /// After the whiteboard has hung up: while nobody listens, and just before the news can be heard again.
    void drawDuringReconnect()
    {
        auto& whiteboard = server("whiteboard");
        const auto& news = whiteboard.stream(service::Center::communicationStream);
        // Until the client has dropped out of the stream, the line below would reach it in the
        // ordinary way.
        ASSERT_TRUE(waitFor([&] { return news.players().empty(); }));
        seminar.play(line);
        const auto asked = whiteboard.calls("getAllPageData").size();
        // Draws a second line at the moment the client asks to hear the stream again. A client
        // that took the page's contents too early would miss it.
        whiteboard.onCommand = [this](service::RtmpPeer&, const QString& command) {
            if (command == u"play")
                seminar.play("the board shows the line [[100, 350], [200, 350]]");
        };
        // Both calls have to be seen, as in reconnectSpeaker(): a single one could still come from
        // before the second line.
        ASSERT_TRUE(waitFor([&] { return whiteboard.calls("getAllPageData").size() == asked + 2; }));
        // Left in place, it would draw another line at every later play command.
        whiteboard.onCommand = {};
    }
    void reconnect(const QString& meanwhile = {})
    {
        // What happens meanwhile belongs to the same script, right behind the hang-up, so the
        // client is away when it takes place.
        seminar.play(u"the whiteboard hangs up \n "_s + meanwhile);
        const auto asked = server("whiteboard").calls("getCurrentPageData").size();
        // Shows that the client is back and asks for the current page. The answer may still be on
        // its way.
        ASSERT_TRUE(waitFor([&] { return server("whiteboard").calls("getCurrentPageData").size() > asked; }));
    }
    /// Until all that the server tells is heard again.
    void reconnectSpeaker(const QString& meanwhile = {})
    {
        // Counted before the reconnect, since the calls may already come while that is awaited.
        const auto asked = server("whiteboard").calls("getAllPageData").size();
        reconnect(meanwhile);
        ASSERT_TRUE(waitFor([&] { return server("whiteboard").calls("getAllPageData").size() == asked + 2; }));
        ASSERT_TRUE(settles());
    }
    /// Whatever the board was told has come, and so has the picture of its page.
    [[nodiscard]] bool settles()
    {
        // The order matters: a page change that is still to be heard would start a new load after
        // the wait for the old one. A load that failed counts as settled too.
        const bool hasCome =
            hearsAll() && waitFor([this] { return loading.last() != ImageLoadResultEvent::WILL_LOAD; });
        letPass(0);  // until it is unpacked
        return hasCome;
    }
    [[nodiscard]] QImage picture() const
    {
        // Pointers are wiped before drawing, since somebody who joins later can't know of them.
        // Tests about pointers have to draw for themselves.
        board->viewPort()->clearAllPointers();
        return drawToPicture(*board->viewPort(), {524, 393});
    }
    [[nodiscard]] std::vector<QImage> allDrawings() const
    {
        std::vector<QImage> drawings;
        for (const auto& page : pages->getAllThumbnailList())
            drawings.push_back(page.thumbnailView->pixels());
        return drawings;
    }
    // Paints the whole board anew for each pixel that is asked for, and loses its pointers by
    // that, as picture() does.
    [[nodiscard]] QColor at(int x, int y) const { return picture().pixelColor(x, y); }

    // Empty until open() has run; pages likewise until openAllPages().
    std::shared_ptr<LiveWhiteboardComponentModel> board;
    std::shared_ptr<LiveWhiteboardThumbnailComponentModel> pages;
    std::shared_ptr<WhiteboardStatusManager> status;
    // Gathers the board's load events in the order they came, so last() tells the state of the
    // latest load.
    Heard loading;
    const QColor red = QColor(Qt::red);
    const QColor white = QColor(Qt::white);
    // Runs through (150, 300), where the tests look for red.
    const QString line = u"the board shows the line [[100, 300], [200, 300]]"_s;  // red

private:
    bool hearsAll()
    {
        // Listens before the message is sent. News comes in the order it was broadcast, so once
        // this harmless one has arrived, everything before it has too.
        Heard last(*LiveRemoteEventDispatcher::getInstance(), {RemoteEvent::KEEP_ALIVE_WHITEBOARD_SERVER});
        seminar.play(uR"(the whiteboard broadcasts {"method": "keepAliveWhiteboardServer"})"_s);
        return waitFor([&] { return !last.isEmpty(); });
    }
};

// Throws random deeds at a board, then opens a second one that has followed nothing and learns the
// state from the server alone. Both have to look the same, on the board and in each thumbnail.
TEST_F(LiveBoardTest, looksTheSameToThoseWhoFollowAndThoseWhoComeLater)
{
    const char* deeds[] = {
        "the board shows page 1",
        "the board shows page 2",
        "the board shows page 3",
        "the board gets a page",
        "the board gets the picture board/4.jpg",
        "the board gets the picture board/5.swf",
        "the board gets the picture board/nothing.jpg",
        "the board loses page 2",
        "the board loses all pages",
        "the board shows the line [[20, 20], [200, 150], [300, 20]]",
        "the board shows the line [[400, 20], [200, 350]]",
        "the board shows the text \"We are here\"",
        "the board shows the shape 0 at [300, 200, 80, 60]",
        "the board shows the shape 7 at [200, 100, 200, 160]",
        "the last mark is undone",
        "the board is cleared",
        "the board is zoomed to 200 per cent at [-262, -100]",
        "the board is zoomed to 100 per cent at [0, 0]",
        "the board is moved to [-100, -100]",
        "the pointer is at [100, 100]",
        "the whiteboard hangs up",
    };
    // A fixed seed: the sequence of numbers is laid down by the standard, so a failure comes back
    // on the next run.
    std::mt19937 dice(1);
    enter();
    openAllPages();
    // The server's board isn't reset between rounds, so each one goes on from what the last has
    // left.
    for (int round = 0; round < 10; ++round) {
        QStringList done;
        for (int i = 0; i < 12; ++i) {
            done.append(QString::fromUtf8(deeds[dice() % std::size(deeds)]));
            // Deeds the server can't do, such as showing a page that is lost, are struck from the
            // list. What a failure prints is then what really happened.
            if (!canPlay(done.last()))
                done.removeLast();
            else if (done.last().contains(u"hangs up"_s))
                drawDuringReconnect();
            // Settles only about half of the time, so that some deeds arrive while the picture of
            // an earlier one is still loading.
            if (dice() % 2 == 0) {
                ASSERT_TRUE(settles());
            }
        }
        ASSERT_TRUE(settles());
        // Taken before open(), which destroys the board that has followed.
        const QImage followed = picture();
        const auto followedPages = allDrawings();
        open();
        openAllPages();
        ASSERT_TRUE(settles());
        EXPECT_TRUE(lookTheSame(picture(), followed)) << done.join(u'\n').toStdString();
        // Also fails when the two have a different number of pages.
        EXPECT_TRUE(std::ranges::equal(allDrawings(), followedPages, lookTheSame)) << done.join(u'\n').toStdString();
    }
}

// Page 1 with its line stays in sight while page 2 loads, and nothing drawn on page 2 shows until
// its load has ended, be it with an error.
TEST_F(LiveBoardTest, keepsThePageBeforeUntilTheNextOneIsThere)
{
    enter();
    play(line);
    // The delay leaves time to look at the board before the error comes.
    seminar.server().web().set("/board/2.jpg", {.status = 404, .delayMs = 200});
    play(u"the board shows page 2 \n the board shows the shape 1 at [300, 300, 20, 20]"_s);
    // (150, 300) lies on the line of page 1, and (310, 310) inside the square of page 2, which
    // reaches from 300 to 320.
    EXPECT_EQ(at(150, 300), red);
    EXPECT_EQ(at(310, 310), white);
    ASSERT_TRUE(waitFor([this] { return loading.last() == ImageLoadResultEvent::DID_ERROR_LOAD; }));
    // The switch is complete: the old line is gone and the square has come, although there is no
    // picture.
    EXPECT_EQ(at(150, 300), white);
    EXPECT_NE(at(310, 310), white) << "without a picture the page is still drawn on";

    // One of which the server tells nothing is empty
    play(uR"(the whiteboard broadcasts {"method": "receiveChangePage", "result": {"scale": [[100, 0], [0, 0]]}})"_s);
    EXPECT_EQ(at(310, 310), white);
    play(line);
    EXPECT_EQ(at(150, 300), red);
}

TEST_F(LiveBoardTest, keepsTheShownPictureHoweverFullTheMemoryIs)
{
    enter();
    openAllPages();
    ASSERT_TRUE(settles());
    // So little that the shown picture alone exceeds it. It must be kept all the same, or the
    // board would turn white or fetch it again.
    ImageLayer::setMaxMemoryUsage(1);
    loading.clear();
    play(u"the board loses page 2"_s);
    EXPECT_NE(at(10, 10), white);
    // Emptied again, so that only what the reconnect causes is looked at.
    loading.clear();
    reconnect();
    // Some event has to come, otherwise the check for WILL_LOAD would pass just because nothing
    // has happened yet.
    ASSERT_TRUE(waitFor([&] { return !loading.isEmpty(); }));
    EXPECT_NE(at(10, 10), white);
    EXPECT_FALSE(loading.contains(ImageLoadResultEvent::WILL_LOAD)) << "it was fetched again";
}

TEST_F(LiveBoardTest, waitsOnlySoLongForASilentWebServer)
{
    enter();
    ASSERT_TRUE(settles());
    auto& web = seminar.server().web();
    // The server takes the request and never answers, so only the client's own time limit can end
    // the load.
    web.set("/board/2.jpg", {.never = true});
    play(u"the board shows page 2"_s);
    play(line);
    EXPECT_EQ(loading.last(), ImageLoadResultEvent::WILL_LOAD);
    // The line belongs to page 2 and has to wait for its picture like everything else there.
    EXPECT_EQ(at(150, 300), white);
    ASSERT_TRUE(waitFor([this] { return loading.last() == ImageLoadResultEvent::DID_ERROR_LOAD; }, 21'000));
    EXPECT_EQ(at(150, 300), red) << "what was drawn meanwhile";

    web.set("/board/2.jpg", HttpResponse::picture(QImage(QSize(4, 3), QImage::Format_RGB32)));
    // Turning away and back asks for the picture again. The failure before must not be remembered
    // as final.
    play(u"the board shows page 1 \n the board shows page 2"_s);
    ASSERT_TRUE(settles());
    EXPECT_EQ(loading.last(), ImageLoadResultEvent::DID_SUCCESS_LOAD);
}

TEST_F(LiveBoardTest, asksAgainForAPictureThatFailed)
{
    enter();
    ASSERT_TRUE(settles());
    auto& web = seminar.server().web();
    // A picture of 4 x 3 has the proportions of the 524 x 393 board, so it can cover the corner at
    // (10, 10).
    const auto sound = HttpResponse::picture(QImage(QSize(4, 3), QImage::Format_RGB32));
    web.set("/board/2.jpg", {.status = 503});
    play(u"the board shows page 2"_s);
    ASSERT_TRUE(settles());
    ASSERT_EQ(loading.last(), ImageLoadResultEvent::DID_ERROR_LOAD);
    play(line);
    // Nobody asks for anything here: the client has to try again by itself, and more than once.
    // Clearing the events each time makes sure that a new failure is seen.
    for (int failures = 0; failures < 3; ++failures) {
        loading.clear();
        ASSERT_TRUE(waitFor([this] { return loading.contains(ImageLoadResultEvent::DID_ERROR_LOAD); }))
            << "not as often as it takes";
        EXPECT_EQ(at(150, 300), red) << "what is drawn stays in sight";
    }
    // The next attempt finds the picture, and it must come in below the line without wiping it
    // away.
    web.set("/board/2.jpg", sound);
    ASSERT_TRUE(waitFor([this] { return loading.last() == ImageLoadResultEvent::DID_SUCCESS_LOAD; }));
    EXPECT_NE(at(10, 10), white);
    EXPECT_EQ(at(150, 300), red);

    web.set("/board/3.jpg", {.never = true});
    play(u"the board shows page 3"_s);
    // Changes only what the next request gets; the one already under way still hangs. Only a fresh
    // request, set off by the refresh, can bring the picture.
    web.set("/board/3.jpg", sound);
    LiveCore::getInstance()->startRefreshStreams();
    EXPECT_TRUE(waitFor([this] { return loading.last() == ImageLoadResultEvent::DID_SUCCESS_LOAD; }))
        << "one that hangs is no use to wait for";
}

/// Where pictures come slowly, streams fall behind, and are begun anew again and again.
TEST_F(LiveBoardTest, letsASlowPictureComeWhileStreamsAreRefreshed)
{
    enter();
    ASSERT_TRUE(settles());
    auto slow = HttpResponse::picture(QImage(QSize(4, 3), QImage::Format_RGB32));
    // 6000 blanks at 500 bytes a second take 12 seconds at least, while streams are refreshed
    // every 6. If each refresh began the picture anew, about 3000 bytes would come each time and
    // it would never be complete.
    slow.body.append(QByteArray(6000, ' '));
    slow.bytesPerSecond = 500;
    seminar.server().web().set("/board/2.jpg", slow);
    play(u"the board shows page 2"_s);
    for (int second = 1; second <= 20; ++second) {
        letPass(1000);
        // Refreshes in seconds 6, 12 and 18.
        if (second % 6 == 0)
            LiveCore::getInstance()->startRefreshStreams();
    }
    EXPECT_EQ(loading.last(), ImageLoadResultEvent::DID_SUCCESS_LOAD);
}

/// Whatever happens to it on its way.
TEST_F(LiveBoardTest, showsThePictureOfAPageThatIsTurnedJustHere)
{
    QImage pixels(QSize(4, 3), QImage::Format_RGB32);
    pixels.fill(Qt::blue);
    const auto blue = HttpResponse::picture(pixels);
    auto late = blue;
    late.delayMs = 500;
    auto& web = seminar.server().web();
    // Each page has its own fate: 2 and 4 hang, 3 comes late, 5 fails. They are set before the
    // client enters, so no earlier request can get anything else.
    web.set("/board/2.jpg", {.never = true});
    web.set("/board/3.jpg", late);
    web.set("/board/4.jpg", {.never = true});
    web.set("/board/5.jpg", {.status = 503});
    enter();
    speak();
    openAllPages();
    play(u"the board gets the picture board/4.jpg \n the board gets the picture board/5.jpg"_s);
    play(u"the board shows page 1"_s);
    ASSERT_TRUE(settles());

    const auto operations = make<PresentationWhiteboardComponentModel>();
    const auto turnTo = [&](int page) {
        // Pages are counted from 0 here but from 1 in the scripts and file names: turnTo(3) asks
        // for index 2 and waits for 3.jpg.
        operations->requestChangePage(page - 1);
        const QString picture = u"/board/%1.jpg"_s.arg(page);
        // The server must have the request in hand before a test goes on, so that what follows
        // meets a load under way.
        ASSERT_TRUE(waitFor([&] {
            return std::ranges::any_of(web.requests(), [&](const auto& request) { return request.path == picture; });
        }));
        // Not there yet, so the blue seen later must come from what the test does next.
        EXPECT_NE(at(10, 10), QColor(Qt::blue));
    };
    const auto reload = [] { LiveCore::getInstance()->startRefreshStreams(); };
    const auto pictureComes = [this] { return waitFor([this] { return at(10, 10) == QColor(Qt::blue); }); };

    play(u"the board shows page 2"_s);
    // The presenter's page is left hanging on purpose. It must not hold up the page that the
    // speaker turns to next.
    EXPECT_EQ(loading.last(), ImageLoadResultEvent::WILL_LOAD);
    // Out of sync, so that the page turned to just here isn't the presenter's.
    status->setSyncMode(WhiteboardStatusManager::WB_MODE_UNSYNC);
    turnTo(3);
    reload();
    EXPECT_TRUE(pictureComes()) << "later than the reload, and whatever becomes of the presenter's page";

    letPass(6000);  // no reload follows another at once
    turnTo(4);
    // The request that hangs isn't helped by this; the reload has to send another.
    web.set("/board/4.jpg", blue);
    reload();
    EXPECT_TRUE(pictureComes()) << "when it hung before";

    turnTo(5);
    // No reload this time: a load that has failed is repeated without one.
    web.set("/board/5.jpg", blue);
    EXPECT_TRUE(pictureComes()) << "by itself, when it has failed";
}

/// One that has been there before only has to be unpacked. Meanwhile there is neither a gap nor a mixture of two pages.
TEST_F(LiveBoardTest, turnsBackFromOneWholePageToAnother)
{
    const auto setPicture = [this](const char* path, Qt::GlobalColor color) {
        QImage pixels(QSize(400, 300), QImage::Format_RGB32);
        pixels.fill(color);
        seminar.server().web().set(path, HttpResponse::picture(pixels));
    };
    setPicture("/board/2.jpg", Qt::blue);
    setPicture("/board/3.jpg", Qt::green);
    enter();
    speak();
    // Both pages are visited before the measuring starts, so that turning to them later needs
    // nothing from the server's pictures.
    play(u"the board shows page 2"_s);
    ASSERT_TRUE(settles());
    play(u"the board shows page 3"_s);
    ASSERT_TRUE(settles());
    // Marks page 3 alone, which makes its drawings tell it apart as well as its picture.
    play(line);
    openAllPages();
    ASSERT_TRUE(settles());

    const auto operations = make<PresentationWhiteboardComponentModel>();
    // Each page is checked at two places: one shows the picture alone, the other lies on the line
    // of page 3. Blue with a red line, green without one, or white at either place fits neither
    // page.
    const auto isSecond = [this] { return at(10, 10) == QColor(Qt::blue) && at(150, 300) == QColor(Qt::blue); };
    const auto isThird = [this] { return at(10, 10) == QColor(Qt::green) && at(150, 300) == red; };
    ASSERT_TRUE(isThird());
    const auto turn = [&](int page, const std::function<void()>& begin) {
        begin();
        // The two lambdas have different types, so one is wrapped to give the choice a common
        // type.
        const auto isDone = page == 2 ? std::function<bool()>(isSecond) : isThird;
        EXPECT_TRUE(waitFor([&] {
            // Checked at every poll, not just at the end, so a gap or a mixture in between is
            // caught.
            EXPECT_TRUE(isSecond() || isThird()) << page;
            return isDone();
        }));
    };
    turn(2, [this] { seminar.play(u"the board shows page 2"_s); });
    turn(3, [this] { seminar.play(u"the board shows page 3"_s); });
    status->setSyncMode(WhiteboardStatusManager::WB_MODE_UNSYNC);
    turn(2, [&] { operations->requestChangePage(1); });
    turn(3, [&] { operations->requestChangePage(2); });
    turn(2, [&] { operations->requestChangePage(1); });
    // The presenter is still on page 3, so going back into sync has to turn there from page 2.
    turn(3, [&] { status->setSyncMode(WhiteboardStatusManager::WB_MODE_SYNC); });
    operations->destroy();
}

TEST_F(LiveBoardTest, fetchesNothingOnceItIsLeft)
{
    enter();
    ASSERT_TRUE(settles());
    seminar.server().web().set("/silent/", {.never = true});
    // Worked out while the board is still there, as it is used only after the board has gone.
    const QString picture = status->getIimagePath(u"board/3.jpg"_s);
    for (int i = 0; i < 6; ++i)  // all that go to one host at a time
        ImageLayer::getLayer(status->getIimagePath(u"silent/%1.jpg"_s.arg(i)), false, true);
    // Leaving has to give up the six silent loads. If they kept their places, the next picture
    // would never get its turn.
    board->destroy();
    const auto next = ImageLayer::getLayer(picture, false, true);
    EXPECT_TRUE(waitFor([&] { return next->isLoaded(); }));
}

TEST_F(LiveBoardTest, forgetsPointersWhoseEndItMayHaveMissed)
{
    const auto hasPointer = [this] {
        // Draws directly, because picture() would wipe away the very pointer that is looked for.
        return drawToPicture(*board->viewPort(), {524, 393}).pixelColor(300, 300) != white;
    };
    enter();
    speak();
    ASSERT_TRUE(settles());
    const QString pointer = u"the pointer is at [300, 300]"_s;
    play(pointer);
    EXPECT_TRUE(hasPointer());

    status->setSyncMode(WhiteboardStatusManager::WB_MODE_UNSYNC);
    // Out of sync the client doesn't follow, so it misses that the pointer goes. It has to drop it
    // when it comes back into sync.
    play(u"the pointer goes"_s);
    status->setSyncMode(WhiteboardStatusManager::WB_MODE_SYNC);
    EXPECT_FALSE(hasPointer());

    play(pointer);
    EXPECT_TRUE(hasPointer());
    // Now the end is missed because the connection is down at that moment.
    reconnect(u"the pointer goes"_s);
    EXPECT_FALSE(hasPointer());
}

TEST_F(LiveBoardTest, standsStillWhileTheSeminarIsNotOnAir)
{
    // Played before the client joins, so it enters a seminar that isn't on air.
    seminar.play("Anna stops presenting");
    enter();
    play(line);
    ASSERT_TRUE(settles());
    // Neither the line nor the page's picture may show, although the client has been told of both.
    EXPECT_EQ(at(150, 300), white);
    EXPECT_EQ(at(10, 10), white);
    play(u"Anna presents"_s);
    // Nothing is drawn again: what was held back has to appear once the seminar goes on air.
    ASSERT_TRUE(waitFor([this] { return at(150, 300) == red; }));
    EXPECT_NE(at(10, 10), white) << "the page's picture";

    seminar.play("Anna stops presenting");
    // The client has to know of the stop before the page is turned, else it would rightly follow.
    ASSERT_TRUE(waitFor([] { return !LiveCore::getInstance()->publishing(); }));
    play(u"the board shows page 2"_s);
    ASSERT_TRUE(settles());
    // Off air the board keeps its last sight, the line of page 1, instead of turning to page 2.
    EXPECT_EQ(at(150, 300), red);
}

TEST_F(LiveBoardTest, followsNobodyOutOfSync)
{
    enter();
    speak();
    play(line);
    status->setSyncMode(WhiteboardStatusManager::WB_MODE_UNSYNC);
    // Four orders that would each change a board in sync. The square that follows goes to the
    // presenter's page, so it isn't seen here either.
    play(u"the board shows page 2 \n the board is cleared \n the last mark is undone \n the board gets a page"_s);
    play(u"the board shows the shape 1 at [300, 300, 20, 20]"_s);
    EXPECT_EQ(at(150, 300), red);
    EXPECT_EQ(at(310, 310), white);

    // Takes away the page that the speaker looks at. The board then has to move to the
    // presenter's, which is recognised by its square.
    play(u"the board loses page 1"_s);
    EXPECT_EQ(at(150, 300), white) << "pages that are gone aren't shown to anybody";
    EXPECT_EQ(status->currentPageIndex(), 2);
    EXPECT_NE(at(310, 310), white);

    // The permission is what lets a speaker turn pages alone, so losing it has to bring the board
    // back into sync without being asked.
    seminar.play("the links is off");
    ASSERT_TRUE(waitFor([this] { return status->isSync(); }));
    play(line);
    EXPECT_EQ(at(150, 300), red);
}

TEST_F(LiveBoardTest, keepsAPageThatWasTurnedJustHereWhenItConnectsAnew)
{
    enter();
    speak();
    openAllPages();
    // Leaves a line on page 3 and a zoom behind, then turns the presenter to page 1, so that the
    // two views differ in page and content.
    play(u"the board shows page 3 \n "_s + line);
    play(u"the board is zoomed to 200 per cent at [-262, -100] \n the board shows page 1"_s);
    ASSERT_TRUE(settles());
    const QColor first = at(10, 10);
    // Converted through rgb(), since QColor takes an HSV and an RGB colour for unequal even when
    // they look the same.
    const QColor third = QColor::fromHsv(210, 160, 200).rgb();
    status->setSyncMode(WhiteboardStatusManager::WB_MODE_UNSYNC);
    make<PresentationWhiteboardComponentModel>()->requestChangePage(2);
    ASSERT_TRUE(waitFor([&] { return at(10, 10) == third; }));
    // The line has to lie where it was drawn; the zoom played before must not shift it.
    ASSERT_EQ(at(150, 300), red);

    // On connecting anew the server tells the presenter's page, which must not push aside the one
    // the speaker has chosen.
    reconnectSpeaker();
    EXPECT_EQ(at(10, 10), third);
    EXPECT_EQ(at(150, 300), red) << "what is drawn, where it was";
    EXPECT_EQ(status->currentPageIndex(), 2) << "the next one is turned to from there";

    // The chosen page disappears while the client is away, so the only page left to show is the
    // presenter's, with index 0.
    reconnectSpeaker(u"the board loses page 3"_s);
    EXPECT_EQ(at(10, 10), first) << "the presenter's, as the own one is gone";
    EXPECT_EQ(status->currentPageIndex(), 0);
}

TEST_F(LiveBoardTest, showsOwnDrawingsAtOnceAndOnce)
{
    enter();
    seminar.play("Me speaks");
    ASSERT_TRUE(waitFor([] { return MyUserData::getInstance()->isSpeaker(); }));
    // Made with the client's own id, like something it has just drawn: a square from 300 to 320 in
    // red.
    const auto square = make<ShapeDrawData>(status->id, ShapeDrawData::FILL_RECT, 20, 20, QPointF(300, 300), 0xFF0000);
    status->dispathLocalToolEvent(square);
    // Read without any wait, as the client's own drawing must not depend on the server.
    EXPECT_EQ(at(310, 310), red);
    // The echo is blue (255 is 0x0000FF) where the drawing was red, so drawing it a second time
    // would show. simplified() puts it on one line, because a line break separates orders in a
    // script.
    const QString echo =
        uR"(the whiteboard broadcasts {"method": "receiveMaterialData", "uid": %1, "result":
        {"type": 1, "xPos": 300, "yPos": 300, "width": 20, "height": 20, "color": 255}})"_s.simplified();
    play(echo.arg(status->id));
    EXPECT_EQ(at(310, 310), red);
    // With another id it is somebody else's drawing, and it does go on top.
    play(echo.arg(-1));
    EXPECT_EQ(at(310, 310), QColor(Qt::blue));
}

TEST_F(LiveBoardTest, letsSpeakersSendLessOftenToALargeAudience)
{
    seminar.play("the setting audienceMaxLength is 2001");
    enter();
    // The duration is a static value that later tests would inherit, so it is read and set back to
    // 200 in one step. For 2001 listeners it has to be 600, three times as long.
    EXPECT_EQ(std::exchange(PresentationWhiteboardViewPort::CUSTOM_TOOL_SEND_DURATION, 200), 600);
}

// The client is made deaf while its connection stays up, so that only the missing news can make it
// doubt the server.
TEST_F(LiveBoardTest, asksASilentServerWhetherItIsThere)
{
    enter();
    auto& whiteboard = server("whiteboard");
    const auto questions = [&] { return whiteboard.calls("pinging").size(); };
    const auto isInDoubt = [] { return LiveServerConnectionManager::whiteboard()->timeoutKeepAlive; };
    ASSERT_TRUE(settles());
    auto& news = whiteboard.stream(service::Center::communicationStream);
    // Held here so that the same listener can be put back once the client has asked.
    const auto listener = news.players().front();
    news.leave(listener.get());  // nothing is heard until the server is asked
    // Being asked makes the news flow again, which has to end the doubt.
    whiteboard.onCommand = [&](service::RtmpPeer&, const QString& command) {
        if (command == u"pinging")
            news.join(listener);
    };
    // No doubt in the first 39 seconds, but before 40.1 have passed: the limit lies at about 40.
    EXPECT_FALSE(waitFor(isInDoubt, 39'000));
    EXPECT_TRUE(waitFor(isInDoubt, 1'100));
    EXPECT_TRUE(waitFor([&] { return questions() == 1 && !isInDoubt(); }));
    // Longer than that limit, so a client that went by its own questions alone would have asked a
    // second time.
    letPass(41'000);
    EXPECT_EQ(questions(), 1) << "it tells now and then that it is there";
}

TEST_F(LiveBoardTest, movesSlides)
{
    // Without the mode that shows pages as mere pictures, so that slides with steps can be used.
    enter(false);
    ASSERT_TRUE(settles());
    // Stands in for the page's slide and writes down in told what it is asked to do.
    const auto slide = make<testing::ScriptedSlide>(true);
    PresentationSlideManager::getInstance()->changeSlideObject(slide);
    // Each message with the calls it has to cause. Playing from a position takes two: a jump to
    // 0.25, then playing on to step 1.
    const std::pair<const char*, const char*> orders[] = {
        {R"("receivePlayFromStep", "result": 2)", "playStep2 "},
        {R"("receivePauseAtStepEnd", "result": 1)", "pauseStep1 "},
        {R"("receivePauseAtPosition", "result": 0.5)", "pause0.5 "},
        {R"("receivePlayFromPosition", "result": {"position": 0.25})", "pause0.25 playStep1 "},
    };
    for (const auto& [message, told] : orders) {
        // Emptied before each message, so that only the calls of this one are compared.
        slide->told.clear();
        play(u"the whiteboard broadcasts {\"method\": %1}"_s.arg(QString::fromUtf8(message)));
        EXPECT_EQ(slide->told, QString::fromUtf8(told)) << message;
    }
    // On step 4 there is nothing further to play towards. The slide is therefore played from the
    // position itself: "play0.9" in place of a "playStep".
    slide->step = 4;
    slide->told.clear();
    play(uR"(the whiteboard broadcasts {"method": "receivePlayFromPosition", "result": {"position": 0.9}})"_s);
    EXPECT_EQ(slide->told, u"pause0.9 play0.9 "_s) << "the last step has no next one";
}

}  // namespace
}  // namespace aulivo

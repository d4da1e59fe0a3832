/*
 * Checks on a slow line that what the user hears and looks at arrives before the rest. The pages
 * are pictures of one colour, padded to a fixed size, so their loading time can be reckoned and
 * one pixel of the painted board tells which page is there. Each test offers its pictures first,
 * slows the network down at a chosen moment, and counts the time in the tenths of a second it lets
 * pass. The time spent painting isn't counted.
 */
#include <gtest/gtest.h>

#include "business/video/VideoComponentModel.h"
#include "business/video/VideoPlayModeManager.h"
#include "runtime/display/Stage.h"
#include "runtime/media/streams/PlayStream.h"
#include "support/waitFor.h"
#include "walk/Guest.h"
#include "whiteboard/drawing/WhiteboardStatusManager.h"
#include "whiteboard/drawing/WhiteboardViewport.h"

namespace aulivo::testing {
namespace {

/// A line of 200 kbit/s, which carries a page's picture in eight seconds: what is looked at comes first.
class NarrowLine : public ::testing::Test {
protected:
    // 200,000 bytes are 1,600,000 bits, hence the eight seconds at 200,000 bits a second.
    static constexpr qsizetype pageBytes = 200'000;

    // Fills the picture up with blanks behind its own data, which enlarges the download but not
    // the image. The size asked for must not be below that of the encoded picture.
    void offer(const QString& path, const QColor& color, qsizetype bytes)
    {
        QImage image(400, 300, QImage::Format_RGB32);
        image.fill(color);
        auto picture = service::HttpResponse::picture(image);
        picture.body.append(QByteArray(bytes - picture.body.size(), ' '));
        client.seminar.server().web().set(path, picture);
    }
    // Pages are 30 degrees of hue apart: page 1 has 30, page 9 has 270. The hue must stay below
    // 360, which holds up to page 11. The colour is turned into RGB because QColor also compares
    // the kind of its specification.
    static QColor colorOf(int page) { return QColor::fromHsv(page * 30, 255, 200).toRgb(); }
    void offerPages(int count)
    {
        for (int page = 1; page <= count; ++page)
            offer(u"/board/%1.jpg"_s.arg(page), colorOf(page), pageBytes);
    }
    // Paints the board and compares its middle pixel. As long as no picture has come the white
    // ground shows, which is no page's colour.
    [[nodiscard]] static bool shows(int page)
    {
        const auto board = WhiteboardStatusManager::getInstance()->mainViewPort();
        return drawToPicture(*board, {524, 393}, {.ground = Qt::white}).pixelColor(262, 196) == colorOf(page);
    }
    /// Looks ten times a second only: each look paints the board.
    static double secondsUntil(const std::function<bool()>& condition)
    {
        double seconds = 0;
        // Gives up after about 120 seconds and returns that, which is beyond the callers' limits
        // and so fails their check. A condition that holds at once gives 0.
        for (; seconds < 120 && !condition(); seconds += 0.1)
            letPass(100);
        return seconds;
    }

    Guest client;
};

// Eight banners of 100,000 bytes take 32 seconds of the line and the page another 8. Behind the
// banners it would come after 40, so the limit of 15 holds only if it is preferred.
TEST_F(NarrowLine, carriesVoiceAndPageBeforeAnyBanner)
{
    QStringList banners;
    for (int i = 0; i < 8; ++i) {
        offer(u"/banners/%1.png"_s.arg(i), Qt::white, 100'000);
        banners += u"{\"file\": \"http://127.0.0.1:%1/banners/%2.png\"}"_s.arg(client.seminar.server().port()).arg(i);
    }
    offerPages(1);
    client.play(u"the setting bannerUrl is ["_s + banners.join(u',') + u"] \n Anna presents \n Anna hides"_s);
    // Slowed down before the guest enters, so voice, page and banners compete from the first
    // moment.
    client.play("the network slows down to 200 kbit/s");
    client.enterRoom();
    double playedUpTo = 0;
    double silentSeconds = 0;
    double secondsToPage = 0;
    bool isPageAwaited = true;
    for (double seconds = 0; seconds < 60; seconds += 0.1) {
        letPass(100);
        const auto presenter = VideoPlayModeManager::presenterVideoModel();
        const double place = presenter && presenter->ns() ? presenter->ns()->time() : 0;
        // exchange() hands back the place of the look before. Where the stream hasn't moved on
        // since, or there is none yet, the tenth counts as silent.
        silentSeconds += std::exchange(playedUpTo, place) < place ? 0 : 0.1;
        // Once the page has been seen the flag drops, and the board isn't painted again.
        if (isPageAwaited && (isPageAwaited = !shows(1)))
            secondsToPage += 0.1;
    }
    EXPECT_LT(silentSeconds, 2);
    EXPECT_LT(secondsToPage, 15);
}

TEST_F(NarrowLine, bringsThePageToWhichThePresenterHasSkimmed)
{
    constexpr int last = 9;
    offerPages(last);
    client.play("the board gets the picture board/4.jpg");
    for (int page = 5; page <= last; ++page)
        client.play(u"the board gets the picture board/%1.jpg"_s.arg(page));
    client.play("the board shows page 1 \n Anna presents \n Anna hides");
    client.enterRoom();
    // Page 1 still comes at full speed. If even that fails, the times below mean nothing, so the
    // test ends here.
    ASSERT_LT(secondsUntil([] { return shows(1); }), 5);
    client.play("the network slows down to 200 kbit/s");
    // Turns a page each second while one needs eight. Loaded in turn, pages 2 to 9 would take 64
    // seconds, so the limit of 20 asks that the last one doesn't wait for those skimmed.
    for (int page = 2; page <= last; ++page) {
        letPass(1000);
        client.play(u"the board shows page %1"_s.arg(page));
    }
    EXPECT_LT(secondsUntil([] { return shows(last); }), 20);

    // Who turns to and fro loses nothing of what has come already
    double seconds = 0;
    for (int turn = 0; turn < 20 && !shows(2 + turn % 2); ++turn) {
        client.play(u"the board shows page %1"_s.arg(2 + turn % 2));
        letPass(3000);
        seconds += 3;
    }
    EXPECT_LT(seconds, 30);
}

// Three pages take 24 seconds together. The limit of 10 leaves room for the first alone, so the
// others must not hold it up.
TEST_F(NarrowLine, opensADocumentWithItsFirstPage)
{
    offerPages(3);
    auto pages = Value::list();
    for (int page = 1; page <= 3; ++page)
        pages.append(Value::record(
            {{"image", Value::list({1, u"board/%1.jpg"_s.arg(page)})}, {"tool", Value::list()}, {"bookId", 1}}));
    client.seminar.library().addDocument(u"document"_s, pages, Value::list());
    client.openContent(u"document"_s);
    Client::await("the description", [&] { return client.isDescribed(); });
    // Slowed down only after the description is there, so that just the way into the document is
    // measured.
    client.play("the network slows down to 200 kbit/s");
    client.start();
    Client::await("the room", [&] { return client.isInRoom(); });
    EXPECT_LT(secondsUntil([] { return shows(1); }), 10);
}

}  // namespace
}  // namespace aulivo::testing

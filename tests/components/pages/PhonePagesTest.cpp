/*
 * Drives pages with a finger and checks where they come to rest. One fixture puts a single page on
 * a small stage and counts taps and page turns. The other enters a whole room and lets a shared
 * desktop, a wish for a page or the end of the seminar move its pages. Pages slide, so tests let
 * the slides end before they look at the final place.
 */
#include "business/sharing/LiveDesktopSharingStatusDataManager.h"
#include "components/LiveRoomTest.h"
#include "components/pages/LayoutPlayModeManager.h"
#include "components/pages/LivePhonePages.h"
#include "components/pages/ModeChangeableModeEvent.h"
#include "components/pages/SingleViewMode.h"
#include "components/pages/VideoMode.h"
#include "components/video/LivePresenterSeatComponent.h"
#include "components/video/LiveSharingSeatComponent.h"
#include "foundation/LiveRoomDataManager.h"
#include "foundation/users/MyUserData.h"
#include "runtime/time/Schedule.h"
#include "support/waitFor.h"

namespace aulivo::testing {
namespace {

using Layouts = LayoutPlayModeManager;

/// A page that one button fills.
class SwipedPage : public ::testing::Test {
protected:
    SwipedPage() : mobile(400, 600)
    {
        button->setBackgroundVisible(true);
        button->addEventListener(PointerEvent::click, [this](Event&) { ++clicks; });
        page = make<SingleViewMode>(button);
        for (const QString& way : {ModeChangeableModeEvent::TO_PREV, ModeChangeableModeEvent::TO_NEXT})
            page->addEventListener(way, [this, way](Event&) { ways.append(way); });
        mobile.stage->addChild(page);
        page->setSize(400, 600);
        page->setEnableSwipe(true);
        letPass(Schedule::frameMs);
    }

    // Puts the finger down and moves it in four equal steps, as from 390 over 295, 200 and 105 to
    // 10. It stays down, so the caller decides whether it is lifted or taken away.
    void drag(double from, double to)
    {
        mobile.stage->pointerPressed({from, 300});
        for (int step = 1; step <= 4; ++step)
            mobile.stage->pointerMoved({from + (to - from) * step / 4, 300});
    }

    // Declared first, so that it exists before the button and the page are made and outlives them
    // both.
    MobileStage mobile;
    int clicks = 0;
    QStringList ways;
    std::shared_ptr<QZContainer> button = make<QZContainer>();
    std::shared_ptr<SingleViewMode> page;
};

TEST_F(SwipedPage, staysWhenTheSystemTakesTheFingerAway)
{
    drag(390, 10);
    // The finger has gone 380 to the left, further than the drag that turns the page in the next
    // test. Only the way it ends differs, so the page must slide back.
    mobile.stage->pointerTaken();
    mobile.letSlidesEnd();
    EXPECT_EQ(page->x(), 0);
    EXPECT_EQ(ways, QStringList());
}

TEST_F(SwipedPage, aDragIsNoTap)
{
    drag(300, 50);
    mobile.stage->pointerReleased({50, 300});
    mobile.letSlidesEnd();
    // Moving left by 250 leads to the next page, once. The button under the finger must not take
    // the release for a click.
    EXPECT_EQ(ways, QStringList(ModeChangeableModeEvent::TO_NEXT));
    EXPECT_EQ(clicks, 0);
}

TEST_F(SwipedPage, aTapIsOne)
{
    // Four steps of half a pixel each: a finger that trembles this little still taps.
    drag(300, 302);
    mobile.stage->pointerReleased({302, 300});
    mobile.letSlidesEnd();
    EXPECT_EQ(ways, QStringList());
    EXPECT_EQ(clicks, 1);
}

TEST_F(SwipedPage, aLockEndsTheDrag)
{
    drag(50, 350);
    EXPECT_GT(page->x(), 100);
    // The lock comes while the finger is down and the page has followed it. The page has to return
    // by itself, and what the same finger does afterwards must neither move it nor turn it.
    page->setEnableSwipe(false);
    mobile.letSlidesEnd();
    EXPECT_EQ(page->x(), 0);
    mobile.stage->pointerMoved({390, 300});
    mobile.stage->pointerReleased({390, 300});
    mobile.letSlidesEnd();
    EXPECT_EQ(page->x(), 0);
    EXPECT_EQ(ways, QStringList());
}

class PhonePages : public LiveRoomTest {
protected:
    ~PhonePages() override
    {
        if (pages)
            pages->destroy();
    }

    // Settings that a test wants are made before this call, as the room and its pages are entered
    // here. The pages have their size before they are entered.
    void enterPages()
    {
        enter();
        pages = make<LivePhonePages>();
        pages->setSize(mobile.stage->width(), mobile.stage->height());
        pages->enter();
        mobile.stage->addChild(pages);
    }

    // Passes on a new status each time, so the manager never gets an object that was changed
    // behind its back.
    static void share(bool isShared)
    {
        const auto status = make<DesktopSharingStatusData>();
        status->activation = isShared;
        LiveDesktopSharingStatusDataManager::getInstance()->setStatusData(status);
    }

    std::shared_ptr<LivePhonePages> pages;
};

TEST_F(PhonePages, showTheVideoWhereTheWishedPageIsMissing)
{
    constexpr int mainChat = 2;                                  // a presenter's wish
    seminar.settings().set("customAreaList", Value::list({2}));  // no chat
    seminar.settings().set("customAreaAcitveType", 1);
    enterPages();
    // The wish arrives after the pages are up and names one that the settings have left out. The
    // video has to show instead of an empty place.
    LiveRoomDataManager::getInstance()->assignedInterface.set(mainChat);
    mobile.letSlidesEnd();
    EXPECT_TRUE(findVisible<LivePresenterSeatComponent>(*pages));
}

/// The page is still on its way, or the news have come together.
TEST_F(PhonePages, leaveADesktopThatClosesAtOnce)
{
    enterPages();
    // The desktop closes right away, early in the slide and shortly before its end. Each round
    // must end on the video, which is also where the next one starts.
    for (const int ms : {0, 100, 290}) {
        share(true);
        letPass(ms);
        EXPECT_TRUE(findVisible<LiveSharingSeatComponent>(*pages));
        share(false);
        mobile.letSlidesEnd();
        EXPECT_TRUE(findVisible<LivePresenterSeatComponent>(*pages)) << ms;
        EXPECT_EQ(Layouts::getInstance()->currentLayout(), Layouts::MAX_VIDEO_LAYOUT) << ms;
    }
}

/// The own turn ends with it, too.
TEST_F(PhonePages, stayAsTheyAreWhenTheSeminarIsLeft)
{
    constexpr int onlyTheBoard = 12;  // a host's order
    seminar.settings().set("isLayoutProtect", "1");
    enterPages();
    LiveRoomDataManager::getInstance()->assignedInterface.set(onlyTheBoard);
    // The user turns to the video after the order was given, and that is the page which has to
    // last.
    pages->changeVideoMode();
    seminar.play("Me speaks");
    ASSERT_TRUE(waitFor([] { return MyUserData::getInstance()->isSpeaker(); }));
    EXPECT_TRUE(Member::leave());
    // Leaving takes away the user's turn as well. Neither that nor the earlier order may move the
    // pages any more.
    EXPECT_TRUE(findVisible<VideoMode>(*pages));
}

/// It was held as the desktop took its place.
TEST_F(PhonePages, comeBackThoughAFingerStillMoves)
{
    enterPages();
    // This finger is never lifted. It went down on the page that the desktop then replaced, so its
    // later moves belong to a drag that is over and must not push the returning video aside.
    mobile.stage->pointerPressed({500, 500});
    share(true);
    mobile.letSlidesEnd();
    mobile.stage->pointerMoved({300, 500});
    share(false);
    mobile.stage->pointerMoved({200, 500});
    mobile.letSlidesEnd();
    EXPECT_EQ(findVisible<VideoMode>(*pages)->x(), 0);
    EXPECT_EQ(Layouts::getInstance()->currentLayout(), Layouts::MAX_VIDEO_LAYOUT);
}

}  // namespace
}  // namespace aulivo::testing

/*
 * Plays a recorded seminar on a mobile stage and checks which layout the pages show as a movie and
 * a shared desktop come and go. The fixture's enter loads the recording and puts the page class
 * under test on the stage; seenAt and seenAfterSwipe then move the time or the page and read the
 * layout from the shared LayoutPlayModeManager. Each test is one continuous walk: what a step
 * shows depends on the steps before it, so they can't be reordered.
 */
#include "components/pages/LayoutPlayModeManager.h"
#include "components/pages/OndemandPhonePages.h"
#include "components/pages/OndemandSuiteMode.h"
#include "mobile/MobileStage.h"
#include "ondemand/LoadedRecording.h"
#include "runtime/display/Stage.h"
#include "runtime/time/Schedule.h"
#include "support/waitFor.h"

namespace aulivo::testing {
namespace {

using Layouts = LayoutPlayModeManager;

class RecordedPages : public ::testing::Test {
protected:
    ~RecordedPages() override
    {
        // The pages come down while the singletons still exist. A test has to call enter first,
        // since pages is empty until then.
        pages->destroy();
        Singletons::clear();
    }

    /// A desktop is shared before, while and after a movie plays; then one closes meanwhile.
    template <class Pages>
    void enter()
    {
        service::RecordedSeminar seminar;
        seminar.sharing = {{"desktop", 600}};
        seminar.movie = {{"the_movie", 600}};
        // The desktop is shared from 10 to 40 and from 50 to 70, the movie plays from 20 to 30 and
        // from 60 to 80. So 12, 32 and 52 have the desktop alone, 22 and 62 both, 72 the movie
        // alone, and 42 and 82 neither.
        auto& scene = seminar.scene(100);
        scene.sharesDesktop(10);
        scene.movie(20, service::RecordedScene::Plays);
        scene.movie(30, service::RecordedScene::Gone);
        scene.closesDesktop(40);
        scene.sharesDesktop(50);
        scene.movie(60, service::RecordedScene::Plays);
        scene.closesDesktop(70);
        scene.movie(80, service::RecordedScene::Gone);
        LoadedRecording::load(seminar);
        OndemandTimelineManager::getInstance()->changeScene(0);
        pages = make<Pages>();
        pages->setSize(mobile.stage->width(), mobile.stage->height());
        pages->enter(Layouts::MAX_VIDEO_LAYOUT, false);
        mobile.stage->addChild(pages);
        letPass(Schedule::frameMs);
    }

    int seenAt(int seconds)
    {
        OndemandTimelineManager::getInstance()->seek(seconds * 1000);
        mobile.letSlidesEnd();
        return Layouts::getInstance()->currentLayout();
    }

    /// 1: to the next page.
    int seenAfterSwipe(int direction)
    {
        mobile.stage->pointerPressed({400, 300});
        // For direction 1 the pointer goes left from 400 to 200 in steps of 50; for -1 it goes
        // right to 600.
        for (int step = 1; step <= 4; ++step)
            mobile.stage->pointerMoved({400.0 - direction * step * 50, 300});
        mobile.stage->pointerReleased({400.0 - direction * 200, 300});
        mobile.letSlidesEnd();
        mobile.letSlidesEnd();
        return Layouts::getInstance()->currentLayout();
    }

    MobileStage mobile;
    std::shared_ptr<OndemandRoomPages> pages;
};

TEST_F(RecordedPages, returnToADesktopOnlyWhileItIsShared)
{
    enter<OndemandPhonePages>();
    EXPECT_EQ(seenAt(12), Layouts::MAX_VIDEO_LAYOUT) << "it calls nobody";
    EXPECT_EQ(seenAfterSwipe(1), Layouts::MAX_SHARING_LAYOUT);
    EXPECT_EQ(seenAt(22), Layouts::MAX_WB_LAYOUT);
    EXPECT_EQ(seenAt(32), Layouts::MAX_SHARING_LAYOUT);
    EXPECT_EQ(seenAt(42), Layouts::MAX_WB_LAYOUT) << "the next page";
    EXPECT_EQ(seenAfterSwipe(-1), Layouts::MAX_VIDEO_LAYOUT);
    seenAt(52);
    EXPECT_EQ(seenAfterSwipe(1), Layouts::MAX_SHARING_LAYOUT);
    EXPECT_EQ(seenAt(62), Layouts::MAX_WB_LAYOUT);
    // The desktop closed at 70 while the movie went on, so at 82 the way back leads to the people
    // and not to the sharing page left at 60.
    EXPECT_EQ(seenAt(72), Layouts::MAX_WB_LAYOUT);
    EXPECT_EQ(seenAt(82), Layouts::MAX_VIDEO_LAYOUT);
}

TEST_F(RecordedPages, stayWhereTheUserTurnedLastDuringAMovie)
{
    enter<OndemandPhonePages>();
    EXPECT_EQ(seenAt(22), Layouts::MAX_WB_LAYOUT);
    EXPECT_NE(seenAfterSwipe(1), Layouts::MAX_WB_LAYOUT);
    // Turning back by hand makes the board the user's own choice, so the movie's end at 30 no
    // longer moves them.
    EXPECT_EQ(seenAfterSwipe(-1), Layouts::MAX_WB_LAYOUT);
    EXPECT_EQ(seenAt(32), Layouts::MAX_WB_LAYOUT);
}

TEST_F(RecordedPages, makeRoomForMoviesOnTablets)
{
    enter<OndemandSuiteMode>();
    EXPECT_EQ(seenAt(12), Layouts::MAX_VIDEO_LAYOUT);
    EXPECT_EQ(seenAt(22), Layouts::MAX_WB_AND_SHARING_LAYOUT);
    EXPECT_EQ(seenAt(32), Layouts::MAX_VIDEO_LAYOUT);
    EXPECT_EQ(seenAt(62), Layouts::MAX_WB_AND_SHARING_LAYOUT);
    Layouts::getInstance()->setCurrentLayout(Layouts::DEFAULT_LAYOUT);
    EXPECT_EQ(seenAt(82), Layouts::DEFAULT_LAYOUT) << "chosen meanwhile";
}

}  // namespace
}  // namespace aulivo::testing

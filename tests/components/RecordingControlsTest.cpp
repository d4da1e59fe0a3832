/*
 * Checks what lies over a recording: the control bar with its seek bar, the seat of the movie, and
 * the overlays shown while something loads. A test describes a seminar, loads it and then drives
 * the shared timeline by letting time pass, so the clock has to be started where it is meant to
 * run. Views read that clock and the controls set it, which is why most expectations compare the
 * two. Singletons are cleared after each test, when the view is gone.
 */
#include "business/video/VideoPlayModeManager.h"
#include "components/player/ControlPanelEvent.h"
#include "components/player/LoadingOverlay.h"
#include "components/player/OndemandControlPanelComponent.h"
#include "components/player/OndemandLoadingComponent.h"
#include "components/video/FinishedMovieContainer.h"
#include "components/video/OndemandMovieSeatComponent.h"
#include "mobile/MobileStage.h"
#include "mobile/controls.h"
#include "ondemand/LoadedRecording.h"
#include "runtime/time/Schedule.h"
#include "skins/SkinConst.h"
#include "support/Heard.h"
#include "support/waitFor.h"
#include "ui/QZLabel.h"
#include "ui/Seekbar.h"

namespace aulivo::testing {
namespace {

/// What lies over a recording, on a stage of its own. No server plays it.
class RecordingControls : public ::testing::Test {
protected:
    ~RecordingControls() override
    {
        if (view)
            view->destroy();
        // Comes after the view, which may still use the shared managers while it is destroyed.
        Singletons::clear();
    }

    template <class View>
    std::shared_ptr<View> show()
    {
        auto shown = make<View>();
        mobile.stage->addChild(shown);
        // Kept for the destructor, while the caller gets the view with its own type.
        view = shown;
        letPass(Schedule::frameMs);
        return shown;
    }

    [[nodiscard]] static std::shared_ptr<OndemandTimelineManager> clock()
    {
        // Asked for anew each time, as the instance doesn't outlive a test.
        return OndemandTimelineManager::getInstance();
    }

    MobileStage mobile{1280, 800};
    std::shared_ptr<QZContainer> view;
};

class ControlBar : public RecordingControls, public ::testing::WithParamInterface<double> {
protected:
    // Loads a seminar with three speeds and one scene of 100 seconds and starts it before the bar
    // is made, so the bar finds a running clock. The test's parameter is the width that the bar
    // has to fit into.
    ControlBar()
    {
        service::RecordedSeminar seminar;
        seminar.speeds = {1, 1.5, 2};
        seminar.scene(100, u"Opening"_s);
        LoadedRecording::load(seminar);
        clock()->start();
        bar = show<OndemandControlPanelComponent>();
        bar->placeAtBottom(GetParam(), 800);
        letPass(Schedule::frameMs);
    }

    std::shared_ptr<OndemandControlPanelComponent> bar;
};

TEST_P(ControlBar, hasRoomForEverything)
{
    // The visible buttons and labels placed so far; each new one is compared with those before it.
    std::vector<std::pair<const Node*, QRectF>> controls;
    for (int i = 0; i < bar->childCount(); ++i) {
        const auto child = bar->childAt(i);
        const bool isControl = std::dynamic_pointer_cast<Control>(child) || std::dynamic_pointer_cast<QZLabel>(child);
        if (!child->isVisible() || !isControl)
            continue;
        const QRectF place(child->x(), child->y(), child->width(), child->height());
        EXPECT_TRUE(QRectF(0, 0, bar->width(), bar->height()).contains(place)) << typeid(*child).name();
        for (const auto& [other, taken] : controls)
            EXPECT_FALSE(taken.adjusted(1, 1, -1, -1).intersects(place))
                << typeid(*child).name() << " lies on " << typeid(*other).name();
        controls.emplace_back(child.get(), place);
    }
    // Still wide enough to aim at, even in the narrowest bar of 387.
    EXPECT_GE(findVisible<Seekbar>(*bar)->width(), 150);
}

TEST_P(ControlBar, leavesTheThumbToTheFinger)
{
    const auto seekBar = findVisible<Seekbar>(*bar);
    // The thumb is as wide as the bar is high, so half the height is its middle across and down.
    const double middle = seekBar->height() / 2;  // of the thumb, too, which is at the beginning
    mobile.stage->pointerPressed(seekBar->toStage({middle, middle}));
    mobile.stage->pointerMoved(seekBar->toStage({seekBar->width() / 2, middle}));
    const double chosen = seekBar->value();
    // The clock runs on for two seconds, but the thumb stays under the finger instead of following
    // it.
    letPass(2000);
    EXPECT_EQ(seekBar->value(), chosen);
    EXPECT_LT(clock()->currentTime(), 5000) << "it goes there when the thumb is let go";
    mobile.stage->pointerReleased(seekBar->toStage({seekBar->width() / 2, middle}));
    EXPECT_NEAR(clock()->currentTime(), chosen, 1);
    // Half way along a scene of 100 s is 50'000 ms, give or take 5 s.
    EXPECT_NEAR(chosen, 50'000, 5000);
}

TEST_P(ControlBar, goesNowhereWhenTheSystemTakesTheFingerAway)
{
    const auto seekBar = findVisible<Seekbar>(*bar);
    mobile.stage->pointerPressed(seekBar->toStage({seekBar->width() / 2, seekBar->height() / 2}));
    mobile.stage->pointerMoved(seekBar->toStage({seekBar->width(), seekBar->height() / 2}));
    // Ends the touch without a release, so the place dragged to must not be taken: both clock and
    // thumb stay near the beginning.
    mobile.stage->pointerTaken();
    letPass(100);
    EXPECT_LT(clock()->currentTime(), 5000);
    EXPECT_LT(seekBar->value(), 5000);
}

/// It stands up to a pixel behind the clock, and in a long scene that is seconds.
TEST_P(ControlBar, goesNowhereWhenTheThumbIsOnlyTouched)
{
    const auto seekBar = findVisible<Seekbar>(*bar);
    const double middle = seekBar->height() / 2;
    // Lets the clock get a little ahead of the thumb, so that a touch taken for a choice would
    // lead backwards.
    letPass(60);
    // A jump would pause the timeline on its way, so hearing no pause means that the touch changed
    // nothing.
    const Heard heard(*clock(), {OndemandTimelineManagerEvent::DID_PAUSE_TIMELINE});
    mobile.stage->pointerPressed(seekBar->toStage({middle, middle}));
    letPass(20);
    mobile.stage->pointerReleased(seekBar->toStage({middle, middle}));
    EXPECT_TRUE(heard.isEmpty());
}

/// 0.3 s apart, they are too quick for anything else that would come to lie there.
TEST_P(ControlBar, countsEachOfManyQuickTaps)
{
    const auto tap = [this](const SkinClassSet& skin) {
        letPass(300);
        // Looked up by its face, which is there only if the tap before was counted.
        const auto button = findSkin(*bar, skin);
        ASSERT_TRUE(button);
        mobile.click(*button);
    };
    for (int i = 0; i < 2; ++i) {
        tap(SkinConst::PauseSkin());
        EXPECT_FALSE(clock()->isPlaying());
        tap(SkinConst::PlaySkin());
        EXPECT_TRUE(clock()->isPlaying());
    }
    // Notes the speed that each click asks for, as text.
    Heard speeds;
    speeds.listenTo(*bar, {ControlPanelEvent::DID_CLICK_SPEED_BUTTON},
                    [](const Event& event) { return event.value().toText(); });
    // The button shows the present speed and a click asks for the next one: from 1 to 1.5, to 2
    // and round to 1 again. The fourth tap proves that the round goes on.
    for (const SkinClassSet& face : {SkinConst::NormalPlayButtonSkin(), SkinConst::OneandhalfPlayButtonSkin(),
                                     SkinConst::DoublePlayButtonSkin(), SkinConst::NormalPlayButtonSkin()})
        tap(face);
    EXPECT_EQ(speeds, QStringList({"1.5", "2", "1", "1.5"}));
}

// From a bar that is barely wide enough to one that fills the stage.
INSTANTIATE_TEST_SUITE_P(Widths, ControlBar, ::testing::Values(387, 640, 700, 1280));

TEST_F(RecordingControls, aMovieThatHasEndedIsSeenAgainWhenItWasTakenBack)
{
    using Scene = service::RecordedScene;
    // A movie of 20 seconds that plays from second 5 on, and a second entry for it at second 30.
    service::RecordedSeminar seminar;
    seminar.movie = {{"movie", 20}};
    auto& scene = seminar.scene(100);
    scene.movie(5, Scene::Plays);
    scene.movie(30, Scene::Plays, 3);
    LoadedRecording::load(seminar);
    const auto seat = show<OndemandMovieSeatComponent>();
    clock()->start();
    letPass(10'000);
    ASSERT_TRUE(seat->isVisible());
    const auto hasEnded = [&] { return findVisible<FinishedMovieContainer>(*seat) != nullptr; };
    EXPECT_FALSE(hasEnded());
    // No server plays the movie, so its end is announced by hand.
    VideoPlayModeManager::movieVideoModel()->dispatchEvent(
        make<VideoComponentModelEvent>(VideoComponentModelEvent::DID_PLAY_COMPLETE));
    EXPECT_TRUE(hasEnded());
    // Leads from second 10 to second 35, past the second entry, which has to take the notice of
    // the end away.
    letPass(25'000);
    EXPECT_FALSE(hasEnded());
}

TEST_F(RecordingControls, theVeilLeavesWhereverAJumpLeads)
{
    service::RecordedSeminar seminar;
    seminar.scene(100);
    LoadedRecording::load(seminar);
    const auto veil = show<OndemandLoadingComponent>();
    letPass(300);
    EXPECT_FALSE(veil->isVisible());
    // The scene is 100'000 ms long, so the second jump goes half a second beyond its end, and the
    // veil must not stay for good there.
    for (const int ms : {50'000, 100'500}) {  // chapters may lie beyond the scene's end
        clock()->changeScene(0, ms);
        EXPECT_TRUE(veil->isVisible());
        letPass(300);
        EXPECT_FALSE(veil->isVisible()) << ms;
    }
    // Here the wait has no end of its own: the veil is still there after five seconds and leaves
    // only after goOn().
    clock()->waitAt(20'000);
    letPass(5000);
    EXPECT_TRUE(veil->isVisible());
    clock()->goOn();
    letPass(300);
    EXPECT_FALSE(veil->isVisible());
}

TEST_F(RecordingControls, theOverlayOfPagesLeavesWithTheirPictures)
{
    const auto overlay = show<LoadingOverlay>();
    overlay->changeLogingStatus(true);
    // Switched off in the same moment as on, the overlay stays for a while and is gone after 300
    // ms.
    overlay->changeLogingStatus(false);
    EXPECT_TRUE(overlay->isVisible()) << "it would only flicker";
    letPass(300);
    EXPECT_FALSE(overlay->isVisible());
    overlay->changeLogingStatus(true);
    EXPECT_TRUE(overlay->isVisible());
    // The second time there is no such delay, and it is hidden as soon as the status changes.
    overlay->changeLogingStatus(false);
    EXPECT_FALSE(overlay->isVisible());
}

}  // namespace
}  // namespace aulivo::testing

/*
 * Drives the panel of round buttons beside the live room as a finger would, on a tablet and on a
 * phone held across. The tests look buttons up by their skins, click them and read the outcome
 * from the shared managers of layout, video and sound, or from the seminar's center. As a switch
 * changes its skin with its state, finding the next skin also proves that the last click counted.
 * The room has to be entered before the panel is created.
 */
#include "components/room/LiveSettingsPanelComponent.h"

#include "components/LiveRoomTest.h"
#include "components/pages/LayoutPlayModeManager.h"
#include "runtime/input/PointerEvent.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::waitFor;

class LiveSettingsPanelComponentTest : public testing::LiveRoomTest {
protected:
    explicit LiveSettingsPanelComponentTest(QSize size = {1024, 600}) : LiveRoomTest(size) {}
    ~LiveSettingsPanelComponentTest() override
    {
        // Without a panel there is nothing to destroy, and the checks below are left out.
        if (!panel)
            return;
        panel->destroy();
        EXPECT_FALSE(mobile.app->popupView());
        EXPECT_TRUE(testing::Member::leave());
    }

    void open(bool isSmartphone)
    {
        enter();
        panel = make<LiveSettingsPanelComponent>(isSmartphone);
        mobile.app->mainContainer()->addChild(panel);
        panel->setPosition(500, 17);
        panel->layout();
    }
    /// In buttons, from the panel's corner.
    [[nodiscard]] QPoint placeOf(const SkinClassSet& skin) const
    {
        const auto button = find(skin);
        const double step = panel->buttonDiameter() + LiveSettingsPanelComponent::buttonPadding();
        return button ? QPoint(qRound(button->x() / step), qRound(button->y() / step)) : QPoint(-1, -1);
    }

    std::shared_ptr<LiveSettingsPanelComponent> panel;
};

class PanelOfPhoneHeldAcross : public LiveSettingsPanelComponentTest {
protected:
    // Only 360 high, so that the buttons don't all fit into one column.
    PanelOfPhoneHeldAcross() : LiveSettingsPanelComponentTest({854, 360}) {}
};

TEST_F(LiveSettingsPanelComponentTest, opensThePollAgain)
{
    open(false);
    const SkinClassSet button = SkinConst::QuestionnaireButtonSkin();
    EXPECT_FALSE(isShown(button));
    seminar.play("the poll asks \"Ready?\"");
    ASSERT_TRUE(waitFor([&] { return isShown(button); }));
    click(button);
    // The cancel button belongs to the poll's window, so seeing it means that the window is open
    // again.
    EXPECT_TRUE(isShown(SkinConst::CancelButtonSkin()));
    click(SkinConst::CancelButtonSkin());
    EXPECT_FALSE(mobile.app->popupView());
    seminar.play("the poll closes");
    EXPECT_TRUE(waitFor([&] { return !isShown(button); }));
}

TEST_F(LiveSettingsPanelComponentTest, stepsThroughTheLayoutsOfTablets)
{
    open(false);
    const auto layouts = LayoutPlayModeManager::getInstance();
    QList<int> seen;
    for (int i = 0; i < 3; ++i) {
        click(SkinConst::LayoutSwitchingButtonSkin());
        seen += layouts->currentLayout();
    }
    // Three clicks go round once: from layout 1 to 2, to 3 and back to 1.
    EXPECT_EQ(seen, (QList<int>{2, 3, 1}));
    layouts->setCurrentLayout(LayoutPlayModeManager::MAX_CHAT_LAYOUT);
    click(SkinConst::LayoutSwitchingButtonSkin());
    // This layout is not part of the round, so a click leaves it as it is.
    EXPECT_EQ(layouts->currentLayout(), LayoutPlayModeManager::MAX_CHAT_LAYOUT);
}

TEST_F(LiveSettingsPanelComponentTest, switchesVideoAndSoundWithEachOfManyQuickTaps)
{
    open(false);
    const auto switches = MobileVideoPlayModeManager::getInstance();
    const auto tap = [this](const SkinClassSet& skin) {
        letPass(300);
        // Looked up again for each tap, because the skin asked for is there only if the tap before
        // has switched the state.
        const auto button = find(skin);
        ASSERT_TRUE(button);
        mobile.click(*button);
    };
    // The second round shows that the switches still work after having gone there and back.
    for (int i = 0; i < 2; ++i) {
        tap(SkinConst::CameraMuteOffButtonSkin());
        EXPECT_FALSE(switches->appReceiveVideo());
        tap(SkinConst::CameraMuteOnButtonSkin());
        EXPECT_TRUE(switches->appReceiveVideo());
        tap(SkinConst::MicMuteOffButtonSkin());
        EXPECT_FALSE(switches->appReceiveAudio());
        tap(SkinConst::MicMuteOnButtonSkin());
        EXPECT_TRUE(switches->appReceiveAudio());
    }
}

TEST_F(LiveSettingsPanelComponentTest, locksTheVideoSwitchWhileAMovieFollowsIt)
{
    open(false);
    seminar.play("the movie plays");
    const auto switches = MobileVideoPlayModeManager::getInstance();
    // Finds the end of a lock to within 100 ms: for 500 the button must still be locked after 400
    // ms and free after 500 ms.
    const auto locksFor = [&](const SkinClassSet& button, int ms) {
        letPass(ms - 100);
        const bool wasLocked = !find(button)->isEnabled();
        letPass(100);
        return wasLocked && find(button)->isEnabled();
    };
    // The lock exists only once the movie has reached the app, so the switch is turned on and off
    // until it locks. Turning it off last leaves the button with the skin that is looked for, and
    // the 500 ms count from that moment.
    ASSERT_TRUE(waitFor([&] {
        switches->setAppReceiveVideo(true);
        switches->setAppReceiveVideo(false);
        return !find(SkinConst::CameraMuteOnButtonSkin())->isEnabled();
    }));
    EXPECT_TRUE(locksFor(SkinConst::CameraMuteOnButtonSkin(), 500));
    click(SkinConst::CameraMuteOnButtonSkin());
    // Switching the video on locks the button ten times as long as switching it off.
    EXPECT_TRUE(locksFor(SkinConst::CameraMuteOffButtonSkin(), 5000));
}

TEST_F(LiveSettingsPanelComponentTest, keepsOnlyTheClicksOfItsSwitchesFromTheRoom)
{
    open(false);
    // Listens on the container around the panel, where a click arrives only if the button lets it
    // through.
    const testing::Heard heard(*mobile.app->mainContainer(), {PointerEvent::click});
    click(SkinConst::CameraMuteOffButtonSkin());
    click(SkinConst::LayoutSwitchingButtonSkin());
    EXPECT_EQ(heard.size(), 0);
    // The counterpart: a click on a button that is no switch does reach the container, so the zero
    // above isn't due to a deaf listener.
    click(SkinConst::ReloadButtonSkin());
    EXPECT_EQ(heard.size(), 1);
}

TEST_F(LiveSettingsPanelComponentTest, offersTheWayOut)
{
    open(false);
    click(SkinConst::InfoButtonSkin());
    click(SkinConst::Exit2ButtonSkin());
    EXPECT_FALSE(mobile.app->popoverContent());
    // The click on the exit has closed the popover and asks first; the member leaves the center
    // only after this answer.
    answer();
    EXPECT_TRUE(waitFor([this] { return seminar.center().find("Me") == nullptr; }));
}

TEST_F(PanelOfPhoneHeldAcross, goesOnInTheColumnBesideTheFirst)
{
    open(true);
    // This button comes later than the others, and the places are settled only when it is there.
    ASSERT_TRUE(waitFor([this] { return isShown(SkinConst::AudienceRemarkRequestButtonSkin()); }));
    EXPECT_EQ(placeOf(SkinConst::InfoButtonSkin()), QPoint(1, 0));
    EXPECT_EQ(placeOf(SkinConst::AudienceRemarkRequestButtonSkin()), QPoint(0, 0));
    // Taken before the poll adds its button, to show where the first column ends.
    const QPoint last = placeOf(SkinConst::MicCameraSettingButtonSkin());
    seminar.play("the poll asks \"Ready?\"");
    ASSERT_TRUE(waitFor([this] { return isShown(SkinConst::QuestionnaireButtonSkin()); }));
    EXPECT_EQ(last, QPoint(1, 4));
    // The first column is x = 1 with rows 0 to 4. What comes after goes into x = 0, to the left,
    // where the request button has row 0 and the poll's button gets row 1.
    EXPECT_EQ(placeOf(SkinConst::QuestionnaireButtonSkin()), QPoint(0, 1));
}

}  // namespace
}  // namespace aulivo

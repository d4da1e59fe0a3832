#include "components/room/LiveSettingsPanelComponent.h"

#include "business/polls/LiveQuickEnqueteDataManager.h"
#include "components/LiveRoomTest.h"
#include "components/layout/LayoutPlayModeManager.h"

namespace aulivo {
namespace {

using testing::waitFor;

class LiveSettingsPanelComponentTest : public testing::LiveRoomTest {
protected:
    explicit LiveSettingsPanelComponentTest(QSize size = {1024, 600}) : LiveRoomTest(size) {}
    ~LiveSettingsPanelComponentTest() override
    {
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
    bool showsPopup()
    {
        return waitFor([this] { return mobile.app->popupView() != nullptr; });
    }

    std::shared_ptr<LiveSettingsPanelComponent> panel;
};

class PanelOfPhoneHeldAcross : public LiveSettingsPanelComponentTest {
protected:
    PanelOfPhoneHeldAcross() : LiveSettingsPanelComponentTest({854, 360}) {}
};

TEST_F(LiveSettingsPanelComponentTest, showsThePollThatRuns)
{
    open(false);
    EXPECT_FALSE(isShown(SkinConst::QuestionnaireButtonSkin()));
    seminar.play("the poll asks \"Which one?\" with 3 choices");
    ASSERT_TRUE(showsPopup());
    const auto first = mobile.app->popupView();
    EXPECT_TRUE(isShown(SkinConst::QuestionnaireButtonSkin()));
    seminar.play("the poll shows the answers\nthe poll closes");
    ASSERT_TRUE(waitFor([] { return LiveQuickEnqueteDataManager::isPublic(); }));
    EXPECT_EQ(mobile.app->popupView(), first) << "with the results";

    seminar.play("the poll asks \"Ready?\"");
    EXPECT_TRUE(waitFor([&] { return mobile.app->popupView() != first; })) << "other answers need another window";
    EXPECT_TRUE(mobile.app->popupViewStack().empty());
    seminar.play("the poll closes\nthe poll hides the answers");
    EXPECT_TRUE(waitFor([&] { return !mobile.app->popupView(); }));
    EXPECT_FALSE(isShown(SkinConst::QuestionnaireButtonSkin()));
}

TEST_F(LiveSettingsPanelComponentTest, opensTheQuestionnaireAndSendsWhatWasAnsweredWhenItStops)
{
    open(true);
    const auto switches = MobileVideoPlayModeManager::getInstance();
    seminar.play("the questionnaire starts");
    ASSERT_TRUE(showsPopup());
    EXPECT_FALSE(switches->appReceiveVideo()) << "nobody sees it below the window";
    seminar.play("the questionnaire stops");
    EXPECT_TRUE(waitFor([&] { return !mobile.app->popupView(); }));
    EXPECT_TRUE(switches->appReceiveVideo());
    const auto& site = seminar.server().web();
    EXPECT_TRUE(waitFor([&] { return site.calls("FlashGateway.submitResearchReply").size() == 1; }));
}

TEST_F(LiveSettingsPanelComponentTest, opensTheQuestionnaireThatRanBefore)
{
    seminar.play("the questionnaire starts");
    open(false);
    EXPECT_TRUE(showsPopup());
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
    EXPECT_EQ(seen, (QList<int>{2, 3, 1}));
    layouts->setCurrentLayout(LayoutPlayModeManager::MAX_CHAT_LAYOUT);
    click(SkinConst::LayoutSwitchingButtonSkin());
    EXPECT_EQ(layouts->currentLayout(), LayoutPlayModeManager::MAX_CHAT_LAYOUT);
}

TEST_F(LiveSettingsPanelComponentTest, locksTheVideoSwitchWhileAMovieFollowsIt)
{
    open(false);
    seminar.play("the movie plays");
    const auto switches = MobileVideoPlayModeManager::getInstance();
    const auto locksFor = [&](const SkinClassSet& button, int ms) {
        mobile.time.advance(ms - 100);
        const bool wasLocked = !find(button)->isEnabled();
        mobile.time.advance(100);
        return wasLocked && find(button)->isEnabled();
    };
    ASSERT_TRUE(waitFor([&] {
        switches->setAppReceiveVideo(true);
        switches->setAppReceiveVideo(false);
        return !find(SkinConst::CameraMuteOnButtonSkin())->isEnabled();
    }));
    EXPECT_TRUE(locksFor(SkinConst::CameraMuteOnButtonSkin(), 500));
    click(SkinConst::CameraMuteOnButtonSkin());
    EXPECT_TRUE(locksFor(SkinConst::CameraMuteOffButtonSkin(), 5000));
}

TEST_F(LiveSettingsPanelComponentTest, offersTheWayOut)
{
    open(false);
    click(SkinConst::InfoButtonSkin());
    click(SkinConst::Exit2ButtonSkin());
    EXPECT_FALSE(mobile.app->popoverContent());
    answer();
    EXPECT_TRUE(waitFor([this] { return seminar.center().find("Me") == nullptr; }));
}

TEST_F(PanelOfPhoneHeldAcross, goesOnInTheColumnBesideTheFirst)
{
    open(true);
    ASSERT_TRUE(waitFor([this] { return isShown(SkinConst::AudienceRemarkRequestButtonSkin()); }));
    EXPECT_EQ(placeOf(SkinConst::InfoButtonSkin()), QPoint(1, 0));
    EXPECT_EQ(placeOf(SkinConst::AudienceRemarkRequestButtonSkin()), QPoint(0, 0));
    const QPoint last = placeOf(SkinConst::MicCameraSettingButtonSkin());
    seminar.play("the poll asks \"Ready?\"");
    ASSERT_TRUE(showsPopup());
    EXPECT_EQ(last, QPoint(1, 4));
    EXPECT_EQ(placeOf(SkinConst::QuestionnaireButtonSkin()), QPoint(0, 1));
}

}  // namespace
}  // namespace aulivo

/*
 * Checks which windows a live room opens by itself when its seminar runs a poll or a
 * questionnaire. A test plays scripted sentences to the seminar, lets the app handle them and then
 * looks at the app's popup view and the stack behind it. The windows are created only after the
 * room was entered, and they are destroyed before the member leaves. The last test needs no
 * seminar events: it compares where an action sheet and a popup lie on the stage.
 */
#include "components/room/LiveRoomWindows.h"

#include "business/polls/LiveQuickEnqueteDataManager.h"
#include "components/LiveRoomTest.h"
#include "components/video/MobileVideoPlayModeManager.h"
#include "core/DeviceTypeUtils.h"
#include "ui/QZActionSheet.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::waitFor;

class LiveRoomWindowsTest : public testing::LiveRoomTest {
protected:
    // The order matters: destroying the windows has to take their popup off the app, which is
    // checked before the member leaves. The smartphone flag is static, so it is put back here or
    // the next test would start as a phone.
    ~LiveRoomWindowsTest() override
    {
        // Still null when a test ended before open() had created them.
        if (windows)
            windows->destroy();
        EXPECT_FALSE(mobile.app->popupView());
        EXPECT_TRUE(testing::Member::leave());
        DeviceTypeUtils::setSmartPhone(false);
    }

    void open()
    {
        enter();
        windows = make<LiveRoomWindows>();
    }
    bool showsPopup()
    {
        // Passing no time still gives what play() has set off its turn before the popup is looked
        // up.
        letPass(0);
        return mobile.app->popupView() != nullptr;
    }

    std::shared_ptr<LiveRoomWindows> windows;
};

TEST_F(LiveRoomWindowsTest, showThePollThatRuns)
{
    open();
    seminar.play("the poll asks \"Which one?\" with 3 choices");
    ASSERT_TRUE(showsPopup());
    const auto first = mobile.app->popupView();
    // A second popup covers the poll, so the view on top tells whether the poll came forward
    // again.
    const auto later = make<QZScreen>();
    mobile.app->showPopupView(later);
    seminar.play("the poll shows the answers\nthe poll closes");
    ASSERT_TRUE(waitFor([] { return LiveQuickEnqueteDataManager::isPublic(); }));
    EXPECT_EQ(mobile.app->popupView(), later) << "the poll itself is no news";
    mobile.app->hidePopupView(later);
    // The results went into the window that was already there, so it is the same object as before
    // and not a new one.
    EXPECT_EQ(mobile.app->popupView(), first) << "with the results";

    mobile.app->showPopupView(later);
    seminar.play("the poll asks \"Which now?\" with 3 choices");
    EXPECT_TRUE(waitFor([&] { return mobile.app->popupView() != later; })) << "a new one is";
    // The stack holds what waits behind the popup on view: the new question is on top, and the
    // covering window is the single entry below it.
    EXPECT_EQ(mobile.app->popupViewStack(), std::vector<std::shared_ptr<QZScreen>>{later});
    // Taken out of the stack while it is not on view, so nothing may be left once the poll has
    // closed and hidden its answers.
    mobile.app->hidePopupView(later);
    seminar.play("the poll closes\nthe poll hides the answers");
    EXPECT_TRUE(waitFor([&] { return !mobile.app->popupView(); }));
}

TEST_F(LiveRoomWindowsTest, openTheQuestionnaireAndSendWhatWasAnsweredWhenItStops)
{
    DeviceTypeUtils::setSmartPhone(true);
    open();
    const auto switches = MobileVideoPlayModeManager::getInstance();
    seminar.play("the questionnaire starts");
    ASSERT_TRUE(showsPopup());
    EXPECT_FALSE(switches->appReceiveVideo()) << "nobody sees it below the window";
    seminar.play("the questionnaire stops");
    EXPECT_TRUE(waitFor([&] { return !mobile.app->popupView(); }));
    EXPECT_TRUE(switches->appReceiveVideo());
    const auto& site = seminar.server().web();
    // Nobody pressed a button here; the stop alone makes the window send its one reply.
    EXPECT_TRUE(waitFor([&] { return site.calls("FlashGateway.submitResearchReply").size() == 1; }));
}

TEST_F(LiveRoomWindowsTest, openTheQuestionnaireThatRanBefore)
{
    seminar.play("the questionnaire starts");
    open();
    EXPECT_TRUE(showsPopup());
}

TEST_F(LiveRoomWindowsTest, waitBelowQuestionsOnly)
{
    open();
    const auto window = make<QZScreen>();
    const std::vector<QZActionButtonInfo> answers{QZActionButtonInfo("Yes"), QZActionButtonInfo("No")};
    // With one answer the sheet is a mere notice and goes below the popup; with two it is a
    // question and stays above it.
    for (const std::size_t count : {1, 2}) {
        const auto sheet = QZActionSheet::show("Thank you", {}, {answers.begin(), answers.begin() + count});
        mobile.app->showPopupView(window);
        // The child with the higher index is drawn later and so lies on top.
        const bool isSheetAbove = mobile.stage->childIndex(mobile.app->modalContainer().get()) >
                                  mobile.stage->childIndex(mobile.app->popupContainer().get());
        EXPECT_EQ(isSheetAbove, count > 1);
        mobile.app->hidePopupView(window);
        sheet->withdraw();
        // The sheet slides out, and the next round must not begin while it still moves.
        mobile.letSlidesEnd();
    }
}

}  // namespace
}  // namespace aulivo

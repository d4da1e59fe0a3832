/*
 * Checks the questionnaire's window from filling in to closing: what it says about missing
 * answers, how it scrolls, and what becomes of answers that the service refuses. The window is
 * built from the service's own questionnaire and shown as a popup. The web service counts each
 * attempt to send and can be told to refuse it, so a test can tell retries from successes. Another
 * listener counts the window's wish to be closed.
 */
#include <QKeyEvent>

#include "app/SizeUtil.h"
#include "components/LiveRoomTest.h"
#include "components/questionnaires/FormEnquetePanelComponentEvent.h"
#include "components/questionnaires/LiveFormEnqueteScreen.h"
#include "runtime/time/Schedule.h"
#include "service/seminar/questionnaire.h"
#include "support/waitFor.h"
#include "ui/QZScrollPanel.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::waitFor;

class QuestionnaireWindowTest : public testing::LiveRoomTest {
protected:
    QuestionnaireWindowTest() : LiveRoomTest({1024, 1500}) {}  // all of it can be seen
    ~QuestionnaireWindowTest() override
    {
        if (window)
            window->destroy();
        EXPECT_FALSE(mobile.app->popupView());
        EXPECT_TRUE(testing::Member::leave());
    }

    void open()
    {
        enter();
        window = make<LiveFormEnqueteScreen>(FormEnqueteData::parse(QString::fromUtf16(service::questionnaire)), 1);
        // Listens before the window is shown, so that no closing is missed.
        closed.listenTo(*window, {FormEnquetePanelComponentEvent::WILL_CLOSE_FORM_ENQUETE_WINDOW});
        mobile.app->showPopupView(window);
        letPass(Schedule::frameMs);
    }
    void fill() { input()->setText("Kyoto"); }
    bool isTold(const char* text)
    {
        return waitFor([&] { return reads(text); });
    }
    /// What has reached the service, as often as it was tried.
    [[nodiscard]] std::vector<std::vector<Value>> replies()
    {
        return seminar.server().web().calls("FlashGateway.submitResearchReply");
    }
    void letReplies(bool arrive)
    {
        // Replaces the service's method from now on; the calls are counted whether it answers or
        // refuses.
        seminar.server().web().setMethod("FlashGateway.submitResearchReply", [arrive](const auto&) -> Value {
            if (!arrive)
                throw service::Refusal{"out of order"};
            return nullptr;
        });
    }

    const SkinClassSet submit = SkinConst::FormEnqueteButtonSkin();
    std::shared_ptr<LiveFormEnqueteScreen> window;
    testing::Heard closed;
};

TEST_F(QuestionnaireWindowTest, saysWhatIsMissingAndThanksOnceTheAnswersHaveArrived)
{
    open();
    click(submit);
    // Nothing was filled in, so the form is told off twice, and the click sends nothing: only one
    // reply is counted further down.
    EXPECT_TRUE(reads("FORM_ENQUETE_ANSWER_EMPTY_ERROR"));
    EXPECT_TRUE(reads("FORM_ENQUETE_ANSWER_ERROR"));
    fill();
    // Turning the device lays the form out anew, which must not lose what was typed.
    mobile.stage->resize(1500, 1400);
    EXPECT_EQ(input()->text(), u"Kyoto"_s) << "whichever way the device is held";
    click(submit);
    // The thanks have to wait for the service; until it has answered, only the spinner is there.
    EXPECT_FALSE(reads("FORM_ENQUETE_SUBMIT_COMPLETE"));
    EXPECT_TRUE(isShown(SkinConst::SpinnerSkin()));
    EXPECT_TRUE(isTold("FORM_ENQUETE_SUBMIT_COMPLETE"));
    EXPECT_EQ(replies().size(), 1);
    // The window asks to be closed only when the thanks have been answered.
    answer();
    EXPECT_EQ(closed.size(), 1);
}

TEST_F(QuestionnaireWindowTest, endsBelowItsLastButton)
{
    open();
    // Too low for the whole form, so it has to scroll, and the wheel below turns far enough to
    // reach the end.
    mobile.stage->resize(1024, 500);
    letPass(Schedule::frameMs);
    mobile.stage->wheelTurned({500, 300}, -1000);
    const auto button = find(submit);
    const auto panel = testing::findVisible<QZScrollPanel>(*window);
    ASSERT_TRUE(button && panel);
    // The distance on the stage between the lower edges of panel and button, so the scroll
    // position is already accounted for.
    const double below = panel->toStage({0, panel->height()}).y() - button->toStage({0, button->height()}).y();
    EXPECT_EQ(below, SizeUtil::optimizeSize(20));
}

TEST_F(QuestionnaireWindowTest, scrollsToEachFieldThatTheTabKeyLeadsTo)
{
    open();
    mobile.stage->resize(1024, 400);
    letPass(Schedule::frameMs);
    const auto first = input();
    mobile.stage->setFocus(first);
    // Two steps forward and two back, so that the focus ends where it began and fields are reached
    // from above as well as from below.
    for (const Qt::Key key : {Qt::Key_Tab, Qt::Key_Tab, Qt::Key_Backtab, Qt::Key_Backtab}) {
        const auto before = mobile.stage->focus();
        QKeyEvent press(QEvent::KeyPress, key, Qt::NoModifier);
        mobile.stage->inputGiven(press);
        const auto field = mobile.stage->focus();
        EXPECT_NE(field, before);
        // One pixel inside the upper and the lower edge: a field that is partly scrolled away
        // would not be the node found at both.
        for (const double y : {1.0, field->height() - 1})
            EXPECT_EQ(mobile.stage->nodeAt(field->toStage({field->width() / 2, y})), field) << "all of it is seen";
    }
    EXPECT_EQ(mobile.stage->focus(), first);
}

TEST_F(QuestionnaireWindowTest, keepsAnswersThatDidNotArrive)
{
    open();
    fill();
    letReplies(false);
    click(submit);
    ASSERT_TRUE(isTold("FORM_ENQUETE_SUBMIT_ERROR"));
    // Answering the error message sends the same answers again, hence the spinner.
    answer();
    EXPECT_TRUE(isShown(SkinConst::SpinnerSkin()));
    mobile.letSlidesEnd();
    ASSERT_TRUE(isTold("FORM_ENQUETE_SUBMIT_ERROR"));
    letReplies(true);
    window->sendForceAnswer();  // the presenter has enough
    // The first click, the retry and the forced sending make three; the first two were refused but
    // count as well.
    ASSERT_TRUE(waitFor([this] { return replies().size() == 3; }));
    // The answers come in the second argument, and the text is still the one typed before the two
    // failures.
    EXPECT_EQ(replies().back().at(1)["data"]["answer"]["3"].toText(), u"Kyoto"_s);
}

TEST_F(QuestionnaireWindowTest, promisesObserversNothing)
{
    // Has to be set before open() enters the room.
    seminar.settings().set("isObserver", "1");
    open();
    fill();
    click(submit);
    // For an observer the click closes the window at once, without thanks, and nothing is sent.
    EXPECT_EQ(closed.size(), 1);
    EXPECT_FALSE(mobile.app->modalView());
    EXPECT_FALSE(mobile.app->popupView());
    EXPECT_EQ(replies().size(), 0);
}

}  // namespace
}  // namespace aulivo

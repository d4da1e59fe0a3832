/*
 * Puts the question for camera permission on a test stage and answers it with keys and taps. What
 * matters is the time: input that comes while the question still slides in must not answer it,
 * since it was meant for whatever was there before. The fixture holds the question's handle and
 * notes the answer in a string.
 */
#include "app/PermissionQuestion.h"

#include <gtest/gtest.h>

#include "mobile/MobileStage.h"
#include "mobile/controls.h"
#include "runtime/input/KeyEvent.h"
#include "runtime/kit/LabelButton.h"
#include "runtime/time/Schedule.h"
#include "support/Heard.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;

constexpr int back = KeyEvent::Back;
constexpr int enter = KeyEvent::Enter;
constexpr int tab = Qt::Key_Tab;

class PermissionQuestionTest : public ::testing::Test {
protected:
    void ask()
    {
        // "none" tells a question still open from one answered with "no".
        given = "none";
        // The handle has to be kept, because the question disappears when it is released.
        question = PermissionQuestion::ask(CaptureDevices::Kind::Camera,
                                           [this](bool isAllowed) { given = isAllowed ? "yes" : "no"; });
    }
    void tap(int button) const
    {
        // Counts down over the visible buttons: for tap(1) the first one compares 1 with 0 and
        // leaves 0, so the second one matches. Without a match nothing is clicked.
        const auto found = testing::findVisible<LabelButton>(*mobile.stage, [&](const auto&) { return button-- == 0; });
        if (found)
            mobile.click(*found);
    }

    testing::MobileStage mobile;
    std::shared_ptr<void> question;
    QString given;
};

TEST_F(PermissionQuestionTest, isAnsweredByKeysThatNothingElseHears)
{
    // Listens on the stage beneath the question, and has to stay empty through all the cases.
    const testing::Heard below(*mobile.stage, {KeyEvent::down});
    const struct {
        std::vector<int> keys;
        QString answer;
    } cases[] = {
        {{enter}, "none"},  // it may have led here
        {{tab, enter}, "yes"}, {{tab, tab, enter}, "no"}, {{Qt::Key_Down, Qt::Key_Up, Qt::Key_Down, enter}, "yes"},
        {{back}, "no"},
    };
    for (const auto& [keys, answer] : cases) {
        ask();
        // Tab and enter would mean "yes" after the slide, as the second case shows. Here they must
        // neither answer nor leave a button chosen, or the first case would not end with "none".
        for (const int key : {tab, enter})
            mobile.stage->keyPressed(key);  // typed all the while
        mobile.letSlidesEnd();
        // Keys have to reach the question even when nothing has the focus.
        mobile.stage->setFocus(nullptr);  // as windows do that open below
        for (const int key : keys)
            mobile.stage->keyPressed(key);
        EXPECT_EQ(given, answer);
    }
    EXPECT_EQ(below, QStringList());
}

TEST_F(PermissionQuestionTest, isNotAnsweredByTypingThatGoesOnAfterTheKeyThatLedToIt)
{
    const auto form = make<Object>();
    // Asks from within the handling of a key, so the very key that opens the question is still
    // under way when it appears.
    mobile.stage->addEventListener(KeyEvent::down, {form.get(), [this] { ask(); }});
    mobile.stage->keyPressed(enter);
    // Two seconds of typing with 200 ms between keys, each tab followed by enter. Only the pause
    // after it lets the same two keys answer.
    for (int i = 0; i < 10; ++i) {
        letPass(200);
        mobile.stage->keyPressed(i % 2 == 0 ? tab : enter);
    }
    EXPECT_EQ(given, "none");
    mobile.letSlidesEnd();
    mobile.stage->keyPressed(tab);
    mobile.stage->keyPressed(enter);
    EXPECT_EQ(given, "yes");
}

TEST_F(PermissionQuestionTest, takesTapsOnceItCanBeRead)
{
    ask();
    // After a single frame the slide has barely begun.
    letPass(Schedule::frameMs);
    tap(0);
    EXPECT_EQ(given, "none") << "the second tap of two was meant for what lay there before";
    mobile.letSlidesEnd();
    tap(0);
    EXPECT_EQ(given, "yes");
    ask();
    mobile.letSlidesEnd();
    tap(1);
    EXPECT_EQ(given, "no");
}

TEST_F(PermissionQuestionTest, goesWithWhoeverAsked)
{
    ask();
    question.reset();
    mobile.letSlidesEnd();
    // On an open question this key would answer "no", so "none" shows that neither the release nor
    // the key called back.
    mobile.stage->keyPressed(back);
    EXPECT_EQ(given, "none");
    EXPECT_FALSE(testing::findVisible<PermissionQuestion>(*mobile.stage));
}

}  // namespace
}  // namespace aulivo

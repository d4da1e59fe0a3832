/*
 * Stacks windows over a live room and checks which of them can be seen, touched and answered:
 * polls, questionnaires, offers of the floor, notices, the chat's input, the question whether to
 * leave. The fixture's constructor brings the guest into the room, scripts open the windows as the
 * hosts would, and controls are then found by their skins. Being visible isn't enough for some
 * tests, which ask canBeTouched() what a finger would really hit. The pauses let a window settle
 * before it is touched, or give an unwanted one the time to come.
 */
#include <gtest/gtest.h>

#include "app/WebBrowserFactory.h"
#include "foundation/users/MyUserData.h"
#include "mobile/controls.h"
#include "runtime/input/FocusEvent.h"
#include "screens/LiveFinishScreen.h"
#include "screens/LiveScreen.h"
#include "skins/ModalViewBackgroundSkin.h"
#include "skins/SkinConst.h"
#include "support/Usage.h"
#include "support/waitFor.h"
#include "ui/QZMobileApplication.h"
#include "ui/QZTextInput.h"
#include "walk/Guest.h"

namespace aulivo::testing {
namespace {

/// What opens over the live room, one thing after the other and all at once.
class WindowsOverTheRoom : public ::testing::Test {
protected:
    // The tests start from inside the room, with a presenter on air.
    WindowsOverTheRoom()
    {
        client.play("Anna presents");
        client.enterRoom();
    }

    // Plays the script, waits for a control it should bring, and lets the window settle. The
    // script also serves as the text that says what was awaited.
    void play(const char* script, const SkinClassSet& untilSeen)
    {
        client.play(script);
        Client::await(script, [&] { return client.shows(untilSeen); });
        letPass(400);
    }
    /// Whether a touch on it reaches it, wherever it lies.
    [[nodiscard]] bool canBeTouched(const SkinClassSet& skin) const
    {
        // Asks the stage what lies on top at the control's centre. A window above the control
        // would be found there instead, even where the control itself still counts as shown.
        const auto control = findSkin(*client.stage, skin);
        if (!control)
            return false;
        const auto touched = client.stage->nodeAt(control->toStage(control->bounds().center()));
        // A touch often lands on something inside the control, such as its label, so belonging to
        // it is what counts.
        return touched && control->contains(touched.get());
    }
    [[nodiscard]] static bool asksToLeave()
    {
        // Notices are alerts as well, so only the text tells that this one is the question about
        // leaving.
        return Client::asks() && Client::findText("Are you sure you want to exit the seminar room?");
    }
    static bool isOnAir() { return MyUserData::getInstance()->isSpeaker(); }
    void openChat()
    {
        // The chat may lie on another page of the room. The limit ends the search after four
        // swipes if the button never shows up.
        for (int pages = 0; pages < 4 && !client.shows(SkinConst::ChatInputButtonSkin()); ++pages)
            client.swipe(1);
        client.tap(SkinConst::ChatInputButtonSkin());
        letPass(600);
    }
    // Gives an empty text both for an empty field and when no field is visible.
    [[nodiscard]] static QString begunMessage()
    {
        const auto input = findVisible<QZTextInput>(Client::shown());
        return input ? input->text() : QString();
    }

    Guest client;
    // Controls are described by skins and looked up anew at each use, since windows come and go
    // within a test.
    const SkinClassSet endSpeaking = SkinConst::EndParticipationButtonSkin();
    const SkinClassSet joinIn = SkinConst::DialogParticipateButtonSkin();
    const SkinClassSet countdown = SkinConst::CountdownSkin();
    const SkinClassSet sendAnswers = SkinConst::FormEnqueteButtonSkin();
};

// Goes through the whole course for two windows: come on air, get the window, end speaking above
// it, and find the window still open.
TEST_F(WindowsOverTheRoom, whoIsOnAirCanEndItAboveAnyOfThem)
{
    for (const char* window : {"the poll asks \"Can you hear me?\"", "the questionnaire starts"}) {
        // The round before has ended speaking, so each one has to start with it again.
        client.play("Maria speaks");
        Client::await("the air", [this] { return canBeTouched(endSpeaking); });
        client.play(window);
        Client::await(window, [] { return QZMobileApplication::getInstance()->popupView() != nullptr; });
        letPass(500);
        ASSERT_TRUE(canBeTouched(endSpeaking)) << window;
        if (const auto field =
                findVisible<TextField>(Client::shown(), [](const auto& text) { return text.isEditable(); })) {
            // Puts the keyboard's upper edge 200 above the field, so that the field would be
            // covered: for one at 600 the keyboard begins at 400. Windows without an editable
            // field skip this part.
            const double top = field->toStage({0, 0}).y() - 200;
            client.stage->setFocus(field);
            client.stage->keyboardRaised({0, top, 700, 500});
            letPass(400);
            EXPECT_TRUE(canBeTouched(endSpeaking)) << "while the keyboard pushes the window up";
            client.stage->keyboardLowered();
            letPass(400);
        }
        client.tap(endSpeaking);
        client.answer();
        EXPECT_TRUE(waitFor([] { return !isOnAir(); })) << window;
        // Ending one's speech is no answer to the window, which has to remain.
        EXPECT_TRUE(QZMobileApplication::getInstance()->popupView()) << window << " is still to be answered";
    }
}

// The countdown comes first and the questionnaire second, yet the countdown stays in sight and the
// questionnaire waits below until it is over.
TEST_F(WindowsOverTheRoom, whoComesOnAirSeesItAndCanEndIt)
{
    play("Maria is called to the floor", countdown);
    client.play("the questionnaire starts");
    letPass(300);
    EXPECT_TRUE(client.shows(countdown)) << "nothing covers it";
    client.pressBack();
    EXPECT_TRUE(asksToLeave()) << "as everywhere in the room";
    // Declines to leave, so that the countdown can run out and the guest comes on air.
    client.answer(1);
    EXPECT_TRUE(waitFor([this] { return canBeTouched(endSpeaking); }));
    EXPECT_TRUE(client.shows(sendAnswers)) << "what waited below has come";
    client.tap(endSpeaking);
    client.answer();
    EXPECT_TRUE(waitFor([] { return !isOnAir(); }));
}

// Whoever was just about to tap something in the room must not accept an offer that has slipped
// under the finger.
TEST_F(WindowsOverTheRoom, takeNoTapThatWasMeantForWhatLayThereBefore)
{
    client.play("Maria is offered the floor");
    Client::await("the offer", [this] { return client.shows(joinIn); });
    const auto button = findSkin(Client::shown(), joinIn);
    for (int tap = 0; tap < 3; ++tap) {
        // Worked out again for each tap, as the window may still be moving. The presses come right
        // after the window appears, then 100 and 200 milliseconds later.
        const QPointF place = button->toStage(button->bounds().center());
        client.stage->pointerPressed(place);
        client.stage->pointerReleased(place);
        letPass(100);
    }
    EXPECT_TRUE(client.shows(joinIn)) << "the offer still waits for its answer";
}

TEST_F(WindowsOverTheRoom, askOneQuestionAtATime)
{
    client.pressBack();
    ASSERT_TRUE(asksToLeave());
    client.play("Maria is offered the floor");
    letPass(500);
    // The question was open before the offer came. Pressing back again has to show it above the
    // offer, not add a second one.
    client.pressBack();
    EXPECT_TRUE(asksToLeave()) << "above the offer";
    client.answer(1);
    letPass(500);
    client.tap(joinIn);
    Client::await("the air", isOnAir);
    letPass(500);
    // Had the second press left another question behind, it would come to light now that the offer
    // is gone.
    EXPECT_FALSE(Client::asks()) << "whether to leave, from long ago";

    client.play("the hosts notify \"Tea!\"");
    Client::await("the notice", Client::asks);
    client.pressBack();
    EXPECT_TRUE(asksToLeave());
    // Once leaving is declined, the notice that lay below has to be back, unread.
    client.answer(1);
    letPass(500);
    EXPECT_TRUE(Client::findText("Tea!"));
}

/// Whatever the hosts do meanwhile.
TEST_F(WindowsOverTheRoom, waitUntilWhoIsAskedWhetherToLeaveHasAnswered)
{
    client.pressBack();
    ASSERT_TRUE(asksToLeave());
    // Orders that open something and orders that close something are mixed, since either could
    // take the question away. The twelve run one after another without an answer, so their windows
    // pile up behind it.
    for (const char* order : {"the hosts notify \"Tea!\"", "the poll asks \"Can you hear me?\"", "the poll closes",
                              "Maria is offered the floor", "the questionnaire starts", "the questionnaire stops",
                              "the movie plays", "the movie stops", "Anna shares a desktop",
                              "Maria is called to the floor", "Maria speaks", "the hosts notify \"Cake!\""}) {
        client.play(order);
        letPass(500);
        EXPECT_TRUE(asksToLeave()) << order;
    }
    // The first question of all must still work after this, and lead out of the room.
    client.answer();
    Client::await("the way out", [this] { return !client.isAt<LiveScreen>(); });
}

TEST_F(WindowsOverTheRoom, keepTheLatestNoticesThatNobodyHasRead)
{
    // Has to agree with the client's own limit, which counts the notice being read along with
    // those that wait.
    constexpr int kept = 20;
    // Runs on across all calls of the work below, so each notice carries its own number as text.
    int sent = 0;
    expectSteadyWork(
        [&](int notices) {
            for (int i = 0; i < notices; ++i)
                client.seminar.center().broadcast("onNotice", Value::record({{"mess", ++sent}}));
            auto& server = *client.seminar.server().application("center").clients().front();
            // Counted before the ping is sent. The answer can only come after the client has
            // received the notices, as they travel ahead of the ping on the same connection.
            const int answered = server.answeredPings();
            server.ping();
            Client::await("the answer that follows them", [&] { return server.answeredPings() > answered; });
        },
        2000);
    EXPECT_TRUE(Client::findText(u"1"_s)) << "nothing takes the place of what is being read";
    client.answer();
    Client::await("the next", Client::asks);
    // With 20 kept, "1" is still being read, which leaves room for the latest 19. Had 2000 been
    // sent, those would be 1982 to 2000, and 2000 - 20 + 2 gives 1982 as the next one shown.
    EXPECT_TRUE(Client::findText(QString::number(sent - kept + 2)));
}

// Three notices are queued, and between two answers the guest must get a chance to tap his way to
// the exit. From then on the remaining notice has to hold back behind the question.
TEST_F(WindowsOverTheRoom, holdNobodyWhoHasNoBackKeyWhileNoticesGoOn)
{
    for (const char* text : {"Tea!", "Cake!", "Coffee!"})
        client.play(u"the hosts notify \"%1\""_s.arg(text));
    client.answer();
    client.tap(SkinConst::InfoButtonSkin());
    client.answer();
    client.tap(SkinConst::Exit2ButtonSkin());
    Client::await("the question", asksToLeave);
    letPass(2000);
    EXPECT_TRUE(asksToLeave());
}

TEST_F(WindowsOverTheRoom, countHowLongTheSeminarHasRun)
{
    client.tap(SkinConst::InfoButtonSkin());
    // Found by the English beginning of its text, so the test needs the client to run in that
    // language.
    const auto time = findVisible<QZLabel>(
        Client::shown(), [](const QZLabel& label) { return label.text().startsWith(u"Seminar Duration"); });
    ASSERT_TRUE(time);
    letPass(600);
    const QString before = time->text();
    // Two seconds are more than the clock needs to move on; only a change is checked, not the time
    // itself.
    letPass(2000);
    EXPECT_NE(time->text(), before);
}

/// They would speak there as if its own hosts did.
TEST_F(WindowsOverTheRoom, leaveTheNoticesOfOneSeminarOutOfTheNext)
{
    // Two notices: the first is being read when the seminar ends, the second still waits its turn.
    client.play("the hosts notify \"Tea!\"\nthe hosts notify \"Cake!\"");
    Client::await("the notice", Client::asks);
    client.play("the seminar ends");
    Client::await("the end", [this] { return client.isAt<LiveFinishScreen>(); });
    EXPECT_TRUE(Client::findText("Tea!")) << "still unread";

    client.play("the seminar begins");
    client.open();
    Client::await("the next seminar", [this] { return !client.isAt<LiveFinishScreen>(); });
    letPass(500);
    // Answers "Tea!", which was already open and may stay. The waiting "Cake!" must not follow it
    // into the next seminar.
    client.answer();
    letPass(2000);
    EXPECT_FALSE(Client::asks());
}

TEST_F(WindowsOverTheRoom, darkenAllOfTheRoomWhenTheDeviceIsTurned)
{
    client.pressBack();
    ASSERT_TRUE(asksToLeave());
    const QSize before = client.stage->bounds().size().toSize();
    // Turns the device and turns it back: 1280 x 720 would become 720 x 1280 and then 1280 x 720
    // again. A shade that keeps its first size would leave part of the stage bright in the first
    // round.
    for (const QSize size : {before.transposed(), before}) {
        client.resize(size);
        letPass(100);
        const auto shade = findVisible<ModalViewBackgroundSkin>(*client.stage);
        ASSERT_TRUE(shade);
        // Compared in the stage's coordinates, so a shade of the right size in the wrong place
        // fails as well.
        EXPECT_EQ(QRectF(shade->toStage({0, 0}), QSizeF(shade->width(), shade->height())), client.stage->bounds());
    }
}

// A visit to the background enters the room anew, and the server's questionnaire with it. It has
// to return while unanswered, stay away once answered, and return when it was started afresh.
TEST_F(WindowsOverTheRoom, doNotAskAgainWhatWasAnsweredBeforeAVisitElsewhere)
{
    const auto visitElsewhere = [this] {
        Client::toBackground();
        Client::toForeground();
        Client::await("the room", [this] { return client.isAt<LiveScreen>(); });
        letPass(600);
        // Clears away what else the new entry may have opened, before the test looks for the
        // questionnaire.
        client.closeWindows();
    };
    play("the questionnaire starts", sendAnswers);
    visitElsewhere();
    ASSERT_TRUE(client.shows(sendAnswers)) << "not answered yet";
    const auto form = QZMobileApplication::getInstance()->popupView();
    findVisible<TextField>(*form, [](const TextField& field) { return field.isEditable(); })->setText("Kyoto");
    // The button may lie below the visible part of the form, so the form is scrolled until a touch
    // would reach it, for at most 100 turns.
    for (int turns = 0; turns < 100 && !canBeTouched(sendAnswers); ++turns)
        client.stage->wheelTurned({client.stage->width() / 2, client.stage->height() / 2}, -1);
    client.tap(sendAnswers);
    client.answer();
    visitElsewhere();
    EXPECT_FALSE(client.shows(sendAnswers));
    // Ends the answered round, so that the next start counts as a new question and the earlier
    // answer no longer hides it.
    client.play("the questionnaire stops");
    play("the questionnaire starts", sendAnswers);  // the presenter asks anew
    visitElsewhere();
    EXPECT_TRUE(client.shows(sendAnswers));
}

// The text survives leaving the field, being asked about leaving and closing the input; only the
// cancel button throws it away.
TEST_F(WindowsOverTheRoom, keepAHalfWrittenMessage)
{
    openChat();
    client.type("Good eve");
    // The first press only takes the focus from the field. It needs a second one to ask about
    // leaving.
    client.pressBack();
    EXPECT_FALSE(Client::asks()) << "it leaves the field first";
    EXPECT_FALSE(client.stage->focus());
    client.pressBack();
    ASSERT_TRUE(asksToLeave());
    client.answer(1);
    letPass(500);
    openChat();
    EXPECT_EQ(begunMessage(), u"Good eve"_s);
    client.tap(SkinConst::CancelButtonSkin());
    letPass(500);
    openChat();
    EXPECT_EQ(begunMessage(), QString()) << "the user didn't want it";
}

// One way of leaving the room, with a name for the report and the step that starts it.
struct WayOut {
    const char* name;
    std::function<void(Guest&)> take;
};

// Gives the report the way's name, as a function object has nothing readable to print.
void PrintTo(const WayOut& way, std::ostream* out)
{
    *out << way.name;
}

// Inherits the constructor that enters the room, so every way out starts from there.
class EachWayOut : public WindowsOverTheRoom, public ::testing::WithParamInterface<WayOut> {};

// Whichever way is taken, no window may be left over for the screen that follows.
TEST_P(EachWayOut, closesAllOfThem)
{
    // Piles up the chat's input, a poll, an offer and a web page before the way out begins.
    openChat();
    client.play("the poll asks \"Ready?\"\nMaria is offered the floor");
    Client::await("the offer", [this] { return client.shows(joinIn); });
    WebBrowserFactory::show("https://example.com/tea");
    letPass(500);
    GetParam().take(client);
    // Some ways ask or tell something first. Whatever comes up is answered while waiting, until
    // the room's screen is gone.
    Client::await("the way on", [this] {
        if (Client::asks())
            client.answer();
        return !client.isAt<LiveScreen>();
    });
    letPass(600);
    const auto application = QZMobileApplication::getInstance();
    // Windows can be held in three places: as the current popup, in the stack of those below it,
    // and as the modal view. All three have to be empty.
    EXPECT_FALSE(application->popupView());
    EXPECT_TRUE(application->popupViewStack().empty());
    EXPECT_FALSE(application->modalView());
}

INSTANTIATE_TEST_SUITE_P(All, EachWayOut,
                         ::testing::Values(WayOut{"leaving", [](Guest& client) { client.pressBack(); }},
                                           WayOut{"end", [](Guest& client) { client.play("the seminar ends"); }},
                                           WayOut{"expulsion", [](Guest& client) { client.play("Maria leaves"); }},
                                           WayOut{"loss", [](Guest& client) { client.play("the center hangs up"); }},
                                           WayOut{"background", [](Guest&) { Client::toBackground(); }}));

}  // namespace
}  // namespace aulivo::testing

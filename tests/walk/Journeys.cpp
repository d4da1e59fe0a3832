/*
 * Scripts walks through a live seminar, each a function that gets a guest and a look. The script
 * tells the played gateway, center and presenters what to do through play, acts as the user with
 * taps, keys and typing, and names each state worth seeing by calling look. It waits in two ways:
 * Client::await stops for something that has to come true, letPass gives a fixed time to whatever
 * has no such sign. A seminar's settings are made before the guest opens or enters it. At the end
 * journeys() lists these functions by name and joins them with the recording and menu journeys.
 */
#include "walk/Journeys.h"

#include "media/PlayedDevices.h"
#include "mobile/controls.h"
#include "qstaff/LiveQstaffPanel.h"
#include "runtime/encoding/Digest.h"
#include "runtime/input/KeyEvent.h"
#include "runtime/kit/ScrollPane.h"
#include "screens/LiveFinishScreen.h"
#include "screens/LiveNameInputScreen.h"
#include "screens/LiveScreen.h"
#include "skins/SkinConst.h"
#include "support/waitFor.h"
#include "ui/QZTextInput.h"

namespace aulivo::testing {
namespace {

// Milliseconds that pass after a step which raises a notice, so that the next look shows the state
// itself and not the notice over it.
constexpr double noticeMs = 3500;  // until one has gone

// The refusal comes up as a question, so it has to be looked at before answer(), which leads on to
// the last screen. The gateway is told to refuse before open(), as the login follows from opening.
void loginIsRefused(Guest& client, const Look& look)
{
    client.play("the gateway refuses serviceLogin with \"The seminar has moved to another day.\"");
    client.open();
    Client::await("the refusal", Client::asks);
    look("refused");
    client.answer();
    Client::await("the last screen", [&] { return client.isAt<LiveFinishScreen>(); });
    look("finish");
}

// The silent gateway keeps the login from ending, so there is no event to await and fixed times
// have to do. The back key then brings up the question, which stays unanswered.
void loginTakesLong(Guest& client, const Look& look)
{
    client.play("the gateway falls silent");
    client.open();
    letPass(700);
    look("overlay");
    client.pressBack();
    letPass(400);
    look("ask");
}

// Goes through a wrong password and the right one to the name's screen, and there tries to enter
// without a name.
void password(Guest& client, const Look& look)
{
    // The setting holds the SHA-1 digest of the password, not the word, so "secret" typed below
    // matches and "wrong" does not.
    client.seminar.settings().set("passwordHash", digest::sha1("secret"));
    client.open();
    Client::await("the window", [&] { return client.shows(SkinConst::CloseButtonSkin()); });
    letPass(400);
    look("asked");
    client.type("wrong");
    client.pressKey(KeyEvent::Enter);
    letPass(100);
    look("wrong");
    // The second attempt goes into the same window, which a wrong password leaves open.
    client.type("secret");
    client.pressKey(KeyEvent::Enter);
    Client::await("the name's screen", [&] { return client.isAt<LiveNameInputScreen>(); });
    letPass(400);
    look("name");
    client.tap(SkinConst::EnterButtonSkin());
    letPass(400);
    look("no name");
    // Entering without a name has brought up a message. It has to be answered first, or the back
    // key would meet the message instead of the name's screen.
    client.answer();
    client.pressBack();
    letPass(400);
    look("leave");
}

// Puts one overlong title into the places that show it: the answer to a typed key, the name's
// screen and a recording's description.
void longTitle(Guest& client, const Look& look)
{
    // The text mixes words parted by spaces with Japanese that has none, so lines have to break in
    // both ways. The blank at its end keeps the four copies apart.
    const QString title =
        u"Wie wir einen Seminarclient bauen: セミナーのクライアントを一から作るための長い長い道のり "_s.repeated(4);
    // The client needs the address of the played gateway before a key can be looked up there.
    client.openSettings(0);
    client.type(client.seminar.gateway().address());
    client.closeWindows();
    // A line break parts instructions in play, so simplified() folds this text into one line. It
    // runs before arg() puts the title in, which therefore stays as it is. The title holds no
    // quotation marks and needs no escaping.
    const QString seminar =
        uR"({"code": 1, "title": "%1", "seminarStartedAt": "2027-01-15 19:00:00", "seminarTimeZoneLabel": "+9:00",
             "seminarEndedAt": "2027-01-15 20:30:00", "seminarCurtainedAt": "2027-01-15 18:45:00"})"_s.simplified();
    client.play(u"the gateway answers getMobileLiveUriByPassCode with "_s + seminar.arg(title));
    client.tap(Client::keyButton());
    letPass(600);
    client.type(u"10000002"_s);
    client.pressKey(KeyEvent::Enter);
    letPass(800);
    look("before the start");
    // From here on the seminar itself bears the title, both as its name and as the caption above
    // the name's field.
    client.seminar.settings().set("title", title);
    client.seminar.settings().set("userNameInputCaption", title);
    client.open();
    Client::await("the name's screen", [&] { return client.isAt<LiveNameInputScreen>(); });
    letPass(600);
    look("name");
    client.seminar.library().add(u"recording"_s, {}, Value::record({{"title", title}, {"description", title}}));
    client.openContent(u"recording"_s);
    Client::await("the description", [&] { return client.isDescribed(); });
    letPass(600);
    look("description");
}

// The center is silent from the start, so the connection begun after the name was entered stays
// pending and can be looked at.
void enteringFails(Guest& client, const Look& look)
{
    client.play("the center falls silent at connect");
    client.open();
    client.enterName();
    letPass(1500);
    look("entering");
    // Hanging up turns the endless wait into a failure that can be awaited.
    client.play("the center hangs up");
    Client::await("the failure", Client::asks);
    letPass(800);
    look("failure");
}

// Meets the questions for camera and microphone one after the other: the first is answered with
// choice 1, the second turned away by the back key. The room opens even so.
void permission(Guest& client, const Look& look)
{
    client.play("Anna presents");
    client.open();
    Client::await("the name's screen", [&] { return client.isAt<LiveNameInputScreen>(); });
    client.type("Maria");
    client.tap(SkinConst::EnterButtonSkin());
    letPass(700);
    look("camera");
    client.answer(1);
    letPass(700);
    client.pressKey(Qt::Key_Tab);
    letPass(100);
    look("microphone");
    client.pressBack();
    Client::await("the room", [&] { return client.isAt<LiveScreen>(); });
    letPass(1000);
    look("refused");
    client.closeWindows();
    // Maria is the guest, by the name typed above. She is put on the air here although the devices
    // were refused.
    client.play("Maria speaks");
    letPass(1500);
    look("speaking");
}

// Sends the first questionnaire empty to see what it says about missing answers, then passes it
// over with the back key. Both questionnaires are arranged before open(), since they are handed to
// those who log in.
void questionnaires(Guest& client, const Look& look)
{
    client.play("those who log in get a questionnaire before\nthose who log in get a questionnaire after");
    client.open();
    client.awaitQuestionnaire();
    look("before");
    // Nothing has been filled in, so sending fails. The notice about it has to go before the
    // marked field can be seen.
    client.tap(SkinConst::FormEnqueteButtonSkin());
    letPass(noticeMs);
    client.stage->wheelTurned({client.stage->width() / 2, client.stage->height() / 2}, 15);  // back to the red field
    letPass(1000);
    look("missing");
    client.pressBack();
    letPass(500);
    look("passed over");
}

// No presenter is played, so the room stays without a picture. The walk then leaves by the back
// key, through the question, to the last screen.
void nobodyOnAir(Guest& client, const Look& look)
{
    client.seminar.settings().set("audienceRemarksOption", "0");
    client.enterRoom();
    letPass(500);
    look("nobody");
    client.pressBack();
    letPass(400);
    look("leave");
    client.answer();
    Client::await("the last screen", [&] { return client.isAt<LiveFinishScreen>(); });
    letPass(500);
    look("finish");
}

/// What the README begins with.
void cover(Guest& client, const Look& look)
{
    client.seminar.settings().set("audienceRemarksOption", "0");
    client.play("Anna presents\nBen joins\nCarla joins");
    client.enterRoom();
    // Played once the guest is in the room, so drawing and remarks arrive as news. The line is a
    // shallow bend: its middle point lies 190 from either end across and 50 off their height.
    client.play(
        "the board shows page 2\n"
        "the board shows the line [[60, 150], [250, 200], [440, 150]]\n"
        "the board shows the text \"This is where we are\"\n"
        "Anna says \"Welcome! We begin with the plan.\"\n"
        "Ben says \"Good evening from Kyoto\"\n"
        "Carla says \"I can hear you well\"");
    letPass(3000);
    look("room");
}

// Sits in the audience while the presenter's side changes: speaker, absence, camera off, desktop
// and movie. Each look depends on the state that the steps before have left, so the order matters.
void followTheSeminar(Guest& client, const Look& look)
{
    client.seminar.settings().set("customAreaList", Value::list({1, 2}));
    client.seminar.settings().set("audienceRemarksOption", "0");
    client.play("Anna presents\nBen joins");
    client.enterRoom();
    client.play(
        "Anna says \"Welcome to our seminar! We begin with the plan.\"\n"
        "Ben says \"Good evening from Kyoto\"");
    letPass(2500);
    look("presenter");
    // Phones are swiped from page to page, other devices switch layouts in the next loop. The
    // device is tested in the loops' conditions, so just one of the two runs.
    for (int page = 1; page <= 4 && client.isPhone(); ++page) {
        client.swipe(1);
        letPass(800);
        look(u"page %1"_s.arg(page));
    }
    for (int layout = 1; layout <= 3 && !client.isPhone(); ++layout) {
        client.tap(SkinConst::LayoutSwitchingButtonSkin());
        letPass(1000);
        look(u"layout %1"_s.arg(layout));
    }
    client.showPeople();
    client.play("Ben gets ready to speak\nBen speaks");
    letPass(2500);
    look("speaker");
    client.play("Anna goes away");
    letPass(800);
    look("presenter away");
    // Anna has to be back and the speaker gone before she hides. Otherwise the look would show her
    // absence or Ben, not a camera that is off.
    client.play("Anna comes back\nthe speaker stops\nAnna hides");
    letPass(1200);
    look("camera off");
    client.play("Anna appears\nAnna shares a desktop");
    letPass(3000);
    look("desktop");
    client.play("the desktop closes\nthe movie plays");
    letPass(3000);
    look("movie");
    client.play("the movie ends\nthe movie stops");
    letPass(2500);  // the picture goes on with the next key frame
    look("movie over");
}

// Takes the guest from asking for the floor through offer, call and countdown to speaking, then
// through polls and a questionnaire.
void takePart(Guest& client, const Look& look)
{
    client.play("Anna presents");
    // Unlike enterRoom(), this leaves the window for camera and microphone open to be looked at,
    // hence closeWindows() below.
    client.enterRoomWithWindows();
    letPass(1500);
    look("camera and microphone");
    client.closeWindows();
    letPass(500);
    client.tap(SkinConst::AudienceRemarkRequestButtonSkin());
    letPass(500);
    look("asking");
    client.answer();
    letPass(500);
    look("asked");
    client.play("Maria is offered the floor");
    letPass(700);
    look("offer");
    // The offer has to be accepted before the call to the floor, which starts the countdown.
    client.tap(SkinConst::DialogParticipateButtonSkin());
    client.play("Maria is called to the floor");
    letPass(1000);
    look("countdown");
    // With the second before it, eight seconds after the call: enough for the countdown to run
    // out.
    letPass(7000);
    look("speaking");
    client.play("the speaker stops");
    letPass(noticeMs);
    client.play("the poll asks \"Can you hear me?\"");
    letPass(700);
    look("poll");
    client.play("Maria answers YES\nthe poll shows the answers");
    letPass(700);
    look("answers");
    // Forty guests over sixteen choices give uneven results: guest 17 answers 17 % 16 + 1 = 2,
    // choices 1 to 8 get three answers each and 9 to 16 get two.
    client.play("the poll asks \"Which one?\" with 16 choices");
    for (int guest = 0; guest < 40; ++guest)
        client.play(u"Guest%1 answers %2"_s.arg(guest).arg(guest % 16 + 1));
    client.play("the poll shows the answers");
    letPass(700);
    look("many answers");
    client.play("the poll closes\nthe poll hides the answers\nthe questionnaire starts");
    letPass(700);
    look("questionnaire");
    client.pressBack();
    letPass(500);
    look("leave?");
    // Choice 1 stays in the room, so the same questionnaire is there again. A plain answer() would
    // leave.
    client.answer(1);
    letPass(500);
    look("questionnaire again");
    client.play("the questionnaire stops");
    letPass(noticeMs);
    client.tap(SkinConst::InfoButtonSkin());
    letPass(500);
    look("information");
}

/// What lies over what when all of it comes at once.
void allAtOnce(Guest& client, const Look& look)
{
    client.play("Anna presents");
    client.enterRoom();
    // Both come in one go and the offer isn't answered, so the two windows have to share the
    // screen.
    client.play("Maria is offered the floor\nthe questionnaire starts");
    letPass(700);
    look("offer above questionnaire");
    client.pressBack();
    letPass(500);
    look("leave?");
    // The call arrives while the question about leaving is still open, so the countdown begins
    // below it.
    client.play("Maria is called to the floor");
    letPass(700);
    look("countdown below question");
    // Choice 1 stays. The wait then covers the rest of the countdown, and the questionnaire is met
    // again on the air.
    client.answer(1);
    letPass(4000);
    look("questionnaire on air");
    client.tap(SkinConst::EndParticipationButtonSkin());
    letPass(500);
    look("end speaking?");
    client.answer(1);
    client.play("the poll asks \"Can you hear me?\"");
    letPass(700);
    look("poll on air");
    client.closeWindows();
    client.play("the questionnaire stops");
    letPass(noticeMs);
    client.tap(SkinConst::InfoButtonSkin());
    letPass(500);
    look("information on air");
    client.tapAt(0.5, 0.9);
    letPass(500);
    client.tap(SkinConst::MicCameraSettingButtonSkin());
    letPass(500);
    look("settings on air");
    client.closeWindows();
    client.play("the hosts notify \"We go on in ten minutes.\"");
    Client::await("the notice", Client::asks);
    look("notice on air");
    client.pressBack();
    letPass(500);
    look("leave on air?");
}

/// Without camera and microphone.
void takePartUnseen(Guest& client, const Look& look)
{
    // Both lists are emptied and the devices put in place before the guest enters, so the window
    // for camera and microphone finds nothing to offer.
    const auto devices = std::make_shared<PlayedDevices>();
    devices->pluggedIn.clear();
    devices->pluggedInMicrophones.clear();
    CaptureDevices::setInstance(devices);
    client.play("Anna presents");
    client.enterRoomWithWindows();
    letPass(500);
    look("camera and microphone");
    client.closeWindows();
    client.play("Maria speaks");
    letPass(1500);
    look("speaking");
}

// Follows a notice's link by answering it, then loses the place in the room to a second login
// under the guest's own name.
void notices(Guest& client, const Look& look)
{
    client.seminar.settings().set("audienceRemarksOption", "0");
    client.play("Anna presents");
    client.enterRoom();
    // There is no line break between the two literals, so the link belongs to the notice and isn't
    // an instruction of its own.
    client.play(
        "the hosts notify \"We go on in ten minutes. Have a cup of tea, and see you soon!\" "
        "with the link https://example.com/tea");
    Client::await("the notice", Client::asks);
    look("notice");
    client.answer();
    letPass(800);
    look("link");
    client.closeWindows();
    client.play("Maria logs in elsewhere");
    letPass(1000);
    look("logged in elsewhere");
}

/// The staff's panel lets the room go on below it.
void staff(Guest& client, const Look& look)
{
    client.seminar.settings().set("audienceRemarksOption", "0");
    client.play("Anna presents\nBen joins");
    client.enterRoom();
    client.showPeople();
    client.play("Ben gets ready to speak\nBen speaks");
    letPass(2500);
    client.openStaffPanel();
    const auto panel = findVisible<LiveQstaffPanel>(Client::shown());
    // Looks for the pane anew at each call and knows it by its content, as other panes may be on
    // the screen. It returns false where the panel lies in none, which callers may ignore.
    const auto scrollTo = [&](double y) {
        const auto pane = findVisible<ScrollPane>(
            Client::shown(), [&](const ScrollPane& candidate) { return candidate.content() == panel; });
        if (pane)
            pane->setScrollPosition(y);
        letPass(200);
        return pane != nullptr;
    };
    letPass(1200);
    look("panel");
    // The panel's full height is further than it can be scrolled, so this relies on the pane to
    // stop at its end. Without a pane the look is left out, since it would show nothing new.
    if (scrollTo(panel->height()))
        look("panel's end");
    const auto input = findVisible<QZTextInput>(*panel);
    // Stops one field's height above the field's parent, so that the field isn't pressed against
    // the upper edge.
    scrollTo(input->parent()->y() - input->height());
    // The key has to stand in the field before "debug" is tapped.
    input->setText(LiveQstaffPanel::DEVELOPPER_KEY);
    client.tapLabel("debug");
    letPass(500);
    look("tests");
    client.answer(2);
    letPass(500);
    // The panel's X is at its top, out of sight after scrolling down to the field.
    scrollTo(0);
    client.tapLabel("X");
    letPass(200);
    look("closed");
}

// The guest is put out from the other side, not by a key of its own. The questionnaire for
// afterwards comes up only when the message has been answered.
void expelled(Guest& client, const Look& look)
{
    client.seminar.settings().set("audienceRemarksOption", "0");
    client.play("Anna presents\nthose who log in get a questionnaire after");
    client.enterRoom();
    client.play("Maria leaves");
    letPass(1000);
    look("expelled");
    client.answer();
    client.awaitQuestionnaire();
    look("questionnaire after");
}

// Here the center hangs up on a guest already in the room, not on one still entering. The last
// screen is only awaited: the walk checks that the way leads there.
void connectionLost(Guest& client, const Look& look)
{
    client.seminar.settings().set("audienceRemarksOption", "0");
    client.play("Anna presents");
    client.enterRoom();
    letPass(500);
    client.play("the center hangs up");
    Client::await("the alert", Client::asks);
    letPass(300);
    look("lost");
    client.answer();
    Client::await("the last screen", [&] { return client.isAt<LiveFinishScreen>(); });
}

}  // namespace

// Both lists are built at the first call and live until the process ends, so the reference stays
// valid for callers.
const std::vector<Journey>& journeys()
{
    static const std::vector<Journey> live = {
        {"login refused", loginIsRefused},
        {"login", loginTakesLong},
        {"password", password},
        {"long title", longTitle},
        {"entering", enteringFails},
        {"permission", permission},
        {"before", questionnaires},
        {"cover", cover},
        {"room", nobodyOnAir},
        {"seminar", followTheSeminar},
        {"taking part", takePart},
        {"all at once", allAtOnce},
        {"taking part unseen", takePartUnseen},
        {"notices", notices},
        {"staff", staff},
        {"expelled", expelled},
        {"lost", connectionLost},
    };
    // Joined once: the live journeys first, then those into recordings, then the menu's. The loop
    // goes over pointers, which spares copies of the two vectors.
    static const std::vector<Journey> all = [] {
        std::vector<Journey> joined = live;
        for (const auto* others : {&recordingJourneys(), &menuJourneys()})
            joined.insert(joined.end(), others->begin(), others->end());
        return joined;
    }();
    return all;
}

}  // namespace aulivo::testing

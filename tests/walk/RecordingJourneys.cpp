/*
 * Leads a guest through recordings and a document and calls look with a name at each state worth
 * seeing. Every journey fills the shelf first, then opens content by its name and goes on from
 * there, so its steps depend on all those before them. Events of uncertain length are awaited by a
 * condition, while fixed pauses let the screen settle before a look. The functions are reached
 * through the table at the end, which pairs each with its name.
 */
#include "components/player/PlayerBar.h"
#include "components/questionnaires/FormEnqueteTextArea.h"
#include "components/video/OndemandSharingSeatComponent.h"
#include "mobile/controls.h"
#include "ondemand/timeline/OndemandTimelineManager.h"
#include "runtime/input/KeyEvent.h"
#include "screens/LiveFinishScreen.h"
#include "skins/SkinConst.h"
#include "support/waitFor.h"
#include "walk/Journeys.h"

namespace aulivo::testing {
namespace {

std::shared_ptr<OndemandTimelineManager> clock()
{
    return OndemandTimelineManager::getInstance();
}

/// The bar comes with a tap and would leave after three seconds.
void keepBar(const Guest& client, bool stays = true)
{
    // The tap is sent only where no bar is visible, so this can be called again at any point of a
    // journey.
    if (!findVisible<PlayerBar>(Guest::shown()))
        client.tap(*client.screen());
    // With stays false the bar is released and its three seconds can run out; callers then let
    // 3600 ms pass, which leaves 600 ms for it to go.
    findVisible<PlayerBar>(Guest::shown())->setForceShowMode(stays);
    letPass(600);
}

// The manager counts in milliseconds, so goTo(1, 27) asks for 27000 in scene 1. The pause lets the
// room catch up with the jump.
void goTo(int scene, int seconds)
{
    clock()->changeScene(scene, seconds * 1000);
    letPass(1500);
}

// The places given to goTo fit what the recording holds there, so changing its scenes means
// changing these numbers too.
void watchRecording(Guest& client, const Look& look)
{
    client.fillShelf();
    client.openContent(u"recording"_s);
    Client::await("the description", [&] { return client.isDescribed(); });
    letPass(400);
    look("description");
    client.start();
    Client::await("the room", [&] { return client.isInRoom(); });
    keepBar(client);
    letPass(900);
    look("begins");
    goTo(0, 25);
    look("speaker");
    client.tap(SkinConst::ListSkin());
    letPass(600);
    look("chapters");
    // The same button puts the list away again, so it doesn't cover what is tapped next.
    client.tap(SkinConst::ListSkin());
    letPass(600);
    keepBar(client);
    client.tap(SkinConst::CameraButtonSkin());
    letPass(600);
    look("video choice");
    client.tap(SkinConst::MicButtonSkin());
    letPass(600);
    look("sound choice");
    client.tap(SkinConst::MicButtonSkin());
    goTo(1, 27);
    look("presenter away");
    goTo(1, 42);
    look("movie");
    // The second look comes 2.5 seconds on, so the two together tell whether the movie moves.
    letPass(2500);
    look("movie later");
    goTo(2, 8);
    // The desktop may be on another page, so the guest turns until its seat is visible.
    client.turnTo([] { return findVisible<OndemandSharingSeatComponent>(Client::shown()) != nullptr; });
    letPass(1500);
    look("desktop");
    keepBar(client, false);
    letPass(3600);
    look("no bar");
    keepBar(client);
    client.tap(SkinConst::PauseSkin());
    letPass(500);
    look("paused");
    // Going back leads to the description, from which start enters the same recording once more.
    client.pressBack();
    client.start();
    Client::await("the room", [&] { return client.isInRoom(); });
    keepBar(client);
    letPass(400);
    look("resumed");
    client.tap(SkinConst::CompleteButtonSkin());
    Client::await("the last screen", [&] { return client.isAt<LiveFinishScreen>(); });
    letPass(400);
    look("finish");
}

/// Pages of phones, layouts of tablets.
void turnPages(Guest& client, const Look& look)
{
    client.fillShelf();
    client.enter(u"recording"_s);
    keepBar(client);
    goTo(1, 6);
    const bool isPhone = Client::isPhone();
    // The names must follow the order of the steps: three swipes on a phone reach board, chat and
    // banner, three taps on a tablet reach people, large board and all. The page shown at first
    // gets no look.
    for (const char* page :
         {isPhone ? "board" : "people", isPhone ? "chat" : "large board", isPhone ? "banner" : "all"}) {
        if (isPhone)
            client.swipe(1);
        else
            client.tap(SkinConst::LayoutSwitchingButtonSkin());
        letPass(800);
        look(QString::fromLatin1(page));
    }
}

void guardedRecording(Guest& client, const Look& look)
{
    client.fillShelf();
    client.openContent(u"guarded"_s);
    Client::await("the password", [&] { return client.shows(SkinConst::CloseButtonSkin()); });
    letPass(400);
    look("password");
    client.type("wrong");
    client.pressKey(KeyEvent::Enter);
    letPass(600);
    look("wrong password");
    // The prompt is still open after the wrong password, so the right one is typed without opening
    // the content again.
    client.type("open");
    client.pressKey(KeyEvent::Enter);
    Client::await("the description", [&] { return client.isDescribed(); });
    letPass(400);
    look("description");
    client.start();
    client.awaitQuestionnaire();
    look("questionnaire before");
    findVisible<FormEnqueteTextArea>(Client::shown())->textField()->setText(u"Kyoto"_s);  // the rest may stay open
    client.tap(SkinConst::FormEnqueteButtonSkin());
    client.answer();
    letPass(400);  // the sheet slides out
    client.enterName();
    Client::await("the room", [&] { return client.isInRoom(); });
    client.pressBack();
    client.awaitQuestionnaire();
    look("questionnaire after");
    // The second questionnaire can be left unanswered, and going back from it ends at the
    // description.
    client.pressBack();
    Client::await("the description", [&] { return client.isDescribed(); });
}

void refusedRecordings(Guest& client, const Look& look)
{
    client.fillShelf();
    client.openContent(u"private"_s);
    Client::await("the refusal", Client::asks);
    letPass(400);
    look("not public");
    client.answer();
    client.openContent(u"broken"_s);
    client.start();
    Client::await("the failure", Client::asks);
    letPass(400);
    look("data lost");
    client.answer();
    // Played only now, since the broken recording before it had to get as far as its data.
    client.play("the recordings refuses connect with FULL_ONDEMAND");
    client.openContent(u"recording"_s);
    client.start();
    // Short enough to look while the client is still entering, before the refusal is shown.
    letPass(100);
    look("entering");
    Client::await("the failure", Client::asks);
    letPass(400);
    look("full");
}

void loseRecording(Guest& client, const Look& look)
{
    client.fillShelf();
    client.enter(u"recording"_s);
    letPass(800);
    // The guest is already in the room, so this is the loss of a running connection and not a
    // refused one.
    client.play("the recordings hangs up");
    Client::await("the alert", Client::asks);
    letPass(400);
    look("lost");
}

void staffAtRecording(Guest& client, const Look& look)
{
    client.fillShelf();
    client.enter(u"recording"_s);
    goTo(0, 25);
    client.openStaffPanel();
    letPass(1200);
    look("panel");
    client.tapLabel("X");
    letPass(700);  // the bar slides in
    look("closed");
}

void readDocument(Guest& client, const Look& look)
{
    client.fillShelf();
    client.openContent(u"document"_s);
    Client::await("the description", [&] { return client.isDescribed(); });
    letPass(400);
    look("description");
    client.start();
    Client::await("the room", [&] { return client.isInRoom(); });
    keepBar(client);
    letPass(300);
    look("page");
    client.tap(SkinConst::DocumentNextButtonSkin());
    letPass(700);
    look("next page");
    for (int i = 0; i < 2; ++i) {  // to a page that isn't empty in its middle
        client.tap(SkinConst::DocumentBackButtonSkin());
        letPass(700);
    }
    // Two taps without a pause between them count as one double tap, which enlarges the page.
    client.tap(*client.screen());
    client.tap(*client.screen());
    letPass(700);
    look("enlarged");
    keepBar(client, false);
    letPass(3600);
    look("no bar");
}

}  // namespace

// The table is built at the first call and lives until the program ends, so the reference stays
// valid. A new journey needs an entry here, as its function can't be seen from outside.
const std::vector<Journey>& recordingJourneys()
{
    static const std::vector<Journey> all = {
        {"recording", watchRecording},
        {"recording pages", turnPages},
        {"recording guarded", guardedRecording},
        {"recording refused", refusedRecordings},
        {"recording lost", loseRecording},
        {"recording staff", staffAtRecording},
        {"document", readDocument},
    };
    return all;
}

}  // namespace aulivo::testing

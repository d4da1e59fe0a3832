#include "components/player/PlayerBar.h"
#include "mobile/controls.h"
#include "ondemand/OndemandCore.h"
#include "ondemand/timeline/OndemandTimelineManager.h"
#include "runtime/input/KeyEvent.h"
#include "screens/LiveFinishScreen.h"
#include "screens/contents/DocumentDescriptionScreen.h"
#include "screens/contents/DocumentScreen.h"
#include "screens/contents/OndemandDescriptionScreen.h"
#include "screens/contents/OndemandNameInputScreen.h"
#include "screens/contents/OndemandScreen.h"
#include "service/contents/Shelf.h"
#include "skins/SkinConst.h"
#include "support/waitFor.h"
#include "walk/Journeys.h"

namespace aulivo::testing {
namespace {

std::shared_ptr<OndemandTimelineManager> clock()
{
    return OndemandTimelineManager::getInstance();
}

/// Opens a content of the service as its link does.
void openContent(Guest& client, const QString& key)
{
    service::shelf::fill(client.seminar.library());
    Client::await("the streams", [&] { return client.seminar.library().areStreamsReady(); });
    const QString type = key == u"document" ? u"whiteboardinfo"_s : u"ondemandinfo"_s;
    client.Client::open(client.seminar.gateway().invocation(type, key));
}

void enterRecording(Guest& client, const QString& key = u"recording"_s)
{
    openContent(client, key);
    Client::await("the description", [&] { return client.isAt<OndemandDescriptionScreen>(); });
    client.tap(SkinConst::DetailViewingButtonSkin());
    Client::await("the room", [&] { return client.isAt<OndemandScreen>() && clock()->isPlaying(); });
}

/// The bar comes with a tap and would leave after three seconds.
void keepBar(const Guest& client, bool stays = true)
{
    if (!findVisible<PlayerBar>(Guest::shown()))
        client.tap(*client.screen());
    findVisible<PlayerBar>(Guest::shown())->setForceShowMode(stays);
    letPass(600);
}

void goTo(int scene, int seconds)
{
    clock()->changeScene(scene, seconds * 1000);
    letPass(1500);
}

void watchRecording(Guest& client, const Look& look)
{
    openContent(client, u"recording"_s);
    Client::await("the description", [&] { return client.isAt<OndemandDescriptionScreen>(); });
    letPass(400);
    look("description");
    client.tap(SkinConst::DetailViewingButtonSkin());
    Client::await("the room", [&] { return client.isAt<OndemandScreen>() && clock()->isPlaying(); });
    keepBar(client);
    letPass(900);
    look("begins");
    goTo(0, 25);
    look("speaker");
    client.tap(SkinConst::ListSkin());
    letPass(600);
    look("chapters");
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
    letPass(2500);
    look("movie later");
    goTo(2, 8);
    look("desktop");
    keepBar(client, false);
    letPass(3600);
    look("no bar");
    keepBar(client);
    client.tap(SkinConst::PauseSkin());
    letPass(500);
    look("paused");
    client.pressBack();
    Client::await("the description", [&] { return client.isAt<OndemandDescriptionScreen>(); });
    client.tap(SkinConst::DetailViewingButtonSkin());
    Client::await("the room", [&] { return client.isAt<OndemandScreen>() && clock()->isPlaying(); });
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
    enterRecording(client);
    keepBar(client);
    goTo(1, 6);
    const bool isPhone = Client::isPhone();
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
    openContent(client, u"guarded"_s);
    Client::await("the password", [&] { return client.shows(SkinConst::CloseButtonSkin()); });
    letPass(400);
    look("password");
    client.type("wrong");
    client.pressKey(KeyEvent::Enter);
    letPass(600);
    look("wrong password");
    client.type("open");
    client.pressKey(KeyEvent::Enter);
    Client::await("the description", [&] { return client.isAt<OndemandDescriptionScreen>(); });
    letPass(400);
    look("description");
    client.tap(SkinConst::DetailViewingButtonSkin());
    Client::await("the questionnaire", [&] { return client.shows(SkinConst::FormEnqueteButtonSkin()); });
    letPass(400);
    look("questionnaire");
    client.pressBack();
}

void refusedRecordings(Guest& client, const Look& look)
{
    openContent(client, u"private"_s);
    Client::await("the refusal", Client::asks);
    letPass(400);
    look("not public");
    client.answer();
    openContent(client, u"broken"_s);
    Client::await("the description", [&] { return client.isAt<OndemandDescriptionScreen>(); });
    client.tap(SkinConst::DetailViewingButtonSkin());
    Client::await("the failure", Client::asks);
    letPass(400);
    look("data lost");
    client.answer();
    client.play("the recordings refuses connect with FULL_ONDEMAND");
    openContent(client, u"recording"_s);
    Client::await("the description", [&] { return client.isAt<OndemandDescriptionScreen>(); });
    client.tap(SkinConst::DetailViewingButtonSkin());
    letPass(100);
    look("entering");
    Client::await("the failure", Client::asks);
    letPass(400);
    look("full");
}

void loseRecording(Guest& client, const Look& look)
{
    enterRecording(client);
    letPass(800);
    client.play("the recordings hangs up");
    Client::await("the alert", Client::asks);
    letPass(400);
    look("lost");
}

void staffAtRecording(Guest& client, const Look& look)
{
    enterRecording(client);
    goTo(0, 25);
    client.openStaffPanel();
    letPass(1200);
    look("panel");
    client.tapLabel("X");
    letPass(400);
    look("closed");
}

void readDocument(Guest& client, const Look& look)
{
    openContent(client, u"document"_s);
    Client::await("the description", [&] { return client.isAt<DocumentDescriptionScreen>(); });
    letPass(400);
    look("description");
    client.tap(SkinConst::DetailViewingButtonSkin());
    Client::await("the room", [&] { return client.isAt<DocumentScreen>(); });
    keepBar(client);
    letPass(300);
    look("page");
    client.tap(SkinConst::DocumentNextButtonSkin());
    letPass(700);
    look("next page");
    client.tap(*client.screen());
    client.tap(*client.screen());
    letPass(700);
    look("enlarged");
    keepBar(client, false);
    letPass(3600);
    look("no bar");
}

}  // namespace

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

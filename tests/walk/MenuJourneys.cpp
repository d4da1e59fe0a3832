/*
 * Walks through what the main menu leads to: the settings, accounts with their contents, and the
 * check of the network. The scripts make servers fall silent or fail to hold a state long enough
 * to look at it, and let them recover before going on. The login is shared through QidAuthManager,
 * so a script logs out before it takes another account. Results of the check aren't measured but
 * handed to CheckerCore by finishCheck(), which gives the same pictures each time.
 */
#include "account/QidHideSpinner.h"
#include "account/login/QidAuthManager.h"
#include "app/MobileLanguageManager.h"
#include "checker/CheckerCore.h"
#include "checker/CheckerCoreEvent.h"
#include "checker/CheckerScreen.h"
#include "mobile/controls.h"
#include "runtime/kit/Picker.h"
#include "skins/SkinConst.h"
#include "support/waitFor.h"
#include "walk/Journeys.h"

namespace aulivo::testing {
namespace {

// The gateway falls silent only after its address has been entered, so the login hangs and the
// busy state can be seen.
void settings(Guest& client, const Look& look)
{
    client.tap(SkinConst::SettingButtonSkin());
    letPass(300);
    look("settings");
    client.openSettings(0);
    look("server");
    client.type(client.seminar.gateway().address());
    client.openSettings(1);
    look("account");
    client.play("the gateway falls silent");
    client.enterAccount("petra", "cocoa");
    letPass(300);
    look("busy");
    client.play("the gateway recovers");
}

// Meets two kinds of failure: first an address that leads nowhere, then a gateway that answers but
// turns the account down. After that two accounts show the same settings page in different states.
void account(Guest& client, const Look& look)
{
    client.openSettings(0);
    client.type("no address");
    client.openSettings(1);
    client.enterAccount("petra", "cocoa");
    letPass(700);
    look("failed");
    client.openSettings(0);
    client.type(client.seminar.gateway().address());
    client.openSettings(1);
    client.enterAccount("petra", "tea");
    letPass(700);
    look("refused");
    client.login(service::knownAccounts().back());
    client.openSettings(1);
    look("contracts");
    // The next account can be taken only when this one is logged out.
    QidAuthManager::getInstance()->requestLogout();
    client.login(service::knownAccounts().front());
    look("menu");
    client.openSettings(1);
    look("logged in");
}

void contents(Guest& client, const Look& look)
{
    // Logs in and opens the account's list. The first pause gives the spinner time to appear;
    // without it the wait for its absence could end before loading has begun.
    const auto openList = [&](const service::Account& account) {
        client.login(account);
        client.tap(Client::contentsButton());
        letPass(300);
        Client::await("the list", [] { return !findVisible<QidHideSpinner>(Client::shown()); });
        letPass(300);
    };
    // Opens the content whose label begins with the given words. The label found by the condition
    // is kept and tapped, so it needn't be searched for again.
    const auto describe = [&](const QString& title) {
        std::shared_ptr<QZLabel> label;
        Client::await("the content", [&] {
            label = findVisible<QZLabel>(Client::shown(),
                                         [&](const QZLabel& shown) { return shown.text().startsWith(title); });
            return label != nullptr;
        });
        client.tap(*label);
        letPass(400);
    };
    openList(service::knownAccounts().back());
    look("contents");
    describe(u"This one has"_s);
    look("description");
    client.pressBack();
    letPass(600);
    describe(u"A page that"_s);
    look("description of a page");
    client.tap(SkinConst::DetailExternalViewingButtonSkin());
    Client::await("the refusal", Client::asks);
    look("no page");
    client.answer();
    letPass(600);
    // Silenced only now that the list has come, so it is the reload that hangs.
    client.play("the gateway falls silent");
    client.tap(SkinConst::ReloadIconButtonSkin());
    letPass(300);
    look("loading");
    client.tap(SkinConst::MenuButtonSkin());
    client.play("the gateway recovers");
    QidAuthManager::getInstance()->requestLogout();
    openList(service::knownAccounts()[1]);
    look("many");
    // Closes the account whose list is on the screen, so that the reload fails and leaves no
    // contents.
    client.play("the account of \"omar@example.com\" is closed");
    client.tap(SkinConst::ReloadIconButtonSkin());
    Client::await("the failure", Client::asks);
    letPass(300);
    look("failed");
    client.answer();
    letPass(300);
    look("none");
}

// Begins each of the three rounds of the check and expects to be called at the main menu.
void openCheck(Guest& client)
{
    client.tap(Client::checkButton());
    Client::await("the check", [&] { return client.isAt<CheckerScreen>(); });
    letPass(300);
}

/// As if everything had been measured already.
void finishCheck(int rtmpRank, int httpRank, int downSpeedRank, int streamRank)
{
    // Needs a check that has been started, for it waits until the core is measuring. It then lets
    // the core itself dispatch the final event, so listeners get it as they would after a real
    // measurement.
    const auto core = CheckerCore::getInstance();
    Client::await("the check's first news", [&] { return core->isMeasuring(); });
    const auto result = make<CheckerResultData>();
    result->rtmpRank = rtmpRank;
    result->httpRank = httpRank;
    result->downSpeedRank = downSpeedRank;
    result->streamRank = streamRank;
    // The summaries are derived from the same ranks, so words and ranks agree: rank 3 for RTMP and
    // 1 for HTTP give each line its own verdict.
    result->rtmpSummary = CheckerUtil::getSummaryStrFromRank(CheckerUtil::getVpcServerPrifix("1"), rtmpRank);
    result->httpSummary = CheckerUtil::getSummaryStrFromRank(CheckerUtil::HTTP_PREFIX, httpRank);
    result->downSpeedSummary = CheckerUtil::getSummaryStrFromRank(CheckerUtil::SPEED_PREFIX, downSpeedRank);
    result->streamSummary = CheckerUtil::getSummaryStrFromRank(CheckerUtil::STABILITY_PREFIX, streamRank);
    // The details are the same for each call and don't follow the ranks.
    result->rtmpDetails =
        "[SERVER1]\nRTMP:1935 --- 2085[msec] (Warning)\nRTMP:80 --- 91[msec]\nRTMP:8080 --- (NG)\n"
        "RTMPT:80 --- 240[msec]\nRTMPT:8080 --- (NG)\nRTMPS:443 --- (NG)";
    result->httpDetails = "[HTTP]\nHTTP --- (Receive Failed)\nHTTPS --- (Timeout)";
    result->downSpeedDetails = "[SPEED]\n1000.00[kbps]";
    result->streamDetails =
        "[STABILITY]\nDuration --- 00:02:00\nRefresh --- 0\nPlay Timeout --- 0\nLive Delay1 --- 1\n"
        "Live Delay2 --- 0\nOndemand Delay1 --- 0\nOndemand Delay2 --- 0";
    core->dispatchEvent(make<CheckerCoreEvent>(CheckerCoreEvent::DID_FINISH_ALL_TEST, 1, 0, result));
    letPass(300);
}

void checkTheNetwork(Guest& client, const Look& look)
{
    // Replaces what the web server answers with error 503, so the check finds no server.
    client.seminar.server().web().disturb = [](const auto&, service::HttpResponse& response) {
        response = service::HttpResponse::error(503, "Closed");
    };
    openCheck(client);
    look("start");
    client.tap(SkinConst::StartButtonSkin());
    Client::await("the failure", [&] { return client.shows(SkinConst::AccessErrorSkin()); });
    letPass(300);
    look("no server");
    client.play("the gateway recovers");
    client.pressBack();
    letPass(300);
    // The button is looked up by its text in the client's current language, so the script doesn't
    // depend on one.
    client.tap(*Client::findText(MobileLanguageManager::getValue("LABEL_ADVANCED_CHECK_BUTTON"_text)));
    letPass(300);
    look("settings");
    client.tap(*findVisible<Picker>(Client::shown()));
    letPass(600);
    look("wheels");
    client.tap(SkinConst::StartButtonSkin());
    Client::await("the measurement", [&] { return CheckerCore::getInstance()->isMeasuring(); });
    letPass(2500);
    look("measuring");
    client.tap(SkinConst::MenuButtonSkin());
    letPass(400);
    look("leave");
    // Choice 1 stays. The measurement must still be going on, or finishCheck() would wait in vain.
    client.answer(1);
    letPass(500);
    finishCheck(3, 1, 2, 3);
    look("ok");
    client.tap(SkinConst::ResultButtonSkin());
    letPass(300);
    look("report");
    // Far more than the report's length, so that the turn ends at its last line.
    client.stage->wheelTurned({client.stage->width() / 2, client.stage->height() / 2}, -400);
    letPass(1000);
    look("end of the report");
    client.tap(SkinConst::MenuButtonSkin());
    // Here the plain answer leaves the check, and the next round starts from the menu.
    client.answer();
    letPass(500);
    openCheck(client);
    client.tap(SkinConst::StartButtonSkin());
    finishCheck(4, 4, 4, 4);
    look("good");
    client.tap(SkinConst::MenuButtonSkin());
    client.answer();
    letPass(500);
    openCheck(client);
    client.tap(SkinConst::StartButtonSkin());
    finishCheck(1, 1, 0, 0);
    look("bad");
}

}  // namespace

const std::vector<Journey>& menuJourneys()
{
    static const std::vector<Journey> all = {
        {"settings", settings},
        {"account", account},
        {"contents", contents},
        {"check", checkTheNetwork},
    };
    return all;
}

}  // namespace aulivo::testing

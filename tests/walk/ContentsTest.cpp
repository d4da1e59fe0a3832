/*
 * Walks a logged-in user through the contents that an account lists: starting them, reading their
 * descriptions, being refused and leaving too early. The fixture logs in and opens the list, so a
 * test begins with rows on the screen. Rows are found by the id in their data and touched through
 * the button or label inside them. Addresses meant for a browser are gathered in `opened`, by
 * which the tests tell whether a page was opened. Where nothing is to happen, a test lets time
 * pass before it looks.
 */
#include <gtest/gtest.h>

#include <QCoreApplication>

#include "account/QidHideSpinner.h"
#include "account/contents/QidContentsDescriptionScreen.h"
#include "account/contents/QidContentsListCellRenderer.h"
#include "account/contents/QidContentsManager.h"
#include "account/contents/QidListScreen.h"
#include "app/MainModelLocator.h"
#include "app/localData/LocalDataManager.h"
#include "data/settings/LiveDefine.h"
#include "mobile/controls.h"
#include "runtime/platform/Browser.h"
#include "screens/LiveNameInputScreen.h"
#include "screens/MainMenuScreen.h"
#include "screens/contents/OndemandDescriptionScreen.h"
#include "screens/contents/OndemandScreen.h"
#include "service/contents/Shelf.h"
#include "skins/SkinConst.h"
#include "support/waitFor.h"
#include "walk/Guest.h"

namespace aulivo::testing {
namespace {

class AccountContents : public ::testing::Test {
protected:
    // The opener is replaced before the login, so that `opened` misses no address. The comma
    // expression appends the address and then returns true to the caller.
    AccountContents()
    {
        browser::setOpener([this](const QString& address) { return opened.append(address), true; });
        client.login(service::knownAccounts().back());
        openList();
    }
    // The opener holds `this`, so it has to go before the fixture does.
    ~AccountContents() override { browser::setOpener({}); }

    void openList()
    {
        client.tap(Client::contentsButton());
        // Row 101 stands for the whole list: once it can be found, the answer has arrived and rows
        // can be tapped.
        Client::await("the contents", [] { return findRow(u"101"_s) != nullptr; });
        letPass(100);
    }

    // Null when no row with this id is visible in the layer that takes touches. Rows whose data is
    // no QidContentsData are passed over.
    static std::shared_ptr<QidContentsListCellRenderer> findRow(const QString& id)
    {
        return findVisible<QidContentsListCellRenderer>(Client::shown(), [&](const QidContentsListCellRenderer& row) {
            const auto content = row.data().toObject<QidContentsData>();
            return content && content->contentsId == id;
        });
    }

    // Both finds are dereferenced unchecked: the row has to be on the screen and must have a
    // visible button. The same row leads to its description when its label is tapped instead.
    void tapStart(const QString& id) const { client.tap(*findVisible<PushButton>(*findRow(id))); }
    void openDescription(const QString& id) const
    {
        client.tap(*findVisible<QZLabel>(*findRow(id)));
        Client::await("the description", [&] { return client.isAt<QidContentsDescriptionScreen>(); });
        letPass(100);
    }
    void tapMenu()
    {
        client.tap(SkinConst::MenuButtonSkin());
        Client::await("the menu", [&] { return client.isAt<MainMenuScreen>(); });
    }

    Guest client;
    QStringList opened;
};

TEST_F(AccountContents, leadIntoTheSeminar)
{
    tapStart("101");
    Client::await("the seminar", [&] { return client.isAt<LiveNameInputScreen>(); });
    EXPECT_EQ(LiveDefine::getInstance()->tag(), "CMS,hash101");
}

TEST_F(AccountContents, leadIntoTheRecording)
{
    service::shelf::fill(client.seminar.library());
    tapStart("201");
    Client::await("the recording", [&] { return client.isAt<OndemandScreen>(); });
    EXPECT_TRUE(LocalDataManager::getInstance()->getContentsList().empty()) << "the account lists it already";
}

TEST_F(AccountContents, thatAreNotOpenDoNothing)
{
    tapStart("103");
    // There is no event to await when nothing should happen, so a wrong reaction gets 200 ms to
    // show itself.
    letPass(200);
    EXPECT_TRUE(client.isAt<QidListScreen>());
    EXPECT_FALSE(Client::asks());
}

TEST_F(AccountContents, areFetchedAnewAfterARefusal)
{
    tapStart("104");
    Client::await("the refusal", Client::asks);
    const auto before = QidContentsManager::getInstance()->contentsList().front();
    client.answer();
    // A front entry that differs from the remembered one proves a new fetch. The list may be empty
    // in between, which counts as not there yet.
    EXPECT_TRUE(waitFor([&] {
        const auto& now = QidContentsManager::getInstance()->contentsList();
        return !now.empty() && now.front() != before;
    }));
    tapStart("105");
    EXPECT_TRUE(waitFor([&] { return opened.size() == 1; }));
    EXPECT_TRUE(client.isAt<QidListScreen>());
}

TEST_F(AccountContents, areNotStartedOnceTheirScreenIsLeft)
{
    // Holds the answer back for 300 ms and leaves the screen once the request has been seen. The
    // 700 ms afterwards outlast the delay, so a late answer would have its effect before the
    // checks. `disturb` refers to the local `isAsked` and is therefore cleared before this
    // returns.
    const auto leaveDuring = [this](const std::function<void()>& start) {
        bool isAsked = false;
        client.seminar.server().web().disturb = [&](const auto&, auto& response) {
            isAsked = true;
            response.delayMs = 300;
        };
        start();
        Client::await("the question", [&] { return isAsked; });
        tapMenu();
        client.seminar.server().web().disturb = {};
        letPass(700);
        EXPECT_TRUE(client.isAt<MainMenuScreen>());
        EXPECT_FALSE(Client::asks());
        // Back to the list, where the next start begins.
        openList();
    };
    leaveDuring([this] { tapStart("101"); });
    leaveDuring([this] { tapStart("105"); });
    // The description is opened outside of `leaveDuring`, so that its own loading isn't taken for
    // the start.
    openDescription("101");
    leaveDuring([this] { client.tap(SkinConst::DetailViewingButtonSkin()); });
    openDescription("105");
    leaveDuring([this] { client.tap(SkinConst::DetailExternalViewingButtonSkin()); });
    EXPECT_TRUE(opened.isEmpty());
}

TEST_F(AccountContents, areNotReloadedWhileOneStarts)
{
    // The start of 105 stays unanswered for good, while other requests, such as one for a reload,
    // still get their answers.
    client.seminar.server().web().disturb = [](const auto& request, auto& response) {
        response.never = request.path.endsWith(u"/105");
    };
    tapStart("105");
    client.tap(SkinConst::ReloadIconButtonSkin());
    letPass(500);
    EXPECT_TRUE(findVisible<QidHideSpinner>(Client::shown())) << "other contents could be tapped in vain";
}

TEST_F(AccountContents, askBeforeAnOldClientOpensAPage)
{
    const auto model = MainModelLocator::getInstance();
    constexpr int later = 0;
    constexpr int renew = 1;
    model->applicationVersion = "1.5.0";  // no longer accepted
    tapStart("105");
    Client::await("the question", Client::asks);
    // The back key must neither close the question nor leave the list. `answer` would throw if the
    // question were gone.
    client.pressBack();
    letPass(100);
    EXPECT_TRUE(client.isAt<QidListScreen>());
    client.answer(later);
    letPass(300);
    EXPECT_TRUE(opened.isEmpty());

    tapStart("105");
    client.answer(renew);
    EXPECT_EQ(opened, QStringList("market://details?id=aulivo"));

    // Versions have to be compared by their numbers: 15 is more than 5, though as text "1.15.0"
    // sorts before "1.5.0". With this one, putting the renewal off still opens the page; with
    // 1.5.0 it didn't.
    model->applicationVersion = "1.15.0";  // still accepted
    tapStart("105");
    client.answer(later);
    EXPECT_TRUE(waitFor([&] { return opened.size() == 2; }));

    // Without a version from the gateway no question may come, so nothing is answered here and the
    // page opens directly.
    client.seminar.server().web().setMethod("FlashGateway.getMobileVersion", [](const auto&) { return nullptr; });
    tapStart("105");
    EXPECT_TRUE(waitFor([&] { return opened.size() == 3; })) << "nobody says that it is old";
}

TEST_F(AccountContents, areDescribedBeforeTheyStart)
{
    openDescription("101");
    EXPECT_TRUE(Client::findText("Session period 2027.01.15 19:00 - 2027.01.15 20:30 (GMT+09:00)"));
    client.tap(SkinConst::PageBackButtonSkin());
    // The screen alone isn't enough: the next step taps row 105, which has to be listed again.
    Client::await("the contents", [&] { return client.isAt<QidListScreen>() && findRow(u"105"_s); });
    letPass(100);

    openDescription("105");
    client.tap(SkinConst::DetailExternalViewingButtonSkin());
    EXPECT_TRUE(waitFor([&] { return opened.size() == 1; }));
    letPass(100);
    EXPECT_TRUE(client.isAt<QidContentsDescriptionScreen>());
    // A spinner left behind would cover the button that is tapped again below.
    EXPECT_FALSE(findVisible<QidHideSpinner>(Client::shown()));

    const auto model = MainModelLocator::getInstance();
    model->applicationVersion = "1.5.0";  // no longer accepted
    client.tap(SkinConst::DetailExternalViewingButtonSkin());
    Client::await("the question", Client::asks);
    client.pressBack();
    letPass(100);
    EXPECT_TRUE(client.isAt<QidContentsDescriptionScreen>());
    client.answer();
    letPass(300);
    // The press before left the question standing; now that it is answered, the same key leads
    // back to the list.
    client.pressBack();
    EXPECT_TRUE(client.isAt<QidListScreen>());
}

TEST_F(AccountContents, areListedAnewWhenADescribedOneDoesNotStart)
{
    openDescription("104");
    client.tap(SkinConst::DetailViewingButtonSkin());
    client.answer();
    EXPECT_TRUE(waitFor([&] { return client.isAt<QidListScreen>() && findRow(u"101"_s); }));
}

TEST_F(AccountContents, areWhereTheWayBackFromARecordingLeads)
{
    service::shelf::fill(client.seminar.library());
    // The description comes as from a link while the account's list is open, so that list is what
    // the back key has to return to.
    client.openContent(u"recording"_s);
    Client::await("the description", [&] { return client.isAt<OndemandDescriptionScreen>(); });
    letPass(100);
    client.pressBack();
    EXPECT_TRUE(client.isAt<QidListScreen>()) << "one press, one step";
}

}  // namespace
}  // namespace aulivo::testing

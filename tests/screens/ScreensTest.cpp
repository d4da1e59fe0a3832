/*
 * Drives the client's shell from outside: a fixture puts an Aulivo root on a stage over stubbed
 * services, and the tests feed it links, notifications, taps and keys, then look at which screen
 * is current. Many stub screens carry only a name, so a navigation is checked by comparing a
 * string. Singletons and the storage folder are shared by the whole process, so they are reset
 * before the root is made and again after each test. The key entry and history tests add a local
 * HTTP server with a gateway, whose answers come asynchronously and have to be waited for.
 */
#include <gtest/gtest.h>

#include <QTemporaryDir>

#include "app/AmfUtil.h"
#include "app/Aulivo.h"
#include "app/BuildVersion.h"
#include "app/InvokeType.h"
#include "app/MainModelLocator.h"
#include "app/SeminarNotificationNames.h"
#include "app/localData/DocumentData.h"
#include "app/localData/LocalDataManager.h"
#include "app/localData/OndemandData.h"
#include "app/processing.h"
#include "data/settings/LiveDefine.h"
#include "data/settings/OndemandDefine.h"
#include "mobile/controls.h"
#include "runtime/files/Folders.h"
#include "runtime/input/KeyEvent.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/object/Singletons.h"
#include "runtime/platform/Browser.h"
#include "screens/BeforeStartPage.h"
#include "screens/ContentsHistoryScreen.h"
#include "screens/ContentsListCellRenderer.h"
#include "screens/KeyEnterScreen.h"
#include "screens/MainMenuScreen.h"
#include "screens/ProcessingScreen.h"
#include "screens/contents/OndemandDescriptionScreen.h"
#include "screens/contents/OndemandExitFormEnqueteScreen.h"
#include "screens/contents/OndemandFrontFormEnqueteScreen.h"
#include "screens/replaceScreen.h"
#include "service/http/HttpServer.h"
#include "service/seminar/Gateway.h"
#include "service/seminar/questionnaire.h"
#include "skins/SkinConst.h"
#include "support/FaultyDisk.h"
#include "support/waitFor.h"
#include "ui/QZActionSheet.h"
#include "ui/QZAlert.h"
#include "ui/QZLabel.h"
#include "ui/QZMobileApplication.h"
#include "ui/QZTextInput.h"

namespace aulivo {
namespace {

// A screen that is nothing but its name, which shownName() reads back through a dynamic cast.
class NamedScreen final : public QZScreen {
public:
    explicit NamedScreen(QString name) : name(std::move(name)) {}
    QString name;
};

/// Screens by name, and sessions that end when the test says so.
class Services final : public ShellServices {
public:
    std::shared_ptr<IProcessingScreen> processingScreen() override { return make<ProcessingScreen>(); }
    std::shared_ptr<QZScreen> mainScreen() override { return make<MainMenuScreen>(); }
    std::shared_ptr<QZScreen> contentsHistoryScreen() override { return make<NamedScreen>("history"); }
    std::shared_ptr<QZScreen> firstScreen(const QString& type, bool skipDetail, const Value&) override
    {
        // The suffix makes skipDetail visible in the name: a link with autorun=1 gives
        // "ondemandinfo at once", one without it plain "liveinfo".
        return make<NamedScreen>(type + (skipDetail ? " at once" : ""));
    }
    std::shared_ptr<QZScreen> checkerScreen() override { return make<NamedScreen>("check"); }
    std::shared_ptr<Component> settingsButton() override { return make<Component>(); }
    std::shared_ptr<QZScreen> exitQuestionnaireScreen() override { return make<NamedScreen>("questionnaire"); }
    std::shared_ptr<QZScreen> finishScreen(const QString& url) override { return make<NamedScreen>("finish " + url); }
    void disconnectLive(const Callback<void()>& done) override
    {
        // While isConnected is set, the callback is kept instead of called, so the caller hangs
        // between two sessions until a test runs it. Otherwise the caller goes on within this
        // call.
        if (isConnected)
            disconnected.push_back(done);
        else
            done();
    }
    void disconnectOndemand(const Callback<void()>& done) override { done(); }
    void resetDevices() override {}
    void resetLayout() override {}
    void startAccount() override {}
    bool isLoggedIn() const override { return isLogined; }
    // Followers hang on the news source, so a test has to dispatch "changed" on it after altering
    // isLogined; setting the flag alone tells nobody.
    void followLogin(const EventHandler& changed) override { news->addEventListener("changed", changed); }
    std::shared_ptr<QZScreen> accountContentsScreen() override { return make<NamedScreen>("contents"); }

    bool isLogined = false;
    std::shared_ptr<EventSource> news = make<EventSource>();
    bool isConnected = false;
    // A list, because another link may ask for the disconnection before an earlier one has had its
    // answer.
    std::vector<Callback<void()>> disconnected;
};

class ScreensTest : public ::testing::Test {
protected:
    ScreensTest()
    {
        // Old singletons are dropped and the storage is redirected before the root exists, so that
        // whatever it starts up finds only this test's state. The services are there already, made
        // by their member initializer.
        Singletons::clear();
        folders::setStorage(_folder.path());
        stage = make<Stage>(800, 600);
        root = make<Aulivo>(stage, services);
        start();
    }

    ~ScreensTest() override
    {
        // Taken down against the order of construction: the root before its stage, and both before
        // the singletons, which either may still use while it is destroyed.
        root = nullptr;
        stage = nullptr;
        Singletons::clear();
        folders::setStorage({});
        // The flag is static and would otherwise carry over into the next test of the process.
        QZContainer::isMobile = false;
    }

    void start()
    {
        // The start goes on after the constructor of the root, so each test body has to wait for
        // runCompleted. A timeout marks the test as failed, but EXPECT doesn't stop it, and the
        // body still runs.
        EXPECT_TRUE(testing::waitFor([] { return MainModelLocator::getInstance()->runCompleted; }));
    }

    static QString shownName()
    {
        // The cast gives null for a screen of another class, and the name is then empty. Comparing
        // with a name therefore checks the class too, and an empty result means that no named
        // screen is current.
        const auto screen = std::dynamic_pointer_cast<NamedScreen>(QZMobileApplication::getInstance()->currentScreen());
        return screen ? screen->name : QString();
    }

    static void leave(const std::shared_ptr<QZScreen>& from, InternedName name)
    {
        NotificationCenter::getDefaultCenter()->postNotificationByNameObject(name, from);
    }

    // Declared first and so destroyed last, after the members that may still have files in it.
    QTemporaryDir _folder;
    std::shared_ptr<Services> services = make<Services>();
    std::shared_ptr<Stage> stage;
    std::shared_ptr<Aulivo> root;
};

TEST_F(ScreensTest, startsWithTheMenuAndFollowsInvocations)
{
    EXPECT_TRUE(std::dynamic_pointer_cast<MainMenuScreen>(QZMobileApplication::getInstance()->currentScreen()));
    root->invokeProcess({"quazel-seminar2://ondemandinfo?session_key=1&autorun=1"});
    EXPECT_EQ(shownName(), "ondemandinfo at once");
    root->invokeProcess({"quazel-seminar2://liveinfo?session_key=1"});
    EXPECT_EQ(shownName(), "liveinfo");
    root->invokeProcess({"quazel-seminar2://ondemandinfo?session_key=1&autorun=1"});
    EXPECT_EQ(shownName(), "ondemandinfo at once") << "a link of a session that has been left";
    for (const QStringList& arguments :
         {QStringList(), QStringList("quazel-seminar2://ondemandinfo?session_key=1&autorun=1")}) {
        // The screen objects are compared, not their names: a screen built anew for the same link
        // would have the same name and go unnoticed.
        const auto screen = QZMobileApplication::getInstance()->currentScreen();
        root->invokeProcess(arguments);
        EXPECT_EQ(QZMobileApplication::getInstance()->currentScreen(), screen) << "the client just comes to the front";
    }
    // A link of an unknown kind ends at the menu instead of leaving the last session's screen in
    // place.
    root->invokeProcess({"quazel-seminar2://elsewhere"});
    EXPECT_TRUE(std::dynamic_pointer_cast<MainMenuScreen>(QZMobileApplication::getInstance()->currentScreen()));
}

TEST_F(ScreensTest, aNewSessionWaitsForTheEndOfTheOldOne)
{
    // Both links arrive while the old session is still connected, so no named screen may appear
    // before the kept callbacks run. Afterwards the later link has won, and a stack of one view
    // shows that the earlier link has left no screen beneath it.
    services->isConnected = true;
    root->invokeProcess({"quazel-seminar2://liveinfo?session_key=1"});
    root->invokeProcess({"quazel-seminar2://whiteboardinfo?session_key=2"});
    EXPECT_TRUE(shownName().isEmpty());
    for (const auto& done : services->disconnected)
        done();
    EXPECT_EQ(shownName(), "whiteboardinfo");
    EXPECT_EQ(QZMobileApplication::getInstance()->viewStack().size(), 1U);
}

TEST_F(ScreensTest, aLinkThatComesWhileASheetSlidesOutTakesItAway)
{
    const auto application = QZMobileApplication::getInstance();
    QZActionSheet::show("Leave?", {}, {});
    // Presenting null starts the sheet's way out, and the link comes before that has finished. A
    // sheet left behind would make the container hold two children instead of one.
    application->presentModalView(nullptr);
    root->invokeProcess({"quazel-seminar2://liveinfo?session_key=1"});
    EXPECT_EQ(application->modalContainer()->childCount(), 1);  // its own background
}

TEST_F(ScreensTest, leavesALiveSeminarByItsQuestionnaireAndFollowUpPage)
{
    using Names = SeminarNotificationNames;
    QStringList opened;
    // The opener is set for the whole process and holds a reference to the local list, so it has
    // to be taken back before the test returns. The comma expression records the address and then
    // answers true.
    browser::setOpener([&](const QString& address) { return opened.append(address), true; });
    root->invokeProcess({"quazel-seminar2://liveinfo?session_key=1"});
    // One form in afterResearchXML makes a questionnaire due on leaving. The two addresses differ
    // so that the test can tell which way out was taken: inductionUrl for a user who leaves,
    // individualInductionUrl once the seminar has ended.
    LiveDefine::createWithObject(Value::record({{"afterResearchXML", Value::list({"<form/>"})},
                                                {"inductionUrl", "https://seminar.example/more"},
                                                {"individualInductionUrl", "https://seminar.example/next?user=1"}}));
    const auto application = QZMobileApplication::getInstance();
    leave(application->currentScreen(), Names::nExitFromLiveRoom);
    EXPECT_EQ(shownName(), "questionnaire");
    // The questionnaire is left by the same notification as the room, and what follows depends on
    // how the room was left: here a finish screen, further down the menu and a page in the
    // browser.
    leave(application->currentScreen(), Names::nExitFromLiveRoom);
    EXPECT_EQ(shownName(), "finish https://seminar.example/more");

    leave(application->currentScreen(), Names::nExitFromLiveRoomAfterSeminarEnds);
    EXPECT_EQ(shownName(), "questionnaire");
    leave(application->currentScreen(), Names::nExitFromLiveRoom);
    EXPECT_TRUE(std::dynamic_pointer_cast<MainMenuScreen>(application->currentScreen()));
    // The mode is appended with "&" because the address already has a query. The list holds just
    // this one entry, so the first way out has opened nothing in the browser.
    EXPECT_EQ(opened, QStringList("https://seminar.example/next?user=1&mode=mobile"));
    browser::setOpener({});
}

TEST_F(ScreensTest, theMenuLeadsToTheContentsOfWhoIsLoggedIn)
{
    // ASSERT_TRUE returns from the lambda only, so after a missing button the test goes on and
    // fails at the next name as well.
    const auto tapList = [&](const SkinClassSet& skin) {
        const auto button = testing::findSkin(*QZMobileApplication::getInstance()->mainContainer(), skin);
        ASSERT_TRUE(button);
        button->dispatchEvent(PointerEvent::click);
    };
    // The flag is set before the event, since a listener that asks isLoggedIn() when it is told
    // must get the new answer.
    services->isLogined = true;
    services->news->dispatchEvent("changed");
    tapList(SkinConst::MenuContentsButtonSkin());
    EXPECT_EQ(shownName(), "contents");
    // The button is searched for in the main container, so the menu has to be back there before
    // the second tap.
    replaceScreen(root->mainScreen());
    services->isLogined = false;
    services->news->dispatchEvent("changed");
    tapList(SkinConst::MenuHistoryButtonSkin());
    EXPECT_EQ(shownName(), "history");
}

/// A recording's room, as far as the back key goes.
class RoomWithQuestionnaire final : public AbstractMobileScreen {
protected:
    // The questionnaire takes the place of the room instead of lying on top of it, so a second
    // back key can't uncover the room again.
    void nApplicationBackButtonClickHandler() override { replaceScreen(OndemandExitFormEnqueteScreen::due(false)); }
};

TEST_F(ScreensTest, theBackKeyLeadsToTheQuestionnaireAndNotPastIt)
{
    const auto question = Value::record({{"id", 2}, {"xml", service::questionnaire}});
    OndemandDefine::createWithObject(Value::record({{"afterResearchXML", Value::list({question})}}));
    const auto application = QZMobileApplication::getInstance();
    application->pushView(make<RoomWithQuestionnaire>());
    stage->keyPressed(KeyEvent::Back);
    EXPECT_TRUE(std::dynamic_pointer_cast<OndemandExitFormEnqueteScreen>(application->currentScreen()));
    // The second key is handled by the questionnaire itself and ends at the recording's
    // description.
    stage->keyPressed(KeyEvent::Back);
    EXPECT_TRUE(std::dynamic_pointer_cast<OndemandDescriptionScreen>(application->currentScreen()));
}

/// They count there, whatever the user was in the last live seminar.
TEST_F(ScreensTest, answersToARecordingThatAreRefusedAreNotGivenUp)
{
    LiveDefine::createWithObject(Value::record({{"isObserver", "1"}}));
    const auto question =
        Value::record({{"id", 2}, {"xml", "<QUESTIONNAIRE><QUESTION MODE='TEXT' ID='4'/></QUESTIONNAIRE>"}});
    OndemandDefine::createWithObject(Value::record({{"beforeResearchXML", Value::list({question})}}));
    const auto application = QZMobileApplication::getInstance();
    MainModelLocator::getInstance()->amfURL = u"http://127.0.0.1:1/"_s;  // where nobody is
    // due() is asked twice in this test: here it supplies the form to show, and at the end it must
    // still supply one, as it would give null had the failed sending been counted as an answer.
    application->pushView(OndemandFrontFormEnqueteScreen::due());
    const auto send = testing::findSkin(*application->mainContainer(), SkinConst::FormEnqueteButtonSkin());
    ASSERT_TRUE(send);
    send->dispatchEvent(PointerEvent::click);
    EXPECT_TRUE(testing::waitFor([&] { return application->modalView() != nullptr; })) << "a choice to send again";
    EXPECT_TRUE(OndemandFrontFormEnqueteScreen::due()) << "it isn't taken for answered";
}

TEST_F(ScreensTest, theBusyOverlayTellsTheVersionAtItsFirstShowing)
{
    processing::show(ProcessingCauseType::CONNECT_LIVE, root.get());
    const auto overlay = QZMobileApplication::getInstance()->maskingView();
    ASSERT_TRUE(overlay);
    const QString version = BuildVersion::getInstance()->version();
    // Without this check, an empty version would let a bare "version : " pass below.
    EXPECT_FALSE(version.isEmpty());
    EXPECT_TRUE(testing::findVisible<QZLabel>(
        *overlay, [&](const QZLabel& label) { return label.text() == u"version : "_s + version; }));
}

class KeyEntryTest : public ScreensTest {
protected:
    KeyEntryTest()
    {
        // The address has to be set before any key is typed, so that the screen asks this test's
        // gateway.
        AmfUtil::setLastInputAMFUrl(gateway.address());
        screen = make<KeyEnterScreen>();
        QZMobileApplication::getInstance()->pushView(screen);
        input = testing::findVisible<QZTextInput>(*screen);
    }

    /// Types a key, and answers whether the text comes up.
    bool leadsTo(const QString& key, const QString& text) const
    {
        input->setText(key);
        // The text is set in one go, and the single key release that follows is what makes the
        // screen look at it.
        input->dispatchEvent(make<KeyEvent>(KeyEvent::up, u'1'));
        return testing::waitFor([&] {
            const auto label = testing::findVisible<QZLabel>(
                *screen, [&](const QZLabel& label) { return label.text().contains(text); });
            // The label alone isn't enough: the busy overlay must be gone too, so that the next
            // key isn't typed while a request is still under way.
            return label && !QZMobileApplication::getInstance()->maskingView();
        });
    }

    // The gateway refers to the server and takes its address, so the server must be declared
    // before it: it is made first and destroyed last.
    service::HttpServer server;
    service::Gateway gateway{server, server.url("")};
    std::shared_ptr<KeyEnterScreen> screen;
    std::shared_ptr<QZTextInput> input;
};

TEST_F(KeyEntryTest, tellsWhatTheGatewaySays)
{
    using Keys = service::Gateway::Keys;
    EXPECT_TRUE(leadsTo("99999999", "incorrect")) << "wrong key";
    EXPECT_TRUE(leadsTo(Keys::ended, "already been closed"));
    EXPECT_TRUE(leadsTo(Keys::addressRefused, "IP address"));
    EXPECT_TRUE(leadsTo(Keys::notBegun, "1.15 "));
    // Goes back from the page with the last message, so that the next "incorrect" can't be an old
    // one.
    testing::findSkin(*screen, SkinConst::PageBackButtonSkin())->dispatchEvent(PointerEvent::click);
    // Counts the gateway's calls before and after a key made of letters: the numbers must be
    // equal, because such a key is turned down without asking the gateway.
    const auto calls = server.calls("FlashGateway.getMobileLiveUriByPassCode").size();
    EXPECT_TRUE(leadsTo("abcdefgh", "incorrect"));
    EXPECT_EQ(server.calls("FlashGateway.getMobileLiveUriByPassCode").size(), calls);
    // Nobody is expected to listen on port 1, so even a valid key must lead to a message about the
    // server and not about the key.
    AmfUtil::setLastInputAMFUrl("http://127.0.0.1:1");
    EXPECT_TRUE(leadsTo(Keys::open, "authentication server"));
}

TEST_F(KeyEntryTest, opensTheSeminarAndRemembersTheServer)
{
    input->setText(service::Gateway::Keys::open);
    input->dispatchEvent(make<KeyEvent>(KeyEvent::up, u'1'));
    EXPECT_TRUE(testing::waitFor([] { return shownName() == "liveinfo"; }));
    EXPECT_EQ(MainModelLocator::getInstance()->sessionKey, "session1");
    // With the typed address emptied, the getter can only answer from what the successful entry
    // has stored.
    AmfUtil::setLastInputAMFUrl({});
    EXPECT_EQ(AmfUtil::lastInputAMFUrl(), gateway.address());
}

TEST_F(KeyEntryTest, opensTheSeminarWithAFullDisk)
{
    // The predicate stays false, so the disk fails for as long as this object lives; it has to
    // remain in scope until the seminar is open.
    const testing::FaultyDisk disk([] { return false; });
    input->setText(service::Gateway::Keys::open);
    input->dispatchEvent(make<KeyEvent>(KeyEvent::up, u'1'));
    EXPECT_TRUE(testing::waitFor([] { return shownName() == "liveinfo"; }));
    // A failure to remember the server must neither stop the seminar nor leave the busy overlay
    // lying over it.
    EXPECT_FALSE(QZMobileApplication::getInstance()->maskingView());
}

/// Where the user lives, summer time may skip an hour of the seminar, or repeat it.
TEST_F(ScreensTest, aSeminarsTimesAreThoseOfItsServerWhereverTheUserIs)
{
    struct Case {
        const char* zone;
        const char* curtain;
        const char* start;
        const char* end;
        QString shown;
    };
    // Each case puts a time where the user's clock jumps: 00:30 is skipped in Cairo on April 30,
    // 00:00 and 00:15 in Santiago on September 5, and 02:00 comes twice in Berlin on October 31. A
    // conversion through local time would shift these, so the text must show the digits just as
    // they were given.
    const std::array cases = {
        Case{"Africa/Cairo", "2027-04-29 22:45:00", "2027-04-29 23:00:00", "2027-04-30 00:30:00",
             u"4.29 Thu 23:00～00:30 GMT +9:00 (Starting：22:45)"_s},
        Case{"America/Santiago", "2027-09-05 00:00:00", "2027-09-05 00:15:00", "2027-09-05 01:30:00",
             u"9.5 Sun 00:15～01:30 GMT +9:00 (Starting：00:00)"_s},
        Case{"Europe/Berlin", "2027-10-31 01:45:00", "2027-10-31 02:00:00", "2027-10-31 03:30:00",
             u"10.31 Sun 02:00～03:30 GMT +9:00 (Starting：01:45)"_s},
    };
    // A null array means that TZ wasn't set at all, which differs from an empty value, so at the
    // end the variable is removed instead of being set to nothing.
    const QByteArray zone = qgetenv("TZ");
    for (const Case& each : cases) {
        qputenv("TZ", each.zone);
        // Makes the C library take up the changed variable; the page is made afterwards, so that
        // it works in the new zone.
        tzset();
        const auto page = make<BeforeStartPage>();
        page->show(Value::record({{"seminarCurtainedAt", each.curtain},
                                  {"seminarStartedAt", each.start},
                                  {"seminarEndedAt", each.end},
                                  {"seminarTimeZoneLabel", "+9:00"}}));
        const auto times =
            testing::findVisible<QZLabel>(*page, [](const QZLabel& label) { return label.text().contains(u"GMT"); });
        // A missing label counts as an empty text, so the test fails with the name of the zone
        // instead of dereferencing null.
        EXPECT_EQ(times ? times->text() : QString(), each.shown) << each.zone;
    }
    zone.isNull() ? qunsetenv("TZ") : qputenv("TZ", zone);
    tzset();
}

TEST_F(ScreensTest, opensContentsOfTheHistoryAgain)
{
    service::HttpServer server;
    const service::Gateway gateway(server, server.url(""));
    const auto store = LocalDataManager::getInstance();
    const QString url = gateway.address() + "/amf/live";
    store->updateOndemand({"A recording", "", "withdrawn", url, 3725});
    store->updateDocument({"A document", "", "document", url});
    const auto application = QZMobileApplication::getInstance();
    const auto screen = make<ContentsHistoryScreen>();
    application->pushView(screen);

    const auto tap = [&](const QString& title) {
        std::shared_ptr<ContentsListCellRenderer> row;
        // The rows appear some time after the screen is pushed, so each attempt searches anew and
        // keeps the row that it finds.
        ASSERT_TRUE(testing::waitFor([&] {
            row = testing::findVisible<ContentsListCellRenderer>(*screen, [&](const auto& cell) {
                // The cell's type is deduced, so "template" is needed for the call to parse. The
                // result is checked for null before its title is read.
                const auto content = cell.data().template toObject<LocalContentData>();
                return content && content->title == title;
            });
            return row != nullptr;
        }));
        testing::findVisible<QZLabel>(*row)->dispatchEvent(PointerEvent::click);
    };
    tap("A recording");
    EXPECT_TRUE(testing::waitFor([&] { return application->popupView() != nullptr; }));
    // The withdrawn recording ends in a popup, not in a new screen. It is hidden before the next
    // tap so that the list is free again.
    application->hidePopupView(application->popupView());
    tap("A document");
    EXPECT_TRUE(testing::waitFor([] { return shownName() == "whiteboardinfo"; }));
}

}  // namespace
}  // namespace aulivo

/*
 * Sends a guest into a played seminar and takes it away again: refusals and hang-ups on the way
 * in, expulsion, the end, the back key, the background. The fixture gives a test its own Guest;
 * scripts passed to client.play() steer the servers, and the outcome is read from the screen, from
 * Client::asks() and from the logined() state. Scripts that spoil the entry have to run before the
 * client connects, those that spoil the stay after enterRoom(). Where something must not happen,
 * letPass() first gives it the time to happen.
 */
#include <gtest/gtest.h>

#include "core/NotificationCenter.h"
#include "data/SeminarSDKNotificationNames.h"
#include "foundation/LiveRoomDataManager.h"
#include "foundation/join/DisconnectLiveAction.h"
#include "screens/EnterToLiveProcessScreen.h"
#include "screens/LiveFinishScreen.h"
#include "screens/LiveNameInputScreen.h"
#include "screens/LiveScreen.h"
#include "screens/MainMenuScreen.h"
#include "skins/SkinConst.h"
#include "support/waitFor.h"
#include "walk/Guest.h"

namespace aulivo::testing {
namespace {

// Holds what the plain tests and both parameterized suites share: the guest and leadsOn().
class WaysOut : public ::testing::Test {
protected:
    // Set before a test's body runs, so the first login already finds it.
    WaysOut() { client.seminar.settings().set("audienceRemarksOption", "0"); }

    /// Answers what is asked, as somebody does who wants to get on, until there is a screen to go on from.
    bool leadsOn()
    {
        // Each poll answers at most one alert and then looks at the screen, so a chain of alerts
        // is worked off one by one. It gives false when none of the three screens has come after
        // 30 seconds.
        return waitFor(
            [this] {
                // Answering comes before looking, so an alert that lies over the final screen is
                // dismissed by the same poll that finds the screen.
                if (Client::asks())
                    client.answer();
                return client.isAt<LiveFinishScreen>() || client.isAt<LiveNameInputScreen>() ||
                       client.isAt<MainMenuScreen>();
            },
            30'000);
    }

    Guest client;
};

// One thing that goes wrong: a name for the report, and the orders for client.play() that bring it
// about.
struct Trouble {
    const char* what;
    const char* script;
};

// GoogleTest finds this by argument-dependent lookup, so it has to stay in the namespace of
// Trouble. Without it a failure would show the struct's raw bytes instead of its name.
void PrintTo(const Trouble& trouble, std::ostream* out)
{
    *out << trouble.what;
}

// WaysOut is a plain fixture, so the parameter interface is mixed in here to make GetParam()
// available.
class TroubleWhileEntering : public WaysOut, public ::testing::WithParamInterface<Trouble> {};

// Some troubles strike at login, before a name is asked for, others only once the name is entered.
// The test copes with both, so one body serves the whole list.
TEST_P(TroubleWhileEntering, leadsToAScreenToGoOnFrom)
{
    // Comes before open(), so that the very first request already meets the trouble.
    client.play(GetParam().script);
    client.open();
    // When the login itself fails this screen doesn't come within two seconds, the block is
    // skipped, and leadsOn() deals with the alert.
    if (waitFor([this] { return client.isAt<LiveNameInputScreen>(); }, 2000)) {
        client.enterName();
        // leadsOn() also takes the name's screen for a good end. Unless the client has left it
        // first, the check below would succeed before anything went wrong.
        ASSERT_TRUE(waitFor([this] { return !client.isAt<LiveNameInputScreen>(); }));
        // The user must be told; coming back to the name's screen without a word isn't enough.
        ASSERT_TRUE(waitFor([] { return Client::asks(); }, 30'000));
    }
    EXPECT_TRUE(leadsOn());
    // leadsOn() has answered the first alert by now, so one that is seen after this pause is a
    // second one.
    letPass(500);
    EXPECT_FALSE(Client::asks()) << "it was told twice";
}

// No name generator is given, so the tests are numbered by their place in the list: "center cut"
// is number 3. New entries at the end leave the other numbers as they are.
INSTANTIATE_TEST_SUITE_P(Servers, TroubleWhileEntering,
                         ::testing::Values(Trouble{"login refused", "the gateway refuses serviceLogin with \"Closed\""},
                                           Trouble{"login without a relay",
                                                   "the gateway answers serviceLogin with {\"seminarId\": \"1\"}"},
                                           Trouble{"login empty", "the gateway answers serviceLogin with null"},
                                           Trouble{"center cut", "the center hangs up at connect"},
                                           Trouble{"room status cut", "the center hangs up at getRoomStatus"},
                                           Trouble{"full", "the center refuses connect with FULL"},
                                           Trouble{"ended", "the center refuses connect with ALREADY_END_SEMINAR"},
                                           Trouble{"license", "the center refuses connect with License.Limit.Exceeded"},
                                           Trouble{"relay cut", "the relay hangs up at connect"},
                                           Trouble{"whiteboard cut", "the whiteboard hangs up at connect"}));

// The same kind of parameter as above, but its script runs when the guest is already inside.
class TroubleInTheRoom : public WaysOut, public ::testing::WithParamInterface<Trouble> {};

// leadsOn() would be content with the name's screen or the menu too; the checks after it narrow
// this down to the last screen, and to a client that is logged out.
TEST_P(TroubleInTheRoom, endsWithTheLastScreenOnce)
{
    client.play("Anna presents");
    client.enterRoom();
    client.play(GetParam().script);
    ASSERT_TRUE(leadsOn());
    // Time for a second way out to replace the screen that the first one led to.
    letPass(1500);
    EXPECT_TRUE(client.isAt<LiveFinishScreen>());
    EXPECT_FALSE(LiveRoomDataManager::getInstance()->logined());
}

// Two of these take two orders, and the sequence matters: the way back is blocked first, then the
// connection is cut. The other way round the client might be connected again before the block
// holds.
INSTANTIATE_TEST_SUITE_P(
    Reasons, TroubleInTheRoom,
    ::testing::Values(Trouble{"expelled", "Maria leaves"}, Trouble{"logged in elsewhere", "Maria logs in elsewhere"},
                      Trouble{"seminar over", "the seminar ends"}, Trouble{"center cut", "the center hangs up"},
                      Trouble{"relay cut for good",
                              "the relay hangs up at connect\n"
                              "the relay hangs up"},
                      Trouble{"sent away from the relay, with no way to any",
                              "the probe refuses connect with NO\n"
                              R"(the center broadcasts {"method": "noticeClearDeprecatedEdge"})"}));

// No server takes part in the loss here: the action is run directly, and it alone has to bring up
// the alert.
TEST_F(WaysOut, areShownToWhoeverFindsThemselvesLoggedOut)
{
    client.play("Anna presents");
    client.enterRoom();
    make<DisconnectLiveAction>()->run();
    Client::await("the alert of the loss", Client::asks);
}

// The guest confirms leaving, and the seminar ends with no wait in between, so two ways out run at
// once. Only one last screen may come of it, with no alert on top.
TEST_F(WaysOut, theFirstOneCounts)
{
    client.play("Anna presents");
    client.enterRoom();
    client.pressBack();
    client.answer();
    client.play("the seminar ends");
    Client::await("the last screen", [&] { return client.isAt<LiveFinishScreen>(); });
    letPass(1500);
    EXPECT_TRUE(client.isAt<LiveFinishScreen>());
    EXPECT_FALSE(Client::asks());
}

// One link is used three times: for the first entry, after leaving on purpose, and while the alert
// of a loss is still open.
TEST_F(WaysOut, leadBackInByTheSameLink)
{
    const QString link = client.seminar.gateway().invocation(u"liveinfo"_s);
    // The qualified name picks the version in Client, which takes a link; Guest's own is called
    // without one elsewhere.
    client.Client::enterRoom(link);
    client.pressBack();
    client.answer();
    Client::await("the last screen", [&] { return client.isAt<LiveFinishScreen>(); });
    client.Client::enterRoom(link);
    client.play("the center hangs up");
    Client::await("the alert of the loss", Client::asks);
    // Nobody has answered the alert, so the new entry has to clear it away by itself.
    client.Client::enterRoom(link);
    EXPECT_FALSE(Client::asks());
}

TEST_F(WaysOut, areNotTakenByTheLinkOfTheSeminarThatIsOpen)
{
    const QString link = client.seminar.gateway().invocation(u"liveinfo"_s);
    const auto expectRefusal = [&] {
        // The screen object itself is remembered, not just its type: a room that was left and
        // built anew would also be a LiveScreen, but not this one.
        const auto room = client.screen();
        client.Client::open(link);
        letPass(500);
        EXPECT_EQ(client.screen(), room);
        EXPECT_TRUE(LiveRoomDataManager::getInstance()->logined());
    };
    client.enterRoom();
    client.Client::enterRoom(link);  // straight from another seminar
    expectRefusal();

    client.play("the center hangs up");
    Client::await("the alert of the loss", Client::asks);
    // The way back from the background enters the room again although the alert of the loss was
    // never answered. After that the link has to count as that of the open seminar once more.
    client.toBackground();
    client.toForeground();
    Client::await("the room", [&] { return client.isAt<LiveScreen>(); });
    // The room has to be settled first, as expectRefusal() compares with the screen it finds at
    // its start.
    letPass(500);
    expectRefusal();
}

// The notice outlives the end of its seminar and even the opening of the next one, until somebody
// answers it.
TEST_F(WaysOut, leaveTheHostsNoticesToBeRead)
{
    client.enterRoom();
    client.play("the hosts notify \"Tea!\" with the link \"https://example.com/tea\"");
    Client::await("the notice", Client::asks);
    client.play("the seminar ends");
    Client::await("the last screen", [&] { return client.isAt<LiveFinishScreen>(); });
    client.open();
    Client::await("the next seminar", [&] { return client.isAt<LiveNameInputScreen>(); });
    letPass(500);
    EXPECT_TRUE(Client::findText("Tea!"));
    // Answering the notice has to bring up its link, which is recognised by its text.
    client.answer();
    EXPECT_TRUE(waitFor([] { return Client::findText("https://example.com/tea") != nullptr; }));
}

TEST_F(WaysOut, backKeyAndBackgroundChangeNothingAfterAnExpulsion)
{
    client.play("Anna presents");
    client.enterRoom();
    client.play("Maria logs in elsewhere");
    Client::await("the sheet", Client::asks);
    // Neither the back key nor a trip to the background may stand in for an answer to the sheet;
    // the client stays in the room's screen, logged out.
    client.pressBack();
    client.toBackground();
    client.toForeground();
    letPass(1000);
    EXPECT_TRUE(client.isAt<LiveScreen>());
    EXPECT_FALSE(LiveRoomDataManager::getInstance()->logined()) << "it entered again, unasked";
    // Only this answer sets the way out going.
    client.answer();
    EXPECT_TRUE(leadsOn());
}

TEST_F(WaysOut, theBackgroundLeavesTheRoomAndTheReturnEntersAgain)
{
    client.play("Anna presents");
    client.enterRoom();
    client.toBackground();
    // The room must be seen to go first. Otherwise the wait for it below could be met by the old
    // screen, before the client has entered again.
    Client::await("the end of the room", [&] { return !client.isAt<LiveScreen>(); });
    client.toForeground();
    Client::await("the room", [&] { return client.isAt<LiveScreen>(); });
    letPass(500);
    EXPECT_TRUE(LiveRoomDataManager::getInstance()->logined());
}

// The same failure is played twice. When it ends after ten seconds nobody hears of it; when it
// lasts for thirty the user is told.
TEST_F(WaysOut, theReturnWaitsForTheNetworkOfAMachineThatWakesUp)
{
    client.play("Anna presents");
    client.enterRoom();
    client.toBackground();
    // Played after the client has gone to the background, so it is the connection of the return
    // that fails.
    client.play("the center hangs up at connect");
    client.toForeground();
    letPass(10'000);
    EXPECT_FALSE(Client::asks());
    client.play("the center recovers");
    Client::await("the room", [&] { return client.isAt<LiveScreen>(); });

    client.toBackground();
    client.play("the center hangs up at connect");
    client.toForeground();
    letPass(30'000);
    Client::await("the alert", Client::asks);
}

TEST_F(WaysOut, whoReturnsToABrokenServerAsksItSeldomAndMayLeave)
{
    client.play("Anna presents");
    client.enterRoom();
    client.toBackground();
    client.play("the center refuses connect with Broken");
    client.toForeground();
    // Counts the notifications from the return on; the fixture's first entry and its leaving lie
    // before that.
    int failures = 0;
    const auto counter = make<Object>();
    NotificationCenter::getDefaultCenter()->addObserver({counter.get(), [&] { ++failures; }},
                                                        SeminarSDKNotificationNames::nWillDisconnectSeminar);
    letPass(10'000);
    // Two to four failures in ten seconds: the client does try again, but doesn't hammer a server
    // that is in trouble.
    EXPECT_GT(failures, 1);
    EXPECT_LT(failures, 5);
    client.pressBack();
    // The attempts go on failing while the question is open, and its answer must still lead out
    // afterwards.
    letPass(5000);
    client.answer();
    Client::await("the last screen", [&] { return client.isAt<LiveFinishScreen>(); });
}

TEST_F(WaysOut, anEntryThatTheBackgroundCancelledIsTakenUpAgain)
{
    // The slow connect keeps the entry under way long enough for the background to interrupt it.
    client.play("Anna presents\nthe center slows down at connect");
    client.open();
    client.enterName();
    Client::await("the entry", [&] { return client.isAt<EnterToLiveProcessScreen>(); });
    letPass(500);
    client.toBackground();
    client.play("the center recovers");
    client.toForeground();
    Client::await("the room", [&] { return client.isAt<LiveScreen>(); });
}

// A refusal leads back to the name's screen, and the second name must work not only for this entry
// but also for one after the background.
TEST_F(WaysOut, whoIsRefusedMayTryAnotherName)
{
    client.play("Anna presents\nthe center refuses connect with FULL");
    client.open();
    client.enterName();
    Client::await("the refusal", Client::asks);
    client.answer();
    Client::await("the name's screen", [&] { return client.isAt<LiveNameInputScreen>(); });
    letPass(500);
    client.play("the center recovers");
    client.enterName("Ida");
    Client::await("the room", [&] { return client.isAt<LiveScreen>(); });
    letPass(500);
    client.toBackground();
    client.toForeground();
    // The entry's screen is awaited first, so that the room found next is the new one and not the
    // one just left.
    Client::await("the entry", [&] { return client.isAt<EnterToLiveProcessScreen>(); });
    Client::await("the room", [&] { return client.isAt<LiveScreen>(); });
}

TEST_F(WaysOut, aFailedLoginAsksNothingAboutTheSeminarBefore)
{
    client.play("Anna presents\nthose who log in get a questionnaire after");
    client.enterRoom();
    client.pressBack();
    client.answer();
    // The first seminar's questionnaire has to have come, or the refused login after it would
    // prove nothing about what is left over.
    client.awaitQuestionnaire();
    client.play("the gateway refuses serviceLogin with \"Closed\"");
    client.open();
    Client::await("the refusal", Client::asks);
    client.answer();
    // The last screen has to follow the answer to the refusal.
    Client::await("the last screen", [&] { return client.isAt<LiveFinishScreen>(); });
}

TEST_F(WaysOut, leadOutOfAnAlertWithItsScreen)
{
    client.play("the center refuses connect with FULL");
    // One name of 100 characters and one of 5. The second round starts from the last screen that
    // the first one led to.
    for (const QString& name : {u"Maria"_s.repeated(20), u"Maria"_s}) {
        client.open();
        client.enterName(name);
        Client::await("the refusal", Client::asks);
        letPass(500);
        // The back key is pressed with the refusal still open. The answer then leads to the last
        // screen, and the refusal must vanish along with the screen it belonged to.
        client.pressBack();
        client.answer();
        Client::await("the last screen", [&] { return client.isAt<LiveFinishScreen>(); });
        EXPECT_TRUE(waitFor([] { return !Client::asks(); }, 1000)) << name.toStdString();
    }
}

TEST_F(WaysOut, noBringsThePasswordWindowBack)
{
    // With a hash in the settings the client asks for a password. Its value doesn't matter, as
    // none is ever entered.
    client.seminar.settings().set("passwordHash", "whatever");
    client.open();
    Client::await("the window", [&] { return client.shows(SkinConst::CloseButtonSkin()); });
    letPass(400);
    client.pressBack();
    // The second button, which declines; answer() without a number confirms.
    client.answer(1);
    Client::await("the window", [&] { return client.shows(SkinConst::CloseButtonSkin()); });
}

}  // namespace
}  // namespace aulivo::testing

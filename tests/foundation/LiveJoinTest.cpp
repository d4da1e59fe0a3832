/*
 * Tests joining and leaving a seminar against scripted servers: the order of the steps, what
 * happens when one of them fails, hangs up or stays silent, and that a later join is unaffected by
 * an earlier one. A test scripts a fault through the seminar, lets the member log in and join,
 * then compares the news, the clients of the servers and the connections that remain. letPass
 * moves time by an exact amount, while waitFor only requires that something comes about in the
 * end.
 */
#include "PlayedSeminarTest.h"
#include "core/NotificationCenter.h"
#include "data/ConnectLiveEvent.h"
#include "data/SeminarSDKNotificationNames.h"
#include "foundation/LiveRoomDataManager.h"
#include "foundation/join/DisconnectLiveAction.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "foundation/users/MyUserData.h"
#include "foundation/users/UserList.h"
#include "net/LiveServerConnectionManager.h"
#include "runtime/time/Schedule.h"
#include "service/net/TestCertificate.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::Member;
using testing::waitFor;
using Failed = ConnectLiveErrorEvent;

using LiveJoinTest = testing::PlayedSeminarTest;

// Joining

TEST_F(LiveJoinTest, connectsEveryServerAndFetchesTheRoom)
{
    seminar.play("Ben speaks");
    member.login();
    member.join();
    letPass(0);
    ASSERT_TRUE(member.isInRoom()) << "each step follows the one before at once";
    // The center and the whiteboard are both probed before either is connected; the relay is
    // probed only when both stand.
    EXPECT_EQ(member.news(), (QStringList{"didProtocolCompleteOnCenterServer", "didProtocolCompleteOnWhiteboardServer",
                                          "didConnectCompleteOnCenterServer", "didConnectCompleteOnWhiteboardServer",
                                          "didProtocolCompleteOnRelayServer", "didConnectCompleteOnRelayServer",
                                          "didCompleteConnectSeminar", "didConnectToSeminar", "didInitializeSeminar"}));
    EXPECT_EQ(server("p_Check").clients().size(), 1) << "all servers are on one host";

    const auto client = server("center").clients().back();
    EXPECT_EQ(client->connectArguments().front(), Value("MOBILE_AUDIENCE"));
    QStringList calls;
    for (const auto& call : client->calls())
        calls += call.method;
    // createStream belongs to the streams and not to the questions about the room, whose order is
    // compared here.
    calls.removeAll("createStream");
    EXPECT_EQ(calls, (QStringList{"getProhibitChatList", "submitRelayServerUserLog", "getOpinionaireStatus",
                                  "getRoomStatus", "getAudienceUsersLength", "getSpeaker", "getPresentationChairman"}));
    const Value whiteboardLogin = server("whiteboard").clients().back()->connectArguments().front();
    EXPECT_EQ(whiteboardLogin["appMode"], Value("MOBILE_AUDIENCE"));
    EXPECT_EQ(whiteboardLogin["userName"], Value("Me"));

    const auto room = LiveRoomDataManager::getInstance();
    EXPECT_TRUE(room->logined() && room->keepAlive() && room->publishing());
    EXPECT_EQ(room->audienceLength(), 2);
    EXPECT_EQ(UserList::getInstance()->presenter()->uid, u"Anna"_s);
    EXPECT_EQ(UserList::getInstance()->speaker()->uid, u"Ben"_s);

    seminar.play("the recording is on");
    EXPECT_TRUE(waitFor([&] { return room->recording(); })) << "broadcasts don't arrive";
    EXPECT_TRUE(Member::leave());
}

TEST_F(LiveJoinTest, joinsOverWhatGetsThrough)
{
    // Has to come before the rtmps round, whose TLS handshake depends on the test certificate
    // being accepted.
    service::TestCertificate::instance()->trust();
    for (const QString protocol : {"rtmp", "rtmpt", "rtmps"}) {
        SCOPED_TRACE(protocol.toStdString());
        const int open = seminar.server().port();
        // The first entry fails each time, so the join has to fall back to the second, which
        // offers the protocol under test on the port that the server really listens on.
        seminar.settings().set("protocolList",
                               Value::list({Value::record({{"protocol", "rtmp"}, {"port", 1}}),  // closed
                                            Value::record({{"protocol", protocol}, {"port", open}})}));
        seminar.settings().set("centerFmsAddress", "localhost");  // the certificate's name
        member.login();
        member.join();
        ASSERT_TRUE(waitFor([this] { return member.isInRoom(); }));
        // The colon matters: without it "rtmp" would also match an address that begins with
        // "rtmpt" or "rtmps".
        EXPECT_TRUE(LiveServerConnectionManager::center()->connectionProxy()->uri().startsWith(protocol + u':'));
        EXPECT_TRUE(Member::leave());
        EXPECT_TRUE(waitFor([this] { return connected() == nobody; }));
    }
}

// A host uses two connections to the center, one for the meeting and one for video that hands over
// the own pid, and none to the relay.
TEST_F(LiveJoinTest, hostsStreamOnTheirOwnAndAskForMore)
{
    seminar.settings().set("isAudience", "0");
    member.login();
    member.join("Carl", {});
    ASSERT_TRUE(waitFor([this] { return member.isInRoom(); }));
    const auto& clients = server("center").clients();
    ASSERT_EQ(clients.size(), 2);
    EXPECT_EQ(clients[0]->connectArguments().front(), Value("MEETING"));
    EXPECT_EQ(clients[0]->calls("getAudienceForRandom").size(), 1);
    EXPECT_EQ(clients[0]->calls("getWaitingUsersLength").size(), 1);
    EXPECT_EQ(clients[1]->connectArguments(), (std::vector<Value>{"VIDEO", MyUserData::getInstance()->pid}));
    EXPECT_TRUE(server("relay").clients().empty());
    EXPECT_TRUE(Member::leave());
    EXPECT_TRUE(waitFor([this] { return connected() == nobody; }));
}

// Failures

TEST_F(LiveJoinTest, goesOnWithoutWhatTheCenterRefuses)
{
    // A refusal costs only the information asked for: the join still completes, and no speaker is
    // known.
    for (const char* question : {"getProhibitChatList", "getRoomStatus", "getSpeaker"}) {
        seminar.play(u"the center refuses %1 with NO"_s.arg(question));
        EXPECT_TRUE(joins()) << question;
        EXPECT_FALSE(UserList::getInstance()->isPresentSpeaker());
        EXPECT_TRUE(Member::leave());
    }
}

// A failure at the center isn't followed by a leave, unlike one at the whiteboard, which is left
// after five seconds. Ten seconds pass to show this, and the join remains pending: joining again
// has no effect until cancel is called.
TEST_F(LiveJoinTest, leavesFailuresOfTheCenterToTheCaller)
{
    seminar.play("the center refuses connect with FULL");
    member.login();
    std::uint32_t reason = 0;
    LiveCore::getInstance()->addEventListener(Failed::DID_CONNECT_ERROR_ON_CENTER_SERVER,
                                              [&](const Failed& event) { reason = event.reason(); });
    member.join();
    ASSERT_TRUE(hears(Failed::DID_CONNECT_ERROR_ON_CENTER_SERVER));
    EXPECT_EQ(reason, 19);
    letPass(10'000);
    EXPECT_TRUE(server("whiteboard").clients().empty());

    seminar.play("the center recovers");
    member.join();
    // A join that works is complete after this much time, so not being in the room means that the
    // call was ignored, not that it is slow.
    letPass(0);
    EXPECT_FALSE(member.isInRoom()) << "the failed join was not given up yet";
    LiveCore::getInstance()->cancel();
    member.join();
    EXPECT_TRUE(waitFor([this] { return member.isInRoom(); }));
}

TEST_F(LiveJoinTest, leavesByItselfFiveSecondsAfterAnotherServerFailed)
{
    seminar.play("the whiteboard refuses connect with NO");
    member.login();
    member.join();
    ASSERT_TRUE(hears(Failed::DID_CONNECT_ERROR_ON_WHITEBOARD_SERVER));
    // The limit is checked from both sides: 4999 ms after the failure the center is still
    // connected, and one more closes it.
    letPass(4999);
    EXPECT_TRUE(LiveServerConnectionManager::center()->isConnected());
    letPass(1);
    EXPECT_FALSE(LiveServerConnectionManager::center()->isConnected());
}

// The two servers differ: losing the center ends the join before DID_CONNECT_TO_SEMINAR, while
// losing the whiteboard lets it go on and connects that server again once it has recovered.
TEST_F(LiveJoinTest, noticesWhatWasLostWhileTheOthersWereBeingConnected)
{
    seminar.play("the center hangs up at createStream");
    member.login();
    member.join();
    ASSERT_TRUE(hears(LiveCoreEvent::DID_ILLEGAL_DISCONNECT_FROM_CENTER_SERVER));
    EXPECT_FALSE(member.hasHeard(LiveCoreEvent::DID_CONNECT_TO_SEMINAR));
    letPass(0);
    EXPECT_EQ(connected(), nobody);

    seminar.play("the center recovers");
    seminar.play("the whiteboard hangs up at createStream");
    member.login();
    member.join();
    ASSERT_TRUE(hears(LiveCoreEvent::DID_ILLEGAL_DISCONNECT_FROM_WHITEBOARD_SERVER));
    seminar.play("the whiteboard recovers");
    letPass(200);
    EXPECT_TRUE(member.hasHeard(LiveCoreEvent::DID_RECONNECT_TO_WHITEBOARD_SERVER));
    EXPECT_TRUE(member.isInRoom());
    EXPECT_EQ(connected(), one);
}

TEST_F(LiveJoinTest, aNewJoinInheritsNothingFromACancelledOne)
{
    // lastStep is the last news before the silent server would be connected, and lost names the
    // servers that stand by then and have to hang up. With a silent center none stands yet; with a
    // silent relay the center and the whiteboard do.
    const struct {
        const char* silent;
        QString lastStep;
        QStringList lost;
    } cases[] = {
        {"center", ConnectLiveEvent::DID_PROTOCOL_COMPLETE_ON_WHITEBOARD_SERVER, {}},
        {"relay", ConnectLiveEvent::DID_PROTOCOL_COMPLETE_ON_RELAY_SERVER, {"center", "whiteboard"}},
    };
    int calls = 0;
    LiveRemoteEventDispatcher::getInstance()->addEventListener(RemoteEvent::CALLED_MOBILE_USER, [&] { ++calls; });
    for (const auto& [silent, lastStep, lost] : cases) {
        SCOPED_TRACE(silent);
        seminar.play(u"the %1 falls silent at connect"_s.arg(silent));
        member.login();
        member.join();
        ASSERT_TRUE(hears(lastStep));
        for (const QString& name : lost)
            seminar.play(u"the %1 hangs up"_s.arg(name));
        // cancel comes only after every connection is gone, so no closing connection is left that
        // could clean up after the old join.
        EXPECT_TRUE(waitFor([] { return !DisconnectLiveAction::isAnyServerConnected(); }));
        LiveCore::getInstance()->cancel();

        server(silent).onCommand = {};
        member.join();
        ASSERT_TRUE(waitFor([this] { return member.isInRoom(); }));
        calls = 0;
        seminar.play("the center calls calledMobileUser");
        EXPECT_TRUE(waitFor([&] { return calls > 0; }));
        // A listener left over from the cancelled join would pass the same call on a second time.
        EXPECT_EQ(calls, 1);
        EXPECT_TRUE(Member::leave());
    }
}

TEST_F(LiveJoinTest, aNewJoinIsSafeFromTheEndOfAFailedOne)
{
    const struct {
        const char* name;
        std::function<void()> whenToldOfTheFailure;
    } cases[] = {
        {"nobody has left yet", [] {}},
        {"left at once", [] { EXPECT_TRUE(Member::leave()); }},
        {"given up", [] { LiveCore::getInstance()->cancel(); }},
    };
    for (const auto& [name, whenTold] : cases) {
        SCOPED_TRACE(name);
        seminar.play("the whiteboard refuses connect with NO");
        member.login();
        LiveCore::getInstance()->addEventListener(Failed::DID_CONNECT_ERROR_ON_WHITEBOARD_SERVER,
                                                  [whenTold = whenTold] { whenTold(); });
        member.join();
        ASSERT_TRUE(hears(Failed::DID_CONNECT_ERROR_ON_WHITEBOARD_SERVER));
        seminar.play("the whiteboard recovers");
        // The failed join would leave 5000 ms after its failure. The new one starts at 4000 and is
        // watched until at least 6000, so a leave that was still scheduled would fall into it and
        // close its center.
        letPass(4000);
        member.join();
        EXPECT_TRUE(waitFor([this] { return member.isInRoom(); }));
        letPass(2000);
        EXPECT_TRUE(LiveServerConnectionManager::center()->isConnected());
        EXPECT_TRUE(waitFor([this] { return connected() == one; })) << "something of the failed join is left";
        EXPECT_TRUE(Member::leave());
    }
}

// Leaving

TEST_F(LiveJoinTest, closesAndAwaitsEveryConnection)
{
    ASSERT_TRUE(joins());
    QStringList posted;
    const auto center = NotificationCenter::getDefaultCenter();
    // An observer without a name gets every notification, which is what allows the whole order to
    // be compared.
    center->addObserver({[&](const Notification& notification) { posted += notification.nameAsString(); }});
    EXPECT_TRUE(Member::leave());
    posted.replaceInStrings("SeminarSDKNotificationNames.", "");
    EXPECT_EQ(posted, (QStringList{"nWillDisconnectSeminar", "nDidDisconnectFromStreamingServer",
                                   "nDidDisconnectFromCenterServer", "nDidDisconnectFromRelayServer",
                                   "nDidDisconnectFromWhiteboardServer", "nDidDisconnectSeminar"}))
        << "the own stream ends first, whether there was one or not";
    EXPECT_TRUE(waitFor([this] { return connected() == nobody; }));
    EXPECT_FALSE(LiveRoomDataManager::getInstance()->logined());

    // A second leave still announces its beginning, its end and the end of the own stream, but
    // names no server, as none was connected.
    posted.clear();
    EXPECT_TRUE(Member::leave());
    posted.replaceInStrings("SeminarSDKNotificationNames.", "");
    EXPECT_EQ(posted,
              (QStringList{"nWillDisconnectSeminar", "nDidDisconnectFromStreamingServer", "nDidDisconnectSeminar"}))
        << "nothing was left to close";
}

/// A server that doesn't answer is waited for until the user has enough.
TEST_F(LiveJoinTest, canBeLeftAtEveryStep)
{
    // Each pair names a server and the command it doesn't answer; together they stop the join at
    // the probe, at each connection and at questions to the center. Every step is left twice, with
    // and without a cancel before.
    const std::pair<const char*, const char*> steps[] = {
        {"probe", "connect"},        {"center", "connect"},    {"whiteboard", "connect"},
        {"relay", "connect"},        {"center", "getSpeaker"}, {"center", "getOpinionaireStatus"},
        {"center", "getRoomStatus"},
    };
    for (const auto& [name, command] : steps) {
        for (const bool cancelsFirst : {false, true}) {
            SCOPED_TRACE(::testing::Message() << name << ' ' << command << (cancelsFirst ? ", cancelled" : ""));
            seminar.play(u"the %1 falls silent at %2"_s.arg(name, command));
            member.login();
            member.join();
            letPass(0);
            EXPECT_FALSE(member.isInRoom());
            if (cancelsFirst)
                LiveCore::getInstance()->cancel();
            const double beganMs = Schedule::instance().now();
            EXPECT_TRUE(Member::leave());
            // The clock must not move during the leave: it is complete without waiting for the
            // silent server or for a timeout.
            EXPECT_EQ(Schedule::instance().now(), beganMs) << "the user has waited long enough";
            const QStringList toldUntilThen = member.news();
            // Now the late answer can arrive. It must neither leave a connection open nor add to
            // the news, as the join it belongs to is over.
            seminar.play(u"the %1 recovers"_s.arg(name));
            letPass(0);
            EXPECT_EQ(connected(), nobody) << "the answer came too late";
            EXPECT_EQ(member.news(), toldUntilThen);

            member.join();  // without another login, as after a name that was taken
            ASSERT_TRUE(waitFor([this] { return member.isInRoom(); }));
            letPass(0);
            // One and not two: the abandoned join must not finish next to the new one.
            EXPECT_EQ(member.news().count(LiveCoreEvent::DID_INITIALIZE_SEMINAR), 1);
            EXPECT_TRUE(LiveRoomDataManager::getInstance()->logined()) << "the old join ended the new one";
            EXPECT_TRUE(Member::leave());
        }
    }
}

TEST_F(LiveJoinTest, aCancelledJoinIsLeftWhenItsStepIsOver)
{
    member.login();
    // Cancelling from inside a handler takes effect as the step completes: the center that was
    // just connected is closed again, and the whiteboard is never tried.
    LiveCore::getInstance()->addEventListener(ConnectLiveEvent::DID_CONNECT_COMPLETE_ON_CENTER_SERVER,
                                              [] { LiveCore::getInstance()->cancel(); });
    member.join();
    letPass(0);
    ASSERT_TRUE(member.hasHeard(ConnectLiveEvent::DID_CONNECT_COMPLETE_ON_CENTER_SERVER));
    EXPECT_EQ(connected(), nobody);
    EXPECT_TRUE(server("whiteboard").clients().empty());

    member.login();
    // Only the initialization of the room is still to come here, so even with every server
    // connected a cancel keeps the member out.
    LiveCore::getInstance()->addEventListener(LiveCoreEvent::DID_CONNECT_TO_SEMINAR,
                                              [] { LiveCore::getInstance()->cancel(); });
    member.join();
    letPass(0);
    ASSERT_TRUE(member.hasHeard(LiveCoreEvent::DID_CONNECT_TO_SEMINAR));
    EXPECT_EQ(connected(), nobody);
    EXPECT_FALSE(member.isInRoom());
}

}  // namespace
}  // namespace aulivo

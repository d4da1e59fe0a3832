/*
 * Follows the connection between a member of the audience and its relay: what the relay is told
 * about streams, and when the client keeps, replaces or gives up the connection. The tests
 * silence, refuse or hang up single servers, or make addresses unreachable, let seconds pass and
 * then look at the relay's clients and the room's state. In the room, logined stands for the
 * seminar going on, receiving for streams that may play, and keepAlive for a center that answers,
 * and these can differ. Where only the relay should seem silent, the center's client is made to
 * call ping every second.
 */
#include "data/ConnectLiveErrorEvent.h"
#include "foundation/LiveRoomDataManager.h"
#include "foundation/PlayedSeminarTest.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "foundation/users/UserList.h"
#include "net/LiveServerConnectionManager.h"
#include "net/NetworkWatch.h"
#include "net/relay/LiveCdnTroubleInfo.h"
#include "runtime/network/Hosts.h"
#include "service/net/PlayedHosts.h"
#include "support/PlayedTime.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::waitFor;

/// What a member of the audience and its relay do for each other.
class RelayTest : public testing::PlayedSeminarTest {
protected:
    // Gathers the second argument of each such call. Repeated calls stay in the list, so count()
    // tells how often the relay was told about a name.
    QStringList names(const char* method)
    {
        QStringList names;
        for (const auto& arguments : server("relay").calls(method))
            names += arguments.at(1).toText();
        return names;
    }
    // The count includes connections that have been replaced: 1 means that the first was never
    // followed by another, 2 that there was one more. Many tests ignore the result and use this
    // only to let time pass.
    std::size_t connectionsAfter(int seconds)
    {
        letPass(1000 * seconds);
        return server("relay").clients().size();
    }
    // The address that the newest client gave on connecting. There must have been at least one
    // client.
    QString edge() { return server("relay").clients().back()->connectArguments().at(1).toText(); }

    // Initialised after the base class, whose seminar server must already have its port.
    service::PlayedHosts hosts{seminar.server().port()};
};

TEST_F(RelayTest, learnsWhereItFindsTheStreamsThatAreGoingToBePlayed)
{
    ASSERT_TRUE(joins());
    const QString anna = seminar.center().person("Anna").publishId;
    ASSERT_TRUE(waitFor([&] { return names("quazelCdnAddOrigin").contains(anna); }));

    seminar.play("Ben speaks");
    const QString ben = seminar.center().person("Ben").publishId;
    EXPECT_TRUE(waitFor([&] { return names("quazelCdnAddOrigin").contains(ben); }));
    seminar.play("the speaker stops");
    EXPECT_TRUE(waitFor([&] { return names("quazelCdnRemoveOrigin").contains(ben); }));
    EXPECT_TRUE(testing::Member::leave());
}

TEST_F(RelayTest, goesOnSendingWhoIsAnnouncedAnew)
{
    ASSERT_TRUE(joins());
    const QString anna = seminar.center().person("Anna").publishId;
    seminar.play("Anna stops presenting \n Anna presents");
    // Two additions show that the new announcement has got through. Only then does the absence of
    // a removal mean anything.
    ASSERT_TRUE(waitFor([&] { return names("quazelCdnAddOrigin").count(anna) == 2; }));
    letPass(0);
    EXPECT_FALSE(names("quazelCdnRemoveOrigin").contains(anna));
}

TEST_F(RelayTest, isLeftForAnotherEdgeWhenTheServiceSaysThatItIsTroubled)
{
    ASSERT_TRUE(joins());
    ASSERT_EQ(edge(), u"127.0.0.1"_s);
    // This recommendation does not call the present edge deprecated. The second one does, and the
    // client must then go to the address named there, not to the earlier 127.0.0.3.
    seminar.play(uR"(the center calls noticeRecommendEdge with {"recommend": [["127.0.0.3", 1]]})"_s);
    seminar.play(
        uR"(the center calls noticeRecommendEdge with
                     {"deprecated": [["127.0.0.1", 1]], "recommend": [["127.0.0.2", 1]]})"_s.simplified());
    letPass(0);
    EXPECT_EQ(edge(), u"127.0.0.2"_s);
    const QString anna = seminar.center().person("Anna").publishId;
    EXPECT_EQ(names("quazelCdnAddOrigin").count(anna), 2) << "it must be told again";
    EXPECT_TRUE(testing::Member::leave());
}

TEST_F(RelayTest, isConnectedAnewWhenItHangsAsSoonAsItCanBeReached)
{
    ASSERT_TRUE(joins());
    const auto room = LiveRoomDataManager::getInstance();
    hosts.areAllUnreachable = true;
    seminar.play("the relay falls silent \n the center falls silent");
    // With no address in reach, the client must wait instead of trying in vain, and the seminar
    // must not count as ended.
    EXPECT_EQ(connectionsAfter(30), 1U) << "the own network is away";
    EXPECT_FALSE(room->keepAlive());
    EXPECT_TRUE(room->logined());

    hosts.areAllUnreachable = false;
    // Within 8 s of the network's return there is a second connection. The center is still silent,
    // so receiving comes back before keepAlive does.
    EXPECT_EQ(connectionsAfter(8), 2U);
    EXPECT_TRUE(room->receiving()) << "streams may play again, although the center hangs";
    EXPECT_FALSE(room->keepAlive());
    EXPECT_TRUE(LiveServerConnectionManager::relay()->isConnected());
    seminar.play("the center recovers");
    connectionsAfter(8);
    EXPECT_TRUE(room->keepAlive());
}

TEST_F(RelayTest, goesOnSendingWhileTheCenterAloneIsSilent)
{
    ASSERT_TRUE(joins());
    const auto room = LiveRoomDataManager::getInstance();
    // Each second the relay sends something, so the center is the only one that is silent.
    const auto pass = [this](int seconds) {
        for (; seconds > 0; --seconds) {
            server("relay").clients().back()->call("ping");
            connectionsAfter(1);
        }
    };
    seminar.play("the center falls silent");
    pass(8);
    LiveCore::getInstance()->network()->doubt();  // as when what is sent from the floor gets stuck
    // After 8 and 6 seconds, 14 s of silence are still tolerated in spite of the doubt. After 10
    // more, at 24 s, the center counts as hanging.
    pass(6);
    EXPECT_TRUE(room->keepAlive());
    pass(10);
    EXPECT_FALSE(room->keepAlive()) << "chat lines go nowhere";
    EXPECT_TRUE(room->receiving());
    EXPECT_EQ(server("relay").clients().size(), 1U);
    EXPECT_EQ(server("center").clients().size(), 1U) << "another one would be another login";
    seminar.play("the center recovers");
    connectionsAfter(8);
    EXPECT_TRUE(room->keepAlive());
}

TEST_F(RelayTest, mayDropWhoHasSlept)
{
    ASSERT_TRUE(joins());
    connectionsAfter(3);
    // The relay hangs up right after the device wakes. That must be taken as a result of the sleep
    // and lead to a new connection, whereas a hang-up in an undisturbed seminar ends it.
    testing::PlayedTime::current()->sleep(20'000);
    seminar.play("Ben joins \n the relay hangs up");
    letPass(0);
    EXPECT_TRUE(LiveRoomDataManager::getInstance()->logined());
    connectionsAfter(3);
    EXPECT_TRUE(LiveServerConnectionManager::relay()->isConnected());
}

TEST_F(RelayTest, mayDropWhoWasAwayAlsoAWhileAfterTheNetworkIsBack)
{
    ASSERT_TRUE(joins());
    hosts.areAllUnreachable = true;
    seminar.play("the relay falls silent \n the center falls silent");
    connectionsAfter(20);
    seminar.play("the center recovers \n Ben joins");
    connectionsAfter(4);
    // The center answers again by now, but the relay's addresses are still out of reach. The
    // hang-up belongs to the time away, so the client stays logged in and connects once the hosts
    // are back.
    seminar.play("the relay hangs up");
    connectionsAfter(1);
    EXPECT_TRUE(LiveRoomDataManager::getInstance()->logined()) << "the seminar goes on";

    hosts.areAllUnreachable = false;
    connectionsAfter(8);
    EXPECT_TRUE(LiveServerConnectionManager::relay()->isConnected());
}

TEST_F(RelayTest, isFoundAgainAfterAnAttemptThatLedNowhereThoughTheSecondaryIsOutOfReach)
{
    seminar.play(
        uR"(the setting relayServers is
                     [{"type": 1, "address": "127.0.0.1", "applicationName": "relay"},
                      {"type": 1, "address": "127.0.0.9", "applicationName": "relay"}])"_s.simplified());
    hosts.unreachable = {"127.0.0.9"};
    ASSERT_TRUE(joins());
    // The refusal comes first, so that an attempt made after the silence is turned away. With the
    // secondary unreachable as well, no way is left until the relay recovers.
    seminar.play("the relay refuses connect with NO \n the relay falls silent \n the center falls silent");
    connectionsAfter(30);
    EXPECT_FALSE(LiveServerConnectionManager::relay()->isConnected());
    seminar.play("the relay recovers");
    connectionsAfter(15);
    EXPECT_TRUE(LiveServerConnectionManager::relay()->isConnected());
}

/// Though an attempt to find another one is under way, and may take long.
TEST_F(RelayTest, isTakenAsSoonAsItIsBackAfterItHadVanished)
{
    seminar.play(
        uR"(the setting relayServers is
                     [{"type": 1, "address": "127.0.0.1", "applicationName": "relay"},
                      {"type": 1, "address": "127.0.0.9", "applicationName": "backup"}])"_s.simplified());
    // The backup accepts the connection but falls silent at the first command, so an attempt there
    // neither succeeds nor fails.
    server("backup").onCommand = [](service::RtmpPeer& client, const QString&) { client.link().fallSilent(); };
    ASSERT_TRUE(joins());
    const auto secondPasses = [this] {
        server("center").clients().back()->call("ping");
        connectionsAfter(1);
    };
    seminar.play("the relay falls silent");
    hosts.unreachable = {"127.0.0.1"};
    connectionsAfter(3);
    LiveCore::getInstance()->network()->doubt();  // as when a stream is awaited
    // Waits until the client has turned to the backup, for 20 s at most. The first relay may come
    // back only then, or no attempt would be under way.
    for (int i = 0; i < 20 && server("backup").clients().empty(); ++i)
        secondPasses();
    ASSERT_EQ(server("backup").clients().size(), 1U);
    hosts.unreachable = {};
    for (int i = 0; i < 5; ++i)
        secondPasses();
    EXPECT_TRUE(LiveServerConnectionManager::relay()->isConnected());
    // Still a single client at the backup: the relay was taken while that attempt was pending, not
    // after a second one.
    EXPECT_EQ(server("backup").clients().size(), 1U);
}

/// As in a break, or for whoever has the floor. A tunnel's silence passes in played time.
TEST_F(RelayTest, isReplacedOnceItNoLongerAnswersThoughNothingIsAwaitedOnIt)
{
    seminar.play(R"(the setting protocolList is [{"protocol": "rtmpt", "port": 80}])");
    member.login();
    member.join();
    ASSERT_TRUE(waitFor([this] { return member.isInRoom(); }));
    // The connection stays open but nothing gets through, so only the lack of answers can give it
    // away.
    server("relay").clients().back()->link().dropPackets(true);
    // Finding out and connecting anew must both fit into these 125 s. The center's pings keep the
    // network as a whole from looking dead.
    for (int second = 0; second < 125; ++second) {
        server("center").clients().back()->call("ping");
        connectionsAfter(1);
    }
    EXPECT_TRUE(LiveRoomDataManager::getInstance()->logined()) << "nobody has ended the seminar";
    EXPECT_TRUE(LiveServerConnectionManager::relay()->isConnected());
    EXPECT_EQ(server("relay").clients().size(), 2U);
}

/// Servers end a tunnel with an answer.
TEST_F(RelayTest, isReplacedWhereAWebProxyBreaksItsAnswerOff)
{
    seminar.play(R"(the setting protocolList is [{"protocol": "rtmpt", "port": 80}])");
    ASSERT_TRUE(joins());
    seminar.server().web().disturb = [](const auto&, service::HttpResponse& response) {
        // Only the answer that carries these words is cut, so the rest of the tunnel's traffic
        // goes on undisturbed.
        if (response.body.contains("broken off"))
            response.cutAfter = 1;
    };
    server("relay").clients().back()->call("ping", {u"broken off"_s});
    EXPECT_EQ(connectionsAfter(5), 2U);
    EXPECT_TRUE(LiveRoomDataManager::getInstance()->logined());
    EXPECT_TRUE(LiveServerConnectionManager::relay()->isConnected());

    // The counterpart: when the relay itself hangs up, with no trouble before it, the seminar is
    // over.
    seminar.play("the relay hangs up");
    connectionsAfter(1);
    EXPECT_FALSE(LiveRoomDataManager::getInstance()->logined());
}

TEST_F(RelayTest, isReachedByItsOtherAddressOnceTheFirstLosesAllPackets)
{
    ASSERT_TRUE(joins());
    const quint16 port = seminar.server().port();
    const service::Listener first(port, [](const auto&) {}, "127.0.0.2");
    first.dropPackets();
    aulivo::hosts::setMapping([port](const auto&) { return aulivo::hosts::Address{"relay.test", port}; });
    aulivo::hosts::setNames({{"relay.test", {QHostAddress("127.0.0.2"), QHostAddress("127.0.0.1")}}});
    seminar.play("the relay falls silent");
    for (int second = 0; second < 9; ++second) {
        server("center").clients().back()->call("ping");
        connectionsAfter(1);
        // Six seconds have passed by then, which leaves three for the move to the second address.
        if (second == 5)
            LiveCore::getInstance()->network()->doubt();  // as when a stream is awaited
    }
    EXPECT_EQ(server("relay").clients().size(), 2U);
    EXPECT_TRUE(LiveServerConnectionManager::relay()->isConnected());
    // The names are set through a free function and not through the fixture, so they are cleared
    // by hand, or later tests would resolve relay.test as well.
    aulivo::hosts::setNames({});
}

/// Attempts then say nothing of the relay.
TEST_F(RelayTest, isLookedForAgainWhenTheNetworkFailsDuringAChange)
{
    ASSERT_TRUE(joins());
    seminar.play("the relay falls silent at connect");
    // Makes the client leave its edge and connect anew, which the silence at connect then holds
    // up. The center must fall silent only during this change, hence the wait for the
    // disconnection.
    seminar.play(R"(the center broadcasts {"method": "noticeClearDeprecatedEdge"})");
    ASSERT_TRUE(waitFor([this] { return !LiveServerConnectionManager::relay()->isConnected(); }));
    seminar.play("the center falls silent");
    connectionsAfter(30);
    EXPECT_TRUE(LiveRoomDataManager::getInstance()->logined());
    seminar.play("the relay recovers \n the center recovers");
    connectionsAfter(15);
    EXPECT_TRUE(LiveServerConnectionManager::relay()->isConnected());
}

TEST_F(RelayTest, learnsOnlyOnceChangedOfSomebodyWhoIsAnnounced)
{
    seminar.play("the setting additionalBufferTime is 2");
    ASSERT_TRUE(joins());
    // A delay of 3000 for the presenter puts off Ben's appearance. The relay must hear of him at
    // once, and the new edge again, although he is not yet in the user list as a present speaker.
    LiveRemoteEventDispatcher::getInstance()->setStreamDelays(
        [] { return LiveRemoteEventDispatcher::StreamDelays{.presenter = 3000}; });
    seminar.play("Ben speaks");
    const QString ben = seminar.center().person("Ben").publishId;
    ASSERT_TRUE(waitFor([&] { return names("quazelCdnAddOrigin").contains(ben); }));
    seminar.play(R"(the center broadcasts {"method": "noticeClearDeprecatedEdge"})");
    EXPECT_TRUE(waitFor([&] { return names("quazelCdnAddOrigin").count(ben) == 2; }));
    EXPECT_FALSE(UserList::getInstance()->isPresentSpeaker()) << "Ben's picture is still to come";
}

TEST_F(RelayTest, isLeftForTheSecondaryAlsoWhenThatIsToldDuringAChange)
{
    seminar.play(
        uR"(the setting relayServers is
                     [{"type": 1, "address": "127.0.0.1", "applicationName": "relay"},
                      {"type": 1, "address": "127.0.0.9", "applicationName": "relay"}])"_s.simplified());
    ASSERT_TRUE(joins());
    seminar.play(R"(the center broadcasts {"method": "noticeClearDeprecatedEdge"})");
    // The hint about the secondary has to arrive while no relay is connected, so that it meets a
    // change already begun.
    ASSERT_TRUE(waitFor([this] { return !LiveServerConnectionManager::relay()->isConnected(); }));
    seminar.play(R"(the center calls noticeRecommendEdge with {"useSecondary": true})");
    EXPECT_TRUE(waitFor([&] { return edge() == u"127.0.0.9"; })) << edge().toStdString();
}

TEST_F(RelayTest, isNotLeftBeforeTheSeminarIsJoined)
{
    const auto relay = LiveServerConnectionManager::relay();
    relay->addEventListener(ConnectionManagerEvent::DID_CONNECT, [] {
        LiveRemoteEventDispatcher::getInstance()->dispatchEvent(make<RemoteEvent>(
            RemoteEvent::UPDATE_EDGE_INFO, LiveCdnTroubleInfo::create(Value::record({{"useSecondary", true}}))));
    });
    seminar.play(
        uR"(the setting relayServers is
                     [{"type": 1, "address": "127.0.0.1", "applicationName": "relay"},
                      {"type": 1, "address": "127.0.0.9", "applicationName": "relay"}])"_s.simplified());
    ASSERT_TRUE(joins());
    EXPECT_TRUE(waitFor([&] { return edge() == u"127.0.0.9"; })) << edge().toStdString();
}

TEST_F(RelayTest, takesTheSeminarAlongWhenNoOtherEdgeCanBeHad)
{
    ASSERT_TRUE(joins());
    // The refusal is set before the change is asked for. The client then reports the error and
    // gives up the center too, so nobody is connected 5 s later.
    seminar.play("the relay refuses connect with NO");
    seminar.play(R"(the center broadcasts {"method": "noticeClearDeprecatedEdge"})");
    EXPECT_TRUE(hears(ConnectLiveErrorEvent::DID_CONNECT_ERROR_ON_RELAY_SERVER)) << "the user would never learn why";
    letPass(5000);
    EXPECT_EQ(connected(), nobody);
}

}  // namespace
}  // namespace aulivo

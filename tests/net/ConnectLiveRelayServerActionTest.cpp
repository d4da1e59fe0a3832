/*
 * Runs the action that finds and connects a relay against servers played on a simulated network,
 * and checks where the connection ends up. A test fills the settings, logs in with a list of
 * relays and runs an action; a check of the protocol comes first, then the connection, then the
 * relay's confirmation through callGateway. The events that are heard tell how far a run came. The
 * relay configuration and the connection manager are shared between runs, so a test that logs in
 * again usually resets the configuration, or the choices of the last run would still count.
 */
#include "net/relay/ConnectLiveRelayServerAction.h"

#include <gtest/gtest.h>

#include "SeminarNetwork.h"
#include "core/NotificationCenter.h"
#include "data/ConnectLiveErrorEvent.h"
#include "data/ConnectLiveEvent.h"
#include "data/SeminarSDKNotificationNames.h"
#include "data/settings/LiveDefine.h"
#include "net/relay/LiveRelayConfiguration.h"
#include "net/relay/LiveRelayConnectionManager.h"
#include "runtime/encoding/Json.h"
#include "support/Heard.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::waitFor;
using Action = ConnectLiveRelayServerAction;

// An entry of the relay list: relay(1, "own") stands for own.test with the application "relay".
// Entries of type 3 are reached under the address from akamaiConfig instead, without the seminar
// at the end.
Value relay(int type, const QString& name)
{
    return Value::record({{"type", type}, {"address", name + u".test"_s}, {"applicationName", "relay"}});
}

/// Relays are played at any address; each confirms with the address under which it was reached.
class ConnectLiveRelayServerActionTest : public ::testing::Test {
protected:
    ConnectLiveRelayServerActionTest()
    {
        for (const QString& name : {u"relay"_s, u"custom"_s}) {
            network.server.application(name).onConnected = [this](service::RtmpPeer& peer) {
                if (confirms)
                    peer.call("callGateway", {"connectResultQuazelSeminarRelay", Value::list({"192.0.2.1"})});
            };
        }
        // This application only has to exist. It sends no confirmation, and runs that end at the
        // CDN succeed without one.
        network.server.application("cdn");
        settings.set("seminarId", "s1");
        settings.set("protocolList", Value::list({Value::record({{"protocol", "rtmp"}, {"port", 1935}})}));
        settings.set("centerFmsAddress", "center.test");
        settings.set("centerApplicationName", "center");
        settings.set("customRelayApplicationName", "custom");
        settings.set("akamaiConfig", Value::record({{"chairmanHostServer", "cdn.test/cdn"}}));
    }

    // Tests start actions without holding them, so one that is still running has to be stopped
    // before the members it reports to are gone.
    ~ConnectLiveRelayServerActionTest() override { Action::destroyRunning(); }

    // The settings are in place before the notification goes out, so that whoever reacts to it
    // finds the new list of relays.
    void logIn(const std::vector<Value>& relays)
    {
        settings.set("relayServers", Value::list(relays));
        LiveDefine::createWithObject(settings);
        NotificationCenter::getDefaultCenter()->postNotificationByNameObject(
            SeminarSDKNotificationNames::nWillStartConnectLiveAction, {});
    }

    std::shared_ptr<Action> newAction()
    {
        const auto action = make<Action>();
        // Errors are written down with their reason, as in "connectionError 19"; the other events
        // leave just their type.
        heard.listenTo(*action,
                       {ConnectLiveEvent::DID_PROTOCOL_COMPLETE_ON_RELAY_SERVER,
                        ConnectLiveErrorEvent::DID_PROTOCOL_ERROR_ON_RELAY_SERVER, ConnectionManagerEvent::DID_CONNECT,
                        ConnectionManagerEvent::CONNECTION_ERROR},
                       &testing::textWithReason);
        return action;
    }

    /// Runs an action that nobody holds, until its outcome; tells where the relay connection leads then.
    QString run(Action::Cause cause = Action::CAUSE_NORMAL_CONNECTION, bool isEdgeFailover = false)
    {
        heard.clear();
        newAction()->run(cause, isEdgeFailover);
        EXPECT_TRUE(waitFor([this] { return isOver(); }));
        const auto proxy = LiveServerConnectionManager::relay()->connectionProxy();
        return proxy->isConnected() ? proxy->uri() : QString();
    }

    // A completed protocol check is only halfway, because the connection and its confirmation are
    // still to come. Any other event that is listened for ends the run.
    [[nodiscard]] bool isOver() const
    {
        return !heard.isEmpty() && heard.back() != ConnectLiveEvent::DID_PROTOCOL_COMPLETE_ON_RELAY_SERVER;
    }

    testing::SeminarNetwork network;
    Value settings = Value::record();
    bool confirms = true;
    testing::Heard heard;
};

// What a run leaves behind when its first protocol check leads straight to a confirmed connection.
const QStringList success = {"didProtocolCompleteOnRelayServer", "didConnect"};

TEST_F(ConnectLiveRelayServerActionTest, connectsToARelayThatConfirms)
{
    settings.set("seminarUserId", "u7");
    settings.set("quazelRelayAmfUrl", "http://gateway.test");
    settings.set("quazelRelayMaxQueueBytesThreshold", 9);
    settings.set("relayIPConvertFormat", "edge{0}.test");
    settings.set("quazelCdnAddressList", Value::list({"10.1.2.3"}));
    settings.set("quazelCdnApplicationName", "relay");
    logIn({relay(1, "own")});
    network.session->isLogined = true;
    EXPECT_EQ(run(), u"rtmp://edge-10-1-2-3.test:1935/relay/s1"_s);
    EXPECT_EQ(heard, success);
    EXPECT_EQ(LiveRelayConnectionManager::getEdgeIP(), u"192.0.2.1"_s);
    EXPECT_EQ(network.session->log, QStringList("relay 1"));
    const auto& peer = *network.server.application("relay").clients().at(0);
    // The relay is told the address of the center, the host under which it was dialled, the user
    // and the gateway. The threshold of 9 from the settings arrives as maxQueueBytes.
    EXPECT_EQ(json::write(Value::list(peer.connectArguments())),
              uR"(["rtmp://center.test:1935/center/s1","edge-10-1-2-3.test","u7","http://gateway.test",)"_s +
                  uR"("FlashGateway",{"maxQueueBytes":9,"alertQueueBytes":0}])"_s);
    EXPECT_EQ(peer.objectEncoding(), AmfVersion::Amf3);

    // In a quarter of an hour the relay is called just once for this.
    letPass(900'000);
    EXPECT_EQ(peer.calls("monitorAlive").size(), 1);
}

TEST_F(ConnectLiveRelayServerActionTest, fallsBackFromRelayToRelay)
{
    // The custom relay and the first regular one are both down, which leaves the second.
    network.hosts.unreachable = {"mine.test", "own.test"};
    settings.set("customRelayAddressList", Value::list({"mine.test"}));
    logIn({relay(1, "own"), relay(2, "other")});
    EXPECT_EQ(run(), u"rtmp://other.test:1935/relay/s1"_s);
    EXPECT_EQ(heard, success);

    LiveRelayConfiguration::reset();
    logIn({relay(3, "cdn"), relay(1, "own")});
    EXPECT_EQ(run(), u"rtmp://cdn.test:1935/cdn"_s);
    EXPECT_EQ(heard, QStringList("didConnect")) << "the CDN races for itself";

    LiveRelayConfiguration::reset();
    // With the custom list removed and both relays down, nothing is left. The configuration stays
    // on the second relay afterwards.
    network.hosts.unreachable = {"own.test", "other.test"};
    settings.remove("customRelayAddressList");
    logIn({relay(1, "own"), relay(2, "other")});
    EXPECT_EQ(run(), QString());
    EXPECT_EQ(heard, QStringList("didProtocolErrorOnRelayServer"));
    EXPECT_FALSE(LiveRelayConfiguration::getInstance()->usePrimary());

    // Nothing can be dialled for an unknown type. The run still has to report its end, or whoever
    // waits for it would wait forever.
    logIn({relay(9, "unknown")});
    run();
    EXPECT_EQ(heard, QStringList("didProtocolErrorOnRelayServer")) << "a run without candidates ends too";
}

// Each case names the edges, the relays and the host that must be reached. With a second relay
// that is up, the run moves on to it before it tries the remaining edge, as in the fourth case; if
// that relay is down too, it comes back for the edge, as in the sixth.
TEST_F(ConnectLiveRelayServerActionTest, getsByAnEdgeThatIsDown)
{
    struct Case {
        QStringList edges;
        std::vector<Value> relays;
        QString reached;
    };
    const Value own = relay(1, "own");
    const std::vector<Case> cases = {
        {{"down.test", "edge.test"}, {own}, "edge.test"},
        {{"down.test", "center.test"}, {own}, "center.test"},
        {{"center.test", "down.test", "edge.test"}, {own}, "edge.test"},
        {{"down.test", "edge.test"}, {own, relay(2, "other")}, "other.test"},
        {{"down.test", "edge.test"}, {relay(2, "down"), own}, "edge.test"},
        {{"down.test", "edge.test"}, {own, relay(2, "down")}, "edge.test"},
        {{"down.test", "center.test"}, {own, relay(2, "down")}, "center.test"},
    };
    network.hosts.unreachable = {"down.test"};
    settings.set("quazelCdnApplicationName", "relay");
    for (const auto& [edges, relays, reached] : cases) {
        SCOPED_TRACE((edges.join(u' ') + u" of %1"_s.arg(relays.size())).toStdString());
        Value addresses = Value::list();
        for (const QString& edge : edges)
            addresses.append(edge);
        settings.set("quazelCdnAddressList", addresses);
        // The case before may have moved on to its second relay, and this one has to begin with
        // the first again.
        LiveRelayConfiguration::reset();
        logIn(relays);
        heard.clear();
        const auto action = newAction();
        // In every case center.test counts as already checked, with 200 ms. It may be used only
        // where it is also among the edges, as in the second and the last case.
        action->setAlreadySuccessProtocolCheckActionEvents({make<ProtocolCheckActionEvent>(
            ProtocolCheckActionEvent::PROTOCOL_FIX, u"center.test"_s, ProtocolData{"rtmp", "1935", 200})});
        action->run();
        EXPECT_TRUE(waitFor([this] { return isOver(); }));
        EXPECT_EQ(heard, success);
        EXPECT_EQ(LiveServerConnectionManager::relay()->domain(), reached);
    }
}

// The first two hosts that ask for admission are refused, and stay refused for the whole run. The
// run passes only if it goes on to a further host instead of giving up or asking the same two
// again.
TEST_F(ConnectLiveRelayServerActionTest, triesEveryAddressBeforeItFails)
{
    struct Case {
        const char* setting;
        std::vector<Value> relays;
    };
    const Value down = relay(2, "down");
    const std::vector<Case> cases = {{"quazelCdnAddressList", {relay(1, "own")}},
                                     {"quazelCdnAddressList", {relay(1, "own"), down}},
                                     {"quazelCdnAddressList", {down, relay(1, "own")}},
                                     {"customRelayAddressList", {down, down}}};
    network.hosts.unreachable = {"down.test"};
    settings.set("quazelCdnApplicationName", "relay");
    QStringList refusing;
    for (const char* name : {"relay", "custom"}) {
        network.server.application(name).admit = [&](service::RtmpPeer& peer) {
            // The second connect argument is the host that was dialled, which tells apart the
            // edges that one application serves.
            const QString host = peer.connectArguments().at(1).toText();
            if (refusing.size() < 2 && !refusing.contains(host))
                refusing += host;
            if (refusing.contains(host))
                throw service::Refusal{Value::record({{"code", "NetConnection.Connect.Rejected"}})};
        };
    }
    const Value edges = Value::list({"one.test", "two.test", "three.test"});
    for (const auto& [setting, relays] : cases) {
        SCOPED_TRACE(std::string(setting) + " of " + std::to_string(relays.size()));
        refusing.clear();
        // The last case uses the custom list alone, so the edges of the cases before must not
        // remain in the settings.
        settings.remove("quazelCdnAddressList");
        settings.set(setting, edges);
        LiveRelayConfiguration::reset();
        logIn(relays);
        EXPECT_NE(run(), QString());
        EXPECT_EQ(refusing.size(), 2);
        // Only the last event is compared, because the refused attempts may leave events of their
        // own before it.
        EXPECT_EQ(heard.back(), success.back());
    }

    // Now the three listed hosts are down as well as the relay, and the run must end without a
    // connection instead of going round among them.
    for (const Value& edge : {edges[0], edges[1], edges[2]})
        network.hosts.unreachable += edge.toText();
    LiveRelayConfiguration::reset();
    logIn({down, down});
    EXPECT_EQ(run(), QString()) << "it ends";
}

TEST_F(ConnectLiveRelayServerActionTest, triesWhatItsOrderLeavesOutBeforeItFails)
{
    network.hosts.unreachable = {"down.test"};
    settings.set("quazelCdnAddressList", Value::list({"down.test"}));
    // The edges get an application name of their own here, so the address of a connection shows
    // whether it leads to an edge or to the relay behind it.
    settings.set("quazelCdnApplicationName", "edge");
    // Closes the newest connection from the server's side and waits until the client has noticed,
    // so that the next run starts without a connection.
    const auto loseRelay = [this](const QString& name) {
        network.server.application(name).clients().back()->close();
        EXPECT_TRUE(waitFor([] { return !LiveServerConnectionManager::relay()->isConnected(); }));
    };
    for (const auto& relays : {std::vector{relay(1, "own")}, {relay(1, "own"), relay(2, "down")}}) {
        LiveRelayConfiguration::reset();
        logIn(relays);
        EXPECT_EQ(run(), u"rtmp://own.test:1935/relay/s1"_s) << "the relay behind its edges";
        // The connection is still up in this run, unlike in the one after loseRelay. Both must
        // find the way back to the relay although its only edge is down.
        EXPECT_EQ(run(Action::CAUSE_CHANGE_EDGE), u"rtmp://own.test:1935/relay/s1"_s) << "it hung";
        loseRelay("relay");
        EXPECT_EQ(run(Action::CAUSE_CHANGE_EDGE), u"rtmp://own.test:1935/relay/s1"_s);
    }

    settings.set("customRelayAddressList", Value::list({"mine.test"}));
    LiveRelayConfiguration::reset();
    logIn({relay(2, "down")});
    EXPECT_EQ(run(), u"rtmp://mine.test:1935/custom/s1"_s) << "custom ones beside a single relay";
    EXPECT_TRUE(LiveRelayConfiguration::getInstance()->useCustom());
    loseRelay("custom");
    EXPECT_EQ(run(Action::CAUSE_CHANGE_EDGE), u"rtmp://mine.test:1935/custom/s1"_s);
    loseRelay("custom");
    // The assignment replaces the whole list, so down.test can be reached again from here on. The
    // address ends in relay/s1, which shows that the relay itself was dialled and not the edge of
    // the same name.
    network.hosts.unreachable = {"mine.test"};
    EXPECT_EQ(run(Action::CAUSE_CHANGE_EDGE), u"rtmp://down.test:1935/relay/s1"_s) << "which is up again";
}

TEST_F(ConnectLiveRelayServerActionTest, failsForTheReasonThatItsOrderMet)
{
    settings.set("quazelCdnAddressList", Value::list({"one.test", "two.test"}));
    settings.set("quazelCdnApplicationName", "relay");
    // The first refusal also takes both edges off the network, so a later attempt at an edge fails
    // for another reason. The outcome must still be the connection error with its reason, not a
    // mere protocol error.
    network.server.application("relay").admit = [&](service::RtmpPeer&) {
        network.hosts.unreachable = {"one.test", "two.test"};
        throw service::Refusal{Value::record(
            {{"code", "NetConnection.Connect.Rejected"}, {"application", Value::record({{"message", "FULL"}})}})};
    };
    logIn({relay(1, "own")});
    run();
    EXPECT_EQ(heard.back(), u"connectionError 19"_s);
}

TEST_F(ConnectLiveRelayServerActionTest, doesNotReturnToTheRelayThatItWasSentAwayFrom)
{
    logIn({relay(1, "own"), relay(1, "other")});
    EXPECT_EQ(run(), u"rtmp://own.test:1935/relay/s1"_s);
    // Only own.test could still be reached, but the run has been told to leave the primary relay.
    // It has to fail rather than go back there.
    network.hosts.unreachable = {"other.test"};
    LiveRelayConfiguration::getInstance()->setUsePrimary(false);
    EXPECT_EQ(run(Action::CAUSE_CHANGE_CDN), QString());
    EXPECT_EQ(heard, QStringList("didProtocolErrorOnRelayServer"));
}

TEST_F(ConnectLiveRelayServerActionTest, prefersACustomRelay)
{
    // The custom address is converted like that of an edge and becomes edge-10-0-0-1.test.
    settings.set("customRelayAddressList", Value::list({"10.0.0.1"}));
    settings.set("relayIPConvertFormat", "edge{0}.test");
    network.hosts.unreachable = {"own.test"};
    logIn({relay(1, "own"), relay(2, "other")});
    EXPECT_EQ(run(), u"rtmp://edge-10-0-0-1.test:1935/custom/s1"_s);
    EXPECT_TRUE(LiveRelayConfiguration::getInstance()->useCustom());

    LiveRelayConfiguration::reset();
    // With a CDN entry at the head of the list the custom address is dialled as it is, without the
    // conversion.
    logIn({relay(3, "cdn"), relay(2, "other")});
    EXPECT_EQ(run(), u"rtmp://10.0.0.1:1935/custom/s1"_s);

    LiveRelayConfiguration::reset();
    logIn({relay(3, "cdn"), relay(2, "other")});
    // The custom relay can be reached but refuses. The run then falls back to the CDN, and the
    // configuration no longer counts as custom.
    network.server.application("custom").admit = [](service::RtmpPeer&) {
        throw service::Refusal{Value::record({{"code", "NetConnection.Connect.Rejected"}})};
    };
    EXPECT_EQ(run(), u"rtmp://cdn.test:1935/cdn"_s);
    EXPECT_FALSE(LiveRelayConfiguration::getInstance()->useCustom());
}

TEST_F(ConnectLiveRelayServerActionTest, missesAConfirmationAfterTenSeconds)
{
    confirms = false;
    logIn({relay(1, "own")});
    network.session->isLogined = true;
    newAction()->run();
    const auto relay = LiveServerConnectionManager::relay();
    // Being connected is not enough for success. The ten seconds count from about here, so after
    // 9.9 the run is still open and 100 ms later it fails with the reason 96.
    ASSERT_TRUE(waitFor([&] { return relay->isConnected(); }));
    letPass(9'900);
    EXPECT_FALSE(isOver());
    letPass(100);
    EXPECT_EQ(heard.back(), u"connectionError 96"_s);
    EXPECT_EQ(network.session->log, QStringList("WARNING_TIMEOUT_RETRIEVING_EDGE_IP "));
}

TEST_F(ConnectLiveRelayServerActionTest, countsNoConfirmationOfAnEdgeThatItHasGivenUp)
{
    confirms = false;
    settings.set("quazelCdnAddressList", Value::list({"one.test", "two.test"}));
    settings.set("quazelCdnApplicationName", "relay");
    logIn({relay(1, "own")});
    newAction()->run();
    // The list is held by reference, so it shows the clients that connect later too.
    const auto& clients = network.server.application("relay").clients();
    ASSERT_TRUE(waitFor([&] { return clients.size() == 1; }));
    // Set only after the first edge has connected, so that just the links that follow fall silent.
    // The second attempt is then still open when the late confirmation comes.
    network.server.onAccept = [](service::Link& link) { link.fallSilent(); };  // the other edge takes its time
    letPass(10'500);
    // The first link must still be up, or the confirmation below would never reach the client and
    // the test would prove nothing.
    ASSERT_TRUE(clients.at(0)->isConnected());
    // The confirmation belongs to the edge that was given up after ten seconds. If it counted, the
    // run would report a connection although the second edge has not answered.
    clients.at(0)->call("callGateway", {"connectResultQuazelSeminarRelay", Value::list({"192.0.2.1"})});
    letPass(500);
    EXPECT_EQ(heard, QStringList("didProtocolCompleteOnRelayServer"));
}

TEST_F(ConnectLiveRelayServerActionTest, changesToARecommendedEdge)
{
    using Edges = LiveCdnTroubleInfo::Edges;
    logIn({relay(1, "own")});
    EXPECT_EQ(run(), u"rtmp://own.test:1935/relay/s1"_s);
    // Each of the next two runs replaces a live connection, which has to be heard as an ordinary
    // close and not as an illegal one.
    testing::Heard closes(*LiveServerConnectionManager::relay(),
                          {ConnectionManagerEvent::CLOSE, ConnectionManagerEvent::ILLEGAL_CLOSE});

    const auto trouble = network.session->trouble = make<LiveCdnTroubleInfo>();
    trouble->recommendEdges = Edges{{"192.0.2.2", 1}};
    EXPECT_EQ(run(Action::CAUSE_CHANGE_EDGE), u"rtmp://own.test:1935/relay/s1"_s) << "nothing against the present edge";
    trouble->deprecatedEdges = Edges{{"192.0.2.1", 1}};
    EXPECT_EQ(run(Action::CAUSE_CHANGE_EDGE), u"rtmp://192.0.2.2:1935/relay/s1"_s);
    EXPECT_EQ(closes, QStringList({"close", "close"}));

    // Now the recommended edge is the one that has been confirmed. The run stops at once, leaves
    // the connection alone and only logs why.
    trouble->recommendEdges = Edges{{"192.0.2.1", 1}};
    heard.clear();
    newAction()->run(Action::CAUSE_CHANGE_EDGE);
    EXPECT_TRUE(heard.isEmpty());
    EXPECT_EQ(network.session->log, QStringList({"refresh", "DO_NOT_EDGE_FAILOVER_TO_REFRESH 192.0.2.1"}));

    // The new recommendation cannot be reached, so the run has to end at the regular relay.
    network.hosts.unreachable = {"192.0.2.3"};
    trouble->recommendEdges = Edges{{"192.0.2.3", 1}};
    EXPECT_EQ(run(Action::CAUSE_CHANGE_EDGE, true), u"rtmp://own.test:1935/relay/s1"_s);
}

TEST_F(ConnectLiveRelayServerActionTest, reusesWhatTheJoinHasFound)
{
    logIn({relay(1, "center")});
    const auto action = newAction();
    // The settings offer only port 1935, so the 8080 in the address can come only from this
    // earlier result. That the application for the checks has had no client shows that no new
    // check was made.
    action->setAlreadySuccessProtocolCheckActionEvents({make<ProtocolCheckActionEvent>(
        ProtocolCheckActionEvent::PROTOCOL_FIX, u"center.test"_s, ProtocolData{"rtmp", "8080", 40})});
    action->run();
    ASSERT_TRUE(waitFor([this] { return isOver(); }));
    EXPECT_EQ(LiveServerConnectionManager::relay()->connectionProxy()->uri(), u"rtmp://center.test:8080/relay/s1"_s);
    EXPECT_TRUE(network.server.application("p_Check").clients().empty());
}

TEST_F(ConnectLiveRelayServerActionTest, takesAKnownServerOnlyWhenItIsFaster)
{
    settings.set("quazelCdnAddressList", Value::list({"center.test", "edge.test"}));
    settings.set("quazelCdnApplicationName", "relay");
    logIn({relay(1, "own")});
    // The known server has 200 ms to its name, and the other edge's answer is held back for the
    // given time. At 200 ms the newly checked edge wins the tie, and at 201 the known one is
    // taken.
    for (const auto& [ms, host] : {std::pair(200, u"edge.test"_s), std::pair(201, u"center.test"_s)}) {
        std::shared_ptr<service::Link> probe;
        network.server.onAccept = [&](service::Link& link) {
            // Only the first link, the check, is held back. The connection that follows has to go
            // through unhindered.
            if (probe)
                return;
            probe = share(&link);
            link.fallSilent();
        };
        heard.clear();
        const auto action = newAction();
        action->setAlreadySuccessProtocolCheckActionEvents({make<ProtocolCheckActionEvent>(
            ProtocolCheckActionEvent::PROTOCOL_FIX, u"center.test"_s, ProtocolData{"rtmp", "1935", 200})});
        action->run();
        ASSERT_TRUE(waitFor([&] { return probe != nullptr; }));
        letPass(ms);
        probe->speakAgain();
        ASSERT_TRUE(waitFor([this] { return isOver(); }));
        EXPECT_EQ(LiveServerConnectionManager::relay()->domain(), host);
        LiveServerConnectionManager::relay()->close();
        // The handler refers to the probe of this round, which is gone when the round ends.
        network.server.onAccept = {};
    }
}

TEST_F(ConnectLiveRelayServerActionTest, runsOnceAtATimeAndEndsWithTheSeminar)
{
    logIn({relay(1, "own")});
    newAction()->run();
    // Started while the first is still running. Stopping has to leave nothing behind that could
    // report within the next 20 seconds, which is longer than the wait for a confirmation.
    newAction()->run();
    Action::destroyRunning();
    letPass(20'000);
    EXPECT_TRUE(heard.isEmpty());
    EXPECT_EQ(run(), u"rtmp://own.test:1935/relay/s1"_s) << "an abandoned run blocks no later one";

    network.session->user->role.set(UserData::ROLE_ASSISTANT);
    heard.clear();
    newAction()->run();
    // Gives whatever the run may have queued a chance to show up before the silence is checked.
    letPass(0);
    EXPECT_TRUE(heard.isEmpty()) << "hosts have no relay";
    EXPECT_TRUE(LiveRelayConnectionManager::getEdgeIP().isEmpty());
}

TEST_F(ConnectLiveRelayServerActionTest, replacesTheConnectionSilentlyWhenTheKindOfRelayChanges)
{
    logIn({relay(1, "own"), relay(3, "cdn")});
    run();
    const auto manager = LiveRelayConnectionManager::getInstance();
    // The listeners go on the manager itself, which stays the same while the connection beneath it
    // is exchanged.
    testing::Heard closes(*manager, {ConnectionManagerEvent::CLOSE, ConnectionManagerEvent::ILLEGAL_CLOSE});
    EXPECT_FALSE(manager->usesCdnProxy());
    // Moves from the relay of type 1 to the CDN entry, which needs another kind of connection. The
    // manager changes over at once and drops the old connection: the server sees it go, but no
    // close is reported, as nothing was lost that a listener should react to.
    LiveRelayConfiguration::getInstance()->setUsePrimary(false);
    EXPECT_TRUE(manager->usesCdnProxy());
    EXPECT_TRUE(closes.isEmpty());
    EXPECT_TRUE(waitFor([&] { return !network.server.application("relay").clients().at(0)->isConnected(); }));
    EXPECT_EQ(run(Action::CAUSE_CHANGE_CDN), u"rtmp://cdn.test:1935/cdn"_s);
    // The way back works in the same manner, even with a connection to the CDN in place.
    LiveRelayConfiguration::getInstance()->setUsePrimary(true);
    EXPECT_FALSE(manager->usesCdnProxy());
}

}  // namespace
}  // namespace aulivo

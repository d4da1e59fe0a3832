/*
 * Follows a connection manager through connecting, refusal, closing, loss, renewal and silence of
 * the server. The fixture's heard list collects the manager's events in order, and take() hands
 * them over and empties the list, so each check sees what happened since the previous one. Some
 * tests dispatch status events directly on the net connection, others let the test server refuse,
 * close or ping.
 */
#include "net/LiveServerConnectionManager.h"

#include <gtest/gtest.h>

#include "SeminarNetwork.h"
#include "data/settings/LiveDefine.h"
#include "net/ConnectServerAction.h"
#include "net/KeepAliveObserver.h"
#include "runtime/encoding/Json.h"
#include "support/Heard.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::waitFor;
using Manager = LiveServerConnectionManager;

class LiveServerConnectionManagerTest : public ::testing::Test {
protected:
    void SetUp() override { listenTo(manager); }

    // Events outside this list go unnoticed, so an empty heard speaks for these types alone. A
    // reason is appended as a number, as in "connectionError 19"; events without one are just
    // their type.
    void listenTo(const std::shared_ptr<Manager>& source)
    {
        using Type = ConnectionManagerEvent;
        heard.listenTo(*source,
                       {Type::WILL_CONNECT, Type::WILL_RECONNECT, Type::DID_CONNECT, Type::DID_RECONNECT,
                        Type::WILL_RENEW, Type::DID_RENEW, Type::CONNECTION_ERROR, Type::CONNECTION_UNKNOWN_ERROR,
                        Type::CLOSE, Type::ILLEGAL_CLOSE, Type::PING_OUT, Type::IO_ERROR, Type::ASYNC_ERROR,
                        KeepAliveObserver::DID_KEEP_ALIVE_ALERT, KeepAliveObserver::DID_KEEP_ALIVE_RECOVER},
                       &testing::textWithReason);
    }

    // A failed ASSERT leaves this helper but not the calling test, which then goes on with an open
    // failure.
    void connect()
    {
        manager->connect(u"rtmp://center.test:1935/room/1"_s, {"MEETING"});
        ASSERT_TRUE(waitFor([&] { return manager->isConnected(); }));
    }

    // Declaration order matters: room refers into network's server, so network has to be
    // constructed first.
    testing::SeminarNetwork network;
    service::RtmpApplication& room = network.server.application("room");
    std::shared_ptr<Manager> manager = Manager::center();
    testing::Heard heard;
};

TEST_F(LiveServerConnectionManagerTest, turnsEachStatusIntoAnEventWithItsReason)
{
    const auto status = [&](const QString& code, const Value& message = {}) {
        Value info = Value::record({{"code", u"NetConnection."_s + code}, {"description", "why"}});
        // Without a message the info has no "application" entry at all, which must lead to the
        // general reason 16 just as an unknown message does.
        if (!message.isMissing())
            info.set("application", Value::record({{"message", message}}));
        manager->connectionProxy()->netConnection()->dispatchEvent(make<StatusEvent>(info));
        return heard.take().join(u',');
    };
    EXPECT_EQ(status("Connect.Rejected", "ALREADY_END_SEMINAR"), u"connectionError 17"_s);
    EXPECT_EQ(status("Connect.Rejected", "ALREADY"), u"connectionError 18"_s);
    EXPECT_EQ(status("Connect.Rejected", "FULL"), u"connectionError 19"_s);
    // Messages are compared exactly: one trailing space turns reason 19 into 16.
    EXPECT_EQ(status("Connect.Rejected", "FULL "), u"connectionError 16"_s);
    EXPECT_EQ(status("Connect.Rejected", "[ License.Limit.Exceeded ]"), u"connectionError 20"_s);
    EXPECT_EQ(status("Connect.Rejected"), u"connectionError 16"_s);
    EXPECT_EQ(status("Connect.Failed"), u"connectionError 48"_s);
    EXPECT_EQ(status("Connect.InvalidApp"), u"connectionError 32"_s);
    EXPECT_EQ(status("Connect.AppShutdown"), u"connectionError 64"_s);
    // A network change is neither announced nor logged, and the refusals above have not been
    // logged either.
    EXPECT_EQ(status("Connect.NetworkChange"), QString());
    EXPECT_TRUE(network.session->log.isEmpty());
    EXPECT_EQ(status("Call.Failed"), u"connectionError 80"_s);
    EXPECT_EQ(status("Connect.Odd"), u"connectionUnknownError"_s);
    EXPECT_EQ(network.session->log,
              QStringList({"WARNING_CALL_FAILED why", "WARNING_UNKNOWN_ERROR NetConnection.Connect.Odd,why"}));
}

TEST_F(LiveServerConnectionManagerTest, tellsAClosedConnectionFromALostOne)
{
    EXPECT_FALSE(manager->reconnect()) << "there is nowhere to go back to";
    connect();
    manager->close();
    EXPECT_EQ(heard.take(), QStringList({"willConnect", "didConnect", "close"}));

    connect();
    // Set by hand to show that a successful reconnect clears it.
    manager->timeoutKeepAlive = true;
    EXPECT_TRUE(manager->reconnect({"RECONNECT"}));
    ASSERT_TRUE(waitFor([&] { return manager->isConnected(); }));
    // The old connection is replaced without a "close", since the renewal is not an end. The
    // server then sees the new arguments in place of "MEETING".
    EXPECT_EQ(heard.take(),
              QStringList({"willConnect", "didConnect", "willRenew", "didRenew", "willReconnect", "didReconnect"}));
    EXPECT_FALSE(manager->timeoutKeepAlive);
    EXPECT_EQ(json::write(Value::list(room.clients().back()->connectArguments())), uR"(["RECONNECT"])"_s);
    room.clients().back()->close();
    ASSERT_TRUE(waitFor([&] { return !heard.isEmpty(); }));
    EXPECT_EQ(heard.take(), QStringList("illegalClose"));

    connect();
    heard.take();
    // destroy() ends the connection without any event, unlike close(), and gives up the manager's
    // place, so center() makes a new one.
    manager->destroy();
    EXPECT_FALSE(manager->isConnected());
    EXPECT_TRUE(heard.isEmpty());
    EXPECT_NE(Manager::center(), manager);
    const auto successor = Manager::center();
    manager->destroy();
    EXPECT_EQ(Manager::center(), successor) << "the end of an old manager takes no newer one along";
}

TEST_F(LiveServerConnectionManagerTest, sendsNoCallWithoutAConnection)
{
    Value missed;
    manager->addEventListener(Manager::DID_CALL_WHILE_DISCONNECT, [&](Event& event) { missed = event.value(); });
    manager->calling("chat", {"hello", 1});
    // The event carries all that is needed to repeat the call later: the manager, the method name
    // and the arguments in order.
    EXPECT_EQ(missed["target"].toObject<Manager>(), manager);
    EXPECT_EQ(missed["methodName"].toText(), u"chat"_s);
    EXPECT_EQ(json::write(missed["argument"]), uR"(["hello",1])"_s);
}

TEST_F(LiveServerConnectionManagerTest, noticesEachSilenceOfTheServer)
{
    const auto ping = [&] {
        bool isAnswered = false;
        room.clients().back()->call("ping", {}, [&](const Value&) { isAnswered = true; });
        ASSERT_TRUE(waitFor([&] { return isAnswered; }));
    };
    connect();
    heard.take();
    manager->startKeepAliveObservation();
    // The ping in between starts the count afresh: twice 19 s stay quiet, although 38 s pass in
    // all.
    letPass(19'000);
    ping();
    letPass(19'000);
    EXPECT_TRUE(heard.isEmpty());
    for (int silence = 0; silence < 2; ++silence) {
        // These 3 s make 22 s of silence in the first round and 21 s in the second, past the limit
        // both times. Two pings bring just one recovery, as the second finds nothing to recover
        // from.
        letPass(3'000);
        EXPECT_EQ(heard.take(), QStringList("didKeepAliveAlert"));
        ping();
        ping();
        EXPECT_EQ(heard.take(), QStringList("didKeepAliveRecover"));
        letPass(18'000);
    }
    // However long one silence lasts, it gives one alert and one pingOut. A ping arms both again,
    // so 21 s later there is a new alert.
    letPass(300'000);
    EXPECT_EQ(heard.take(), QStringList({"didKeepAliveAlert", "pingOut"}));
    ping();
    EXPECT_EQ(heard.take(), QStringList("didKeepAliveRecover"));
    letPass(21'000);
    EXPECT_EQ(heard.take(), QStringList("didKeepAliveAlert"));
}

TEST_F(LiveServerConnectionManagerTest, takesThePingSettingsOfTheSeminarThatItConnectsFor)
{
    const auto silenceUntilPingOut = [&] {
        connect();
        bool isAnswered = false;
        room.clients().back()->call("ping", {}, [&](const Value&) { isAnswered = true; });
        EXPECT_TRUE(waitFor([&] { return isAnswered; }));
        // Drops the events of connecting, which would otherwise end the count at 0.
        heard.take();
        int seconds = 0;
        // Counts whole seconds from the last ping to the first event of any listed type; a result
        // of 60 would mean that none came.
        for (; heard.isEmpty() && seconds < 60; ++seconds)
            letPass(1'000);
        return seconds;
    };
    // One number comes as text and one as a number, and both must be read. The manager already
    // exists, so the settings have to be taken on each connect.
    LiveDefine::createWithObject(Value::record({{"pingInterval", "2"}, {"pingOutTime", 3}}));
    EXPECT_EQ(silenceUntilPingOut(), 10);
    LiveDefine::createWithObject(Value::record({{"pingInterval", 0}}));
    EXPECT_EQ(silenceUntilPingOut(), 40);
}

TEST_F(LiveServerConnectionManagerTest, reportsTheFirstOutcomeOfAConnect)
{
    const auto action = make<ConnectServerAction>();
    testing::Heard outcomes;
    outcomes.listenTo(*action, {ConnectionManagerEvent::DID_CONNECT, ConnectionManagerEvent::CONNECTION_ERROR},
                      &testing::textWithReason);
    // Throwing a Refusal turns the client away with this info, which takes the path through a real
    // connect to reason 19.
    room.admit = [](service::RtmpPeer&) {
        throw service::Refusal{Value::record(
            {{"code", "NetConnection.Connect.Rejected"}, {"application", Value::record({{"message", "FULL"}})}})};
    };
    EXPECT_EQ(action->connect(ConnectionType::CENTER, u"rtmp://center.test/room/1"_s), manager);
    ASSERT_TRUE(waitFor([&] { return !outcomes.isEmpty(); }));
    room.admit = {};
    // The same manager now connects successfully, but the action has already reported its outcome
    // and must not add a didConnect.
    connect();
    EXPECT_EQ(outcomes, QStringList("connectionError 19"));
}

}  // namespace
}  // namespace aulivo

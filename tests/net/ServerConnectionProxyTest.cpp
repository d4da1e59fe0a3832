/*
 * Runs a ServerConnectionProxy against a scripted server and checks what reaches its handlers and
 * listeners. The server side speaks through peer(), the client side writes what it gets into
 * heard, and the tests compare that list. Calls and answers travel over a connection, so tests
 * wait with waitFor() for a result and use letPass() where the passing of time itself matters.
 */
#include "net/ServerConnectionProxy.h"

#include <gtest/gtest.h>

#include "SeminarNetwork.h"
#include "core/NotificationCenter.h"
#include "net/video/AdaptiveBitrateDynamicStream.h"
#include "runtime/encoding/Json.h"
#include "runtime/media/streams/PlayStream.h"
#include "runtime/object/Error.h"
#include "runtime/rtmp/SharedObject.h"
#include "support/Heard.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using service::Refusal;
using service::RtmpPeer;
using testing::letPass;
using testing::waitFor;
using Arguments = ConnectionProxy::Arguments;

class ServerConnectionProxyTest : public ::testing::Test {
protected:
    // A failed assertion leaves only this helper, not the test that called it. The same holds for
    // serverCalls().
    void connect()
    {
        proxy->connect(u"rtmp://center.test:1935/room/1"_s);
        ASSERT_TRUE(waitFor([&] { return proxy->isConnected(); }));
    }

    // The newest client, so after renew() and another connect() this is the new connection. There
    // must have been a connection before.
    RtmpPeer& peer() { return *room.clients().back(); }

    /// Lets the server call a method and waits until the client has dealt with it.
    void serverCalls(const QString& method, const Arguments& arguments = {})
    {
        bool isAnswered = false;
        peer().call(method, arguments, [&](const Value&) { isAnswered = true; });
        ASSERT_TRUE(waitFor([&] { return isAnswered; }));
    }

    // Makes a handler that writes its name and arguments to heard. The one named "bad" throws
    // after writing, so its call is still seen.
    ConnectionProxy::CallHandler noting(const QString& name)
    {
        return [this, name](const Arguments& arguments) {
            heard.append(name + json::write(Value::list(arguments)));
            if (name == u"bad")
                throw Error("bad");
        };
    }

    testing::SeminarNetwork network;
    // A reference into network, which therefore has to be declared first.
    service::RtmpApplication& room = network.server.application("room");
    std::shared_ptr<ServerConnectionProxy> proxy = make<ServerConnectionProxy>();
    testing::Heard heard;
};

TEST_F(ServerConnectionProxyTest, routesServerCallsByMethodName)
{
    connect();
    const auto good = noting("a");
    // The same handler counts twice when it is added twice, hence two "a" for each call. c comes
    // after the one that throws and is never heard, yet the next server call starts again from the
    // first handler.
    proxy->addCallHandler("say", good);
    proxy->addCallHandler("say", good);
    proxy->addCallHandler("say", noting("bad"));
    proxy->addCallHandler("say", noting("c"));
    serverCalls("callGateway", {"say", 1, Value::list({2})});
    serverCalls("calledFromServer", {"say"});
    EXPECT_EQ(heard, QStringList({"a[1,[2]]", "a[1,[2]]", "bad[1,[2]]", "a[]", "a[]", "bad[]"}))
        << "an error ends its own call only";

    // Each removal takes away one registration, so the third finds nothing. The handler is kept in
    // a variable because removal needs the same one that was added.
    EXPECT_TRUE(proxy->removeCallHandler("say", good));
    EXPECT_TRUE(proxy->removeCallHandler("say", good));
    EXPECT_FALSE(proxy->removeCallHandler("say", good));
    EXPECT_FALSE(proxy->removeCallHandler("shout", good));

    Value unhandled;
    NotificationCenter::getDefaultCenter()->addObserver(
        {proxy.get(), [&](const Notification& notification) { unhandled = notification.userInfo; }},
        ServerConnectionProxy::HANDLER_IS_UNDEFINED, proxy);
    // Nobody handles "whisper", so the notification carries the method name apart from the
    // remaining arguments.
    serverCalls("callGateway", {"whisper", 7});
    EXPECT_EQ(json::write(unhandled), uR"({"methodName":"whisper","args":[7]})"_s);
}

TEST_F(ServerConnectionProxyTest, handsEachAnswerToAllHandlersOfItsMethod)
{
    room.setMethod("get", [](RtmpPeer&, const Arguments& arguments) -> Value {
        // A call without arguments is refused, which gives the second call below an answer marked
        // as an error.
        if (arguments.empty())
            throw Refusal{Value::record({{"code", "No"}})};
        return arguments[0];
    });
    const auto note = [this](const QString& name) -> ConnectionProxy::ResultHandler {
        return [this, name](const ConnectionProxy::Answer& answer) {
            heard.append(name + json::write(answer.value) + (answer.isError ? u"!"_s : QString()));
        };
    };
    connect();
    const auto gone = note("gone");
    proxy->addResultHandler("get", gone);
    proxy->addResultHandler("get", note("a"));
    proxy->calling("get", {1});
    proxy->calling("get");
    // Both calls are still under way here. Answers go to the handlers present when they arrive:
    // gone hears nothing, late hears both, and two answers for two handlers make four entries.
    proxy->removeResultHandler("get", gone);
    proxy->addResultHandler("get", note("late"));
    ASSERT_TRUE(waitFor([&] { return heard.size() == 4; }));
    EXPECT_EQ(heard.mid(0, 2), QStringList({"a1", "late1"}));
    EXPECT_TRUE(heard[2].contains(u"\"No\"") && heard[2].endsWith(u'!')) << heard[2].toStdString();
}

TEST_F(ServerConnectionProxyTest, missesThePingsOfAServerThatHasBegunWithThem)
{
    heard.listenTo(*proxy, {ConnectionProxyEvent::PING, ConnectionProxyEvent::PING_OUT});
    connect();
    proxy->setPingInterval(0);
    proxy->setPingOutTime(-1);
    letPass(60'000);
    EXPECT_TRUE(heard.isEmpty()) << "a server that never pings isn't missed";

    // The first ping starts the watch and each further one starts it anew. After the second ping
    // 39'999 ms pass quietly, although 78'999 ms have gone by since the first; one more
    // millisecond completes 40 seconds and brings pingOut.
    serverCalls("ping");
    letPass(39'000);
    serverCalls("ping");
    letPass(39'999);
    EXPECT_EQ(heard.take(), QStringList({"ping", "ping"}));
    letPass(1);
    EXPECT_EQ(heard.take(), QStringList("pingOut"));

    serverCalls("ping");
    // Closing ends the watch, so the silence afterwards isn't reported.
    proxy->close();
    letPass(60'000);
    EXPECT_EQ(heard, QStringList("ping"));
}

TEST_F(ServerConnectionProxyTest, renewsItsConnectionWithoutAWord)
{
    proxy->setObjectEncoding(AmfVersion::Amf0);
    // Without a connection there is nothing to create these on, and each call gives null.
    EXPECT_FALSE(proxy->createStream());
    EXPECT_FALSE(proxy->createAdaptiveBitrateDynamicStream());
    EXPECT_FALSE(proxy->createSharedObject("board"));
    connect();
    EXPECT_TRUE(proxy->createStream());
    EXPECT_TRUE(proxy->createAdaptiveBitrateDynamicStream());
    EXPECT_TRUE(proxy->createSharedObject("board"));
    EXPECT_EQ(proxy->identifiedIp(), u"center.test"_s);
    proxy->setIdentifiedIp("192.0.2.1");
    proxy->addCallHandler("say", noting("a"));

    // Listening starts after the first connection, so the one success in the list belongs to the
    // second.
    heard.listenTo<StatusEvent>(*proxy, {StatusEvent::netStatus}, &StatusEvent::code);
    // Drops the connection and its address without a status event, but keeps the encoding, the
    // identified IP, the call handlers and the listeners. The checks below go through these one by
    // one.
    proxy->renew();
    EXPECT_FALSE(proxy->isConnected());
    EXPECT_TRUE(proxy->uri().isEmpty());
    EXPECT_EQ(proxy->identifiedIp(), u"192.0.2.1"_s);
    connect();
    EXPECT_EQ(peer().objectEncoding(), AmfVersion::Amf0);
    serverCalls("callGateway", {"say"});
    EXPECT_EQ(heard, QStringList({"NetConnection.Connect.Success", "a[]"}));
}

}  // namespace
}  // namespace aulivo

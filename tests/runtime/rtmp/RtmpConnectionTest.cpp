/*
 * Drives an RtmpConnection and its channels against an RtmpServer in the same process, over plain,
 * TLS, tunnelled and proxied transports. The fixture ties the two sides together: a listener
 * stores what the connection reports, status() takes the stored codes away, and peer() is the
 * server's side of the latest connection. A typical test connects, acts on one side, waits until
 * the other has noticed, and compares the codes. A code left unread turns up in the next question,
 * so tests clear the list where they read it directly. Host mapping and proxy hold for the whole
 * process, so the tests that set them reset them at their end.
 */
#include "runtime/rtmp/RtmpConnection.h"

#include <gtest/gtest.h>

#include <QNetworkProxy>
#include <QTcpServer>

#include "runtime/encoding/Json.h"
#include "runtime/network/Hosts.h"
#include "runtime/rtmp/ControlMessage.h"
#include "runtime/rtmp/MessageChannel.h"
#include "runtime/rtmp/RtmpValues.h"
#include "runtime/rtmp/StatusEvent.h"
#include "service/net/TestCertificate.h"
#include "service/rtmp/RtmpServer.h"
#include "support/Usage.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using service::Refusal;
using service::RtmpPeer;
using testing::letPass;
using testing::waitFor;
using Arguments = std::vector<Value>;

class RtmpConnectionTest : public ::testing::Test {
protected:
    RtmpConnectionTest()
    {
        // Info and connectedness are taken down during the event, so the tests see what a listener
        // would see at that moment and not what holds later. The code loses its first part:
        // "NetConnection.Connect.Success" becomes "Connect.Success".
        connection->addEventListener(StatusEvent::netStatus, [this](StatusEvent& event) {
            codes.append(event.code().section(u'.', 1));
            info = event.info();
            wasConnected = connection->isConnected();
        });
    }

    /// What has been reported since the last question.
    QString status()
    {
        // What is still due gets its turn first. The exchange then empties the list, so that no
        // outcome is counted twice.
        letPass(0);
        return std::exchange(codes, {}).join(u' ');
    }

    // The three arguments are read back from the peer by the protocol test. An outcome has to come
    // after the call has returned, so that a caller can still prepare for it. A failing ASSERT
    // leaves this method, but not the test that called it.
    void connect(const QString& protocol = "rtmp")
    {
        connection->connect(server.uri("room/1", protocol), {"user", nullptr, 7});
        ASSERT_TRUE(codes.isEmpty()) << "an outcome within the call";
        ASSERT_EQ(status(), u"Connect.Success"_s);
        ASSERT_TRUE(wasConnected);
    }

    // Clients stay in the list after their end, so tests can still ask the latest one what it
    // received. There must have been at least one connection.
    RtmpPeer& peer() { return *room.clients().back(); }

    service::RtmpServer server;
    service::RtmpApplication& room = server.application("room");
    std::shared_ptr<RtmpConnection> connection = make<RtmpConnection>();
    QStringList codes;
    Value info;
    bool wasConnected = false;
};

class RtmpProtocolTest : public RtmpConnectionTest, public ::testing::WithParamInterface<const char*> {};

TEST_P(RtmpProtocolTest, carriesCallsBothWaysInOrder)
{
    // Needed for rtmps, whose handshake fails with a certificate that nobody vouches for.
    service::TestCertificate::instance()->trust();
    // In UTF-8 these are 900'000 bytes, far more than the 65'535 that an AMF0 string with a 16-bit
    // length can hold, so the long form is needed as well.
    const QString longText(300'000, u'あ');
    room.setMethod("echo", [](RtmpPeer&, const Arguments& arguments) { return Value::list(arguments); });
    for (const AmfVersion version : {AmfVersion::Amf0, AmfVersion::Amf3}) {
        connection->setObjectEncoding(version);
        connect(GetParam());
        EXPECT_EQ(peer().objectEncoding(), version);
        EXPECT_EQ(json::write(Value::list(peer().connectArguments())), uR"(["user",null,7])"_s);

        Value answer;
        connection->call("echo", RtmpConnection::Responder{[&](const Value& value) { answer = value; }, {}},
                         {longText, Value::record({{"b", 1}, {"a", Value::list({nullptr})}}), false});
        ASSERT_TRUE(waitFor([&] { return answer.isList(); }));
        // The keys come back as b before a, in the order in which they were given.
        EXPECT_EQ(json::write(answer), u"[\"%1\",{\"b\":1,\"a\":[null]},false]"_s.arg(longText));

        QString heard;
        Value pong;
        // The method answers with all it has heard so far. The answer to the tenth call is thus
        // "0123456789" only if the nine before it, which ask for no answer, were handled first and
        // in order.
        connection->client()->set("say", [&](const Arguments& words) {
            heard += words[0].toText();
            return heard;
        });
        for (int i = 0; i < 9; ++i)
            peer().call("say", {i});
        peer().call("say", {9}, [&](const Value& value) { pong = value; });
        peer().ping();
        ASSERT_TRUE(waitFor([&] { return pong.isText() && peer().answeredPings() == 1; }));
        EXPECT_EQ(pong.toText(), u"0123456789"_s);

        for (int i = 0; i < 100; ++i)
            connection->call("log", std::nullopt, {i});
        // Closing directly after a hundred calls must not cut them off: the server has to have
        // them all by the time it sees the end.
        connection->close();
        EXPECT_EQ(status(), u"Connect.Closed"_s);
        ASSERT_TRUE(waitFor([&] { return !peer().isConnected(); }));
        EXPECT_EQ(peer().calls("log").size(), 100);
    }
}

/// Servers wait for the client's acknowledgement whenever they have sent a window full, which may come together with
/// the word how large that is.
TEST_P(RtmpProtocolTest, hearsOnBecauseItAcknowledgesWhatCame)
{
    service::TestCertificate::instance()->trust();
    connect(GetParam());
    std::vector<qsizetype> heard;
    connection->client()->set("say", [&](const Arguments& words) {
        heard.push_back(words[0].toText().size());
        return Value();
    });
    // The window is smaller than some of the words that follow. The one of 300'000 bytes fills it
    // six times, so acknowledgements have to go out while a message is still coming in, not just
    // after it.
    peer().send(controlMessage::number(RtmpMessage::Type::WindowSize, 50'000));
    const std::vector<qsizetype> sizes = {1, 20'000, 40'000, 2, 300'000, 3, 20'000, 4};
    for (const qsizetype size : sizes)
        peer().call("say", {QString(size, u'x')});
    EXPECT_TRUE(waitFor([&] { return heard.size() == sizes.size(); }));
    EXPECT_EQ(heard, sizes);
}

// Plain, within TLS, and tunnelled in HTTP requests: each test of this suite runs once for each.
INSTANTIATE_TEST_SUITE_P(Rtmp, RtmpProtocolTest, ::testing::Values("rtmp", "rtmps", "rtmpt"));

TEST_F(RtmpConnectionTest, takesWhatTheArgumentsOfACallShare)
{
    QString heard;
    connection->client()->set("introduce", [&](const Arguments& people) {
        heard = json::write(Value::list(people));
        return Value();
    });
    // AMF can write an object that occurred before as a mere reference to it. This one occurs
    // three times in a call, twice as an argument and once inside another, and has to be complete
    // in each place.
    const Value anna = Value::record({{"name", "Anna"}});
    for (const AmfVersion version : {AmfVersion::Amf0, AmfVersion::Amf3}) {
        connection->setObjectEncoding(version);
        connect();
        peer().call("introduce", {anna, "and", Value::record({{"name", "Ben"}, {"after", anna}}), anna});
        letPass(0);
        EXPECT_EQ(heard, uR"([{"name":"Anna"},"and",{"name":"Ben","after":{"name":"Anna"}},{"name":"Anna"}])"_s);
        // Otherwise the second encoding could pass on the text that the first left behind.
        heard.clear();
    }
}

TEST_F(RtmpConnectionTest, reportsItsEndOnceWhoeverEndsIt)
{
    connect();
    connection->close();
    // Read directly and not through status(), which would let time pass and hide a report that
    // comes too late.
    EXPECT_EQ(codes, QStringList("Connect.Closed")) << "before close returns";
    EXPECT_FALSE(wasConnected);
    codes.clear();
    // There is nothing left to end. If this reported something, connect() below would find the
    // code and fail.
    connection->close();

    connect();
    peer().close();
    EXPECT_EQ(status(), u"Connect.Closed"_s);
    EXPECT_FALSE(wasConnected);

    connect();
    peer().send({.type = RtmpMessage::Type::ChunkSize, .body = QByteArray(4, '\0')});  // breaks the protocol
    EXPECT_EQ(status(), u"Connect.Closed"_s);

    connect();
    connection->connect(server.uri("room"));  // replaces the standing one
    // Replacing a connection reports the new one's success, but no end of the old one.
    EXPECT_EQ(status(), u"Connect.Success"_s);
    // Clients count from 0 in the order they came: three were ended above, so number 3 is the one
    // just replaced, and the new one is number 4.
    EXPECT_TRUE(waitFor([&] { return !room.clients()[3]->isConnected(); }));
}

TEST_F(RtmpConnectionTest, connectsAnewFromWithinTheReportOfItsEnd)
{
    connect();
    const auto channel = connection->openChannel();
    channel->onClosed = [&] { codes.append("channel"); };
    // This listener was added after the fixture's, so the code is already noted when it connects
    // again, still inside close().
    connection->addEventListener(StatusEvent::netStatus, [&](StatusEvent& event) {
        if (event.code().endsWith(u"Closed"))
            connection->connect(server.uri("room"));
    });
    connection->close();
    // The channel belongs to the connection that ended. It must be closed and told so although a
    // new attempt has already begun, and that attempt must survive the rest of close().
    EXPECT_EQ(codes.join(u' '), u"Connect.Closed channel"_s);
    EXPECT_FALSE(channel->isOpen());
    codes.clear();
    EXPECT_EQ(status(), u"Connect.Success"_s);
}

/// As node-media-server does it.
TEST_F(RtmpConnectionTest, hearsAServerThatNamesNoStreamAsItHasASingleOne)
{
    room.software = "FMS/3,0,1,123";
    connect();
    std::array<int, 2> heard{};
    std::vector<std::shared_ptr<MessageChannel>> channels;
    // Each turn opens one more channel while the earlier stays open in the list. The message names
    // no stream and must reach the latest, whose counter goes from 0 to 1. The callback refers to
    // the array's element itself, so it stays valid when the turn is over.
    for (int& byLatest : heard) {
        channels.push_back(connection->openChannel());
        channels.back()->onMedia = [&](const RtmpMessage&) { ++byLatest; };
        letPass(0);
        peer().send({.type = RtmpMessage::Type::Audio, .body = "sound"});
        letPass(0);
        EXPECT_EQ(byLatest, 1) << "a second one is to take over, and would never begin";
    }
}

TEST_F(RtmpConnectionTest, tellsWhyItDidNotConnect)
{
    // The record thrown here travels to the client and becomes the info of its event, where the
    // first case looks for it.
    room.admit = [](RtmpPeer&) {
        throw Refusal{Value::record({{"application", Value::record({{"message", "full"}})}})};
    };
    QTcpServer other;  // answers in a language of its own
    ASSERT_TRUE(other.listen(QHostAddress::LocalHost));
    QObject::connect(&other, &QTcpServer::newConnection, [&] { other.nextPendingConnection()->write("SSH-2.0\r\n"); });
    const QString otherHost = u"://127.0.0.1:%1/room"_s.arg(other.serverPort());

    const std::pair<QString, QString> cases[] = {
        {server.uri("room"), "Connect.Rejected"},
        {u"rtmp"_s + otherHost, "Connect.Failed"},
        {u"rtmps"_s + otherHost, "Connect.Failed"},
        {server.uri("room", "rtmps"), "Connect.Failed"},  // a certificate that nobody vouches for
        {"rtmpt://127.0.0.1:1/room", "Connect.Failed"},
        {"rtmp://127.0.0.1:1/room", "Connect.Failed"},
        {server.uri("room", "rtmpe"), "Connect.Failed"},
        {"", "Connect.Failed"},
    };
    for (const auto& [uri, code] : cases) {
        connection->connect(uri);
        // Even an empty address, which could be turned down at once, is reported after the call
        // has returned.
        EXPECT_TRUE(codes.isEmpty());
        EXPECT_EQ(status(), code) << uri.toStdString();
        EXPECT_FALSE(wasConnected);
        // The info is compared for the refusal alone, as no other case gets as far as the room's
        // answer.
        if (uri == cases[0].first) {
            EXPECT_EQ(info["application"]["message"].toText(), u"full"_s);
        }
        connection->close();
        EXPECT_TRUE(codes.isEmpty()) << "a failed attempt has no end to report";
    }
}

TEST_F(RtmpConnectionTest, givesUpOnAServerThatDoesNotAnswer)
{
    server.onAccept = [](service::Link& link) { link.fallSilent(); };
    connection->connect(server.uri("room"));
    // One millisecond short of the limit of 30 seconds nothing may be reported; the next one
    // brings the failure.
    letPass(29'999);
    EXPECT_TRUE(codes.isEmpty());
    letPass(1);
    EXPECT_EQ(status(), u"Connect.Failed"_s);

    connection->connect(server.uri("room"));  // and says nothing when told to give up itself
    letPass(0);
    // An attempt that is closed before it had an outcome reports none. The wait covers a full time
    // limit, so a timer left running would show itself.
    connection->close();
    letPass(30'000);
    EXPECT_TRUE(codes.isEmpty());
}

TEST_F(RtmpConnectionTest, tellsAFailedCallToItsResponderOnly)
{
    connect();
    Value error;
    connection->call(
        "missing", RtmpConnection::Responder{[](const Value&) { FAIL(); }, [&](const Value& value) { error = value; }});
    // The error record went to the responder, so no event may follow. The same call without a
    // responder has nobody else to tell and becomes Call.Failed.
    ASSERT_TRUE(waitFor([&] { return error.isRecord(); }));
    letPass(0);
    EXPECT_TRUE(codes.isEmpty());
    connection->call("missing", std::nullopt);
    EXPECT_EQ(status(), u"Call.Failed"_s);

    // The other way round
    peer().sendCommand("missing", 5, {nullptr});
    peer().call("missing");
    // The client had no methods until now, so the two commands above found none. That this call is
    // answered shows that they did not harm the connection.
    connection->client()->set("present", [](const Arguments&) { return true; });
    Value answer;
    peer().call("present", {}, [&](const Value& value) { answer = value; });
    ASSERT_TRUE(waitFor([&] { return answer.truth(); }));
    EXPECT_TRUE(codes.isEmpty());

    // No answer comes after the end.
    connection->call("missing", RtmpConnection::Responder{{}, [](const Value&) { FAIL(); }});
    // The call is still unanswered here. Its responder must not be told of a failure because of
    // the close.
    connection->close();
    letPass(0);
}

/// As that with all that was drawn on a board: it is unpacked on a thread.
TEST_F(RtmpConnectionTest, keepsTheOrderBehindALongMessage)
{
    connect();
    std::vector<int> sizes;
    connection->client()->set("draw", [&](const Arguments& arguments) {
        sizes.push_back(arguments[0].size());
        return Value();
    });
    const Value drawings = Value::list(std::vector<Value>(100'000, 1));
    // Short and long messages take turns. A short one is unpacked sooner than the long one before
    // it, yet must wait for it, or the sizes would come out of order.
    for (const Value& drawing : {Value::list({1}), drawings, Value::list({1, 2}), drawings, Value::list({1, 2, 3})})
        peer().call("draw", {drawing});
    ASSERT_TRUE(waitFor([&] { return sizes.size() == 5; }));
    EXPECT_EQ(sizes, (std::vector<int>{1, 100'000, 2, 100'000, 3}));

    peer().call("draw", {drawings});
    peer().call("draw", {1});
    connection->close();
    // Time enough for the unpacking to finish, whose result must then be dropped, along with the
    // short message waiting behind it.
    letPass(1000);
    EXPECT_EQ(sizes.size(), 5) << "nothing is heard after the end";

    codes.clear();
    connect();
    const Value slow = Value::list(std::vector<Value>(600'000));  // though no more than a socket takes at once
    peer().call("draw", {slow});
    peer().call("draw", {1});
    peer().close();
    // The connection may count as ended only after both messages were heard, the slow one and the
    // one behind it: 5 from before and 2 more make 7.
    ASSERT_TRUE(waitFor([&] { return !connection->isConnected(); }));
    EXPECT_EQ(sizes.size(), 7) << "what the server says before it ends the connection";
}

TEST_F(RtmpConnectionTest, channelsSendBeforeTheyHaveANumber)
{
    connect();
    const auto channel = connection->openChannel();
    QStringList statuses;
    QStringList data;
    std::vector<RtmpMessage> media;
    channel->onStatus = [&](const Value& value) { statuses.append(value["code"].toText()); };
    channel->onData = [&](const Arguments& values, std::int64_t) { data.append(json::write(Value::list(values))); };
    channel->onMedia = [&](const RtmpMessage& message) { media.push_back(message); };
    // These four go out before the server can have answered with a stream number. They have to be
    // kept until then, and each must reach that stream.
    channel->sendBufferLength(1234);
    channel->sendCommand("publish", {"mine?key=1", "live"});
    channel->sendData({"word", 1});
    channel->sendMedia(RtmpMessage::Type::Video, 40, "picture");
    ASSERT_TRUE(waitFor([&] { return !statuses.isEmpty(); }));
    const auto stream = peer().streams().front();
    ASSERT_TRUE(waitFor([&] { return stream->media().size() == 1; }));
    EXPECT_EQ(stream->bufferMs(), 1234);
    EXPECT_EQ(stream->query(), u"key=1"_s);
    EXPECT_EQ(stream->data().front()[0].toText(), u"word"_s);
    EXPECT_EQ(stream->media()[0].body, "picture");
    EXPECT_EQ(stream->media()[0].timestamp, 40);

    // An aggregate of sound at 1000 and a picture at 1020, due at 5000
    stream->send({RtmpMessage::Type::Aggregate, 0, 5000,
                  QByteArray::fromHex("08 000001 0003e8 00 000000 61 0000000c"
                                      "09 000002 0003fc 00 000000 6263 0000000d")});
    stream->sendData({"onMetaData", Value::record({{"width", 320}})});
    // The data was sent after the aggregate on the same stream, so once it is here the two parts
    // must be here too.
    ASSERT_TRUE(waitFor([&] { return !data.isEmpty(); }));
    ASSERT_EQ(media.size(), 2);
    EXPECT_EQ(media[1].body, "bc");
    // The first part takes the time of the aggregate, and later ones keep their distance from the
    // first: 5000 + (1020 - 1000) = 5020.
    EXPECT_EQ(media[0].timestamp, 5000);
    EXPECT_EQ(media[1].timestamp, 5020);
    EXPECT_EQ(data.front(), uR"(["onMetaData",{"width":320}])"_s);

    channel->close();
    // The server may still send on a stream whose channel is closed. It is ignored, without a
    // report from the connection.
    stream->sendData({"late"});
    letPass(0);
    EXPECT_EQ(data.size(), 1);
    EXPECT_TRUE(codes.isEmpty());
}

TEST_F(RtmpConnectionTest, reachesMappedHostsUnderTheirOwnNames)
{
    service::TestCertificate::instance()->trust();
    // Leads each host to the local server, whatever its name and port.
    hosts::setMapping([this](const hosts::Address&) { return hosts::Address{"127.0.0.1", server.port()}; });
    for (const char* uri : {"rtmp://media.example/room", "rtmpt://media.example/room", "rtmps://localhost/room"}) {
        connection->connect(uri);
        EXPECT_EQ(status(), u"Connect.Success"_s) << uri;
        // The mapping changes where the connection goes, not what it says: the server still reads
        // the name that was asked for.
        EXPECT_EQ(peer().connectRecord()["tcUrl"].toText(), QString(uri));
    }
    connection->connect("rtmps://media.example/room");  // the certificate is for somebody else
    EXPECT_EQ(status(), u"Connect.Failed"_s);
    // The mapping is global and would divert the connections of later tests.
    hosts::setMapping({});
}

/// Many let through what they can read, and of all else only what goes to port 443.
TEST_F(RtmpConnectionTest, tunnelsThroughWebProxiesInPlainRequests)
{
    QNetworkProxy::setApplicationProxy(
        {QNetworkProxy::HttpProxy, server.address(), server.port(), "ann", "secret"});  // the server plays it, too
    // Requests without the right name and password get a 407 with a challenge, so the client has
    // to supply them to get through.
    server.web().disturb = [](const service::HttpRequest& request, service::HttpResponse& response) {
        if (request.headers["proxy-authorization"] != "Basic " + QByteArray("ann:secret").toBase64())
            response = {.status = 407, .headers = {{"Proxy-Authenticate", "Basic realm=\"Guests\""}}};
    };
    connection->connect("rtmpt://media.example:8080/room");
    EXPECT_EQ(status(), u"Connect.Success"_s);
    // The proxy is given the real target, host and port, since it is the one to reach it.
    EXPECT_EQ(server.web().requests().back().proxiedTo, u"media.example:8080"_s);
    // RTMP itself is no HTTP that a proxy could read, and its usual port is 1935, not 443.
    connection->connect("rtmp://media.example/room");
    EXPECT_EQ(status(), u"Connect.Failed"_s);
    // Set for the whole application, so it has to be undone for the tests that follow.
    QNetworkProxy::setApplicationProxy(QNetworkProxy::NoProxy);
}

TEST_F(RtmpConnectionTest, keepsFewAnswersForAServerThatReadsNone)
{
    connect();
    auto& link = peer().link();
    link.stopReading();
    link.setWindow(1'000'000'000);         // nor does it wait for acknowledgements
    // A thousand answers with 50'000 characters each make 50 million, well above the 20 million
    // bytes allowed below. Keeping them all would therefore fail the test.
    const QString longName(50'000, u'x');  // which the answer repeats
    const testing::Usage before;
    for (int i = 0; i < 1000; ++i) {
        peer().call(longName, {}, [](const Value&) {});
        // Waits until the server's own queue is empty, so that its waiting calls do not count as
        // memory of the client.
        ASSERT_TRUE(waitFor([&] { return link.bytesToSend() == 0; }));
    }
    before.expectNoMoreMemory(20'000'000);
}

}  // namespace
}  // namespace aulivo

/*
 * Runs RTMP through its HTTP tunnel against a server in the same process, and makes the line slow,
 * the answers late or a connection break while data is underway. The tests then measure delays,
 * the number of connections or what has arrived, and several of them send a known load in steps of
 * 50 ms. One goes below RTMP and sends raw bytes through the transport, to see where the flow ends
 * after a break.
 */
#include <gtest/gtest.h>

#include "runtime/media/cameras/CameraDevice.h"
#include "runtime/media/capture/MicrophoneDevice.h"
#include "runtime/media/streams/PlayStream.h"
#include "runtime/media/streams/PublishStream.h"
#include "runtime/network/Hosts.h"
#include "runtime/rtmp/RtmpConnection.h"
#include "runtime/rtmp/Transport.h"
#include "runtime/time/Schedule.h"
#include "service/media/Camera.h"
#include "service/net/SocketLink.h"
#include "service/rtmp/PeerStream.h"
#include "service/rtmp/RtmpServer.h"
#include "support/PlayedPhone.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::waitFor;

/// As for somebody who speaks in a seminar behind a company's web proxy.
TEST(TunnelTest, carriesBothWaysAtOnceWhereAnswersTakeTheirTime)
{
    service::RtmpServer server;
    auto& room = server.application("room");
    const auto connection = make<RtmpConnection>();
    connection->connect(server.uri("room", "rtmpt"));
    ASSERT_TRUE(waitFor([&] { return connection->isConnected() && !room.clients().empty(); }));

    const auto now = [] { return Schedule::instance().now(); };
    double latestMs = 0;
    // Each call carries the time it was made as its first value; both ends read the same clock, so
    // the difference is the delay in milliseconds.
    const auto hear = [&](const auto& values) { latestMs = std::max(latestMs, now() - values[0].toNumber()); };
    connection->client()->set("say", [&](const auto& values) {
        hear(values);
        return Value();
    });
    room.setMethod("say", [&](service::RtmpPeer&, const auto& values) {
        hear(values);
        return Value();
    });
    // That is 62,500 bytes a second, while the calls below bring about 56,000 down and 12,000 up,
    // so the way down has little to spare.
    server.line().slowDown(500'000 / 8.0);
    double longestSilenceMs = 0;
    constexpr double stepMs = 50;
    for (double passedMs = 0; passedMs < 30'000; passedMs += stepMs) {
        room.clients().front()->call("say", {now(), QString(2800, u'x')});  // 450 kbit/s
        connection->call("say", std::nullopt, {now(), QString(600, u'x')});
        letPass(stepMs);
        longestSilenceMs = std::max(longestSilenceMs, now() - connection->lookWhenHeard());
    }
    EXPECT_LT(longestSilenceMs, 500);
    EXPECT_LT(latestMs, 1000);
}

/// Word of that comes behind what is underway, and nobody knows then what has been read.
TEST(TunnelTest, staysOpenWhereAProxyEndsIdleConnections)
{
    service::RtmpServer server;
    server.web().disturb = [](const auto&, service::HttpResponse& response) { response.keptMs = 1000; };
    auto& room = server.application("room");
    const auto connection = make<RtmpConnection>();
    connection->connect(server.uri("room", "rtmpt"));
    ASSERT_TRUE(waitFor([&] { return connection->isConnected() && !room.clients().empty(); }));
    connection->client()->set("say", [](const auto&) { return Value(); });
    // The calls below bring 880 kbit/s to a line of 600, so the backlog grows by at least 280 kbit
    // a second for as long as the loop runs.
    server.line().slowDown(600'000 / 8.0);
    constexpr double stepMs = 50;
    for (double passedMs = 0; passedMs < 45'000 && connection->isConnected(); passedMs += stepMs) {
        room.clients().front()->call("say", {QString(5500, u'x')});  // 890 kbit/s
        letPass(stepMs);
    }
    EXPECT_TRUE(connection->isConnected());
}

/// As by satellite. A new one begins slowly, and each answer would take longer still.
TEST(TunnelTest, keepsItsConnectionWhereAnswersAreLongInComing)
{
    service::RtmpServer server;
    server.application("room");
    server.web().disturb = [](const auto&, service::HttpResponse& response) { response.delayMs = 900; };
    int connections = 0;
    server.onAccept = [&](const service::Link& link) {
        // The server announces the tunnel here as well as the sockets that carry it; the cast
        // counts the sockets alone.
        connections += dynamic_cast<const service::SocketLink*>(&link) != nullptr;
    };
    const auto connection = make<RtmpConnection>();
    connection->connect(server.uri("room", "rtmpt"));
    letPass(60'000);
    EXPECT_TRUE(connection->isConnected());
    EXPECT_LE(connections, 5);
}

/// Though the presenter's stream is more than the line carries, and answers bring all that was held back of it.
TEST(TunnelTest, bringsAllThatASpeakerSays)
{
    const testing::PlayedPhone phone;
    service::RtmpServer server;
    auto& room = server.application("room");
    const service::Camera presenter({}, room.stream("presenter"));
    const auto connection = make<RtmpConnection>();
    connection->connect(server.uri("room", "rtmpt"));
    ASSERT_TRUE(waitFor([&] { return connection->isConnected(); }));
    const auto watched = make<PlayStream>(connection);
    watched->play("presenter", PlayRange::live());
    const auto own = make<PublishStream>(connection);
    own->attachMicrophone(MicrophoneDevice::get());
    own->publish("speaker");
    ASSERT_TRUE(waitFor([&] { return room.stream("speaker").publisher() != nullptr; }));

    const auto& media = room.stream("speaker").publisher()->media();
    letPass(5000);
    // Messages a second while the line is free. If 250 came in these five seconds that is 50, and
    // the check after 5 + 60 + 5 seconds then asks for more than 0.95 * 70 * 50 = 3325.
    const auto usual = static_cast<double>(media.size()) / 5;
    server.line().slowDown(600'000 / 8.0);
    letPass(60'000);
    server.line().recover();
    letPass(5000);
    EXPECT_GT(static_cast<double>(media.size()), 0.95 * 70 * usual);

    own->attachMicrophone(nullptr);
    own->attachCamera(CameraDevice::get());
    // Lets ten seconds pass and adds up the bodies that came since the previous call. The lambda
    // keeps its position between calls, so a call is also the way to skip what shall not be
    // measured.
    auto bytesOfPictures = [&, seen = media.size()]() mutable {
        letPass(10'000);
        qsizetype bytes = 0;
        for (; seen < media.size(); ++seen)
            bytes += media[seen].body.size();
        return static_cast<double>(bytes);
    };
    const double finest = bytesOfPictures();
    server.line().slowDown(600'000 / 8.0);
    letPass(20'000);
    server.line().recover();
    // The result is dropped on purpose: this call moves past the 20 slow seconds and the first ten
    // after them, so that the next one measures a line that has recovered.
    bytesOfPictures();
    EXPECT_GT(bytesOfPictures(), 0.9 * finest) << "coarser pictures would wait for answers, too";
}

/// Which the name may not lead to any more.
TEST(TunnelTest, isLeftAtTheMachineThatKnowsItWhileAnAnswerTakesItsTime)
{
    service::RtmpServer server;
    // Has the same port at another address, so a new connection made after the name has changed
    // would end up here, where the session is unknown.
    const service::RtmpServer other(server.port(), u"127.0.0.2"_s);
    auto& room = server.application("room");
    room.setMethod("farewell", [](auto&, const auto&) { return Value(); });
    const auto leadTo = [](const QString& address) {
        hosts::setNames({{u"media.example"_s, {QHostAddress(address)}}});
    };
    leadTo(server.address());
    const auto connection = make<RtmpConnection>();
    connection->connect(u"rtmpt://media.example:%1/room"_s.arg(server.port()));
    ASSERT_TRUE(waitFor([&] { return connection->isConnected() && !room.clients().empty(); }));
    leadTo(other.address());

    // At 25,000 bytes a second the 100,000 characters take about four seconds, so the answer is
    // still on its way when the client says farewell one second later and closes.
    server.line().slowDown(200'000 / 8.0);
    room.clients().front()->call("say", {QString(100'000, u'x')});
    letPass(1000);
    connection->call("farewell", std::nullopt, {});
    connection->close();
    EXPECT_TRUE(waitFor([&] { return room.connectedClients() == 0; }));
    EXPECT_EQ(room.calls("farewell").size(), 1);
    hosts::setNames({});
}

/// The next answer may be on its way already when a proxy breaks one off.
TEST(TunnelTest, passesNothingOnBehindWhatIsMissing)
{
    for (const int bytesUntilBreak : {10'000, 20'000, 30'000, 40'000}) {
        SCOPED_TRACE(bytesUntilBreak);
        service::RtmpServer server;
        std::shared_ptr<service::Link> tunnel;
        std::vector<std::shared_ptr<service::SocketLink>> connections;
        server.onAccept = [&](service::Link& link) {
            if (const auto connection = std::dynamic_pointer_cast<service::SocketLink>(share(&link)))
                connections.push_back(connection);
            else
                tunnel = share(&link);
        };
        const auto transport = Transport::to(*RtmpAddress::parse(server.uri("room", "rtmpt")));
        QByteArray heard;
        transport->onOpened = [&] { transport->send("hello"); };
        transport->onBytes = [&](const QByteArray& bytes) { heard += bytes; };
        transport->open();
        ASSERT_TRUE(waitFor([&] { return tunnel != nullptr; }));
        // Takes the server's own handler off, since the bytes are no RTMP here and the test speaks
        // in its place.
        tunnel->onBytes = {};

        server.line().slowDown(500'000 / 8.0);
        QByteArray said;
        constexpr double stepMs = 50;
        for (int number = 0; number < 200; ++number) {
            // Spaces with the block's own number at the end, so that a block which is lost,
            // doubled or out of order makes the text differ from what was said.
            const QByteArray words = QByteArray::number(number).rightJustified(2800);  // 450 kbit/s
            said += words;
            tunnel->send(words);
            if (number == 100)
                (*std::ranges::find_if(connections, &service::Link::isOpen))->cutAfter(bytesUntilBreak);
            letPass(stepMs);
        }
        // Once the break is set, 101 blocks or 282,800 bytes have been said, and a third of all
        // 560,000 is about 186,667. The client may stop at the gap, but must have heard well
        // before it.
        EXPECT_GT(heard.size(), said.size() / 3);
        // Whatever was heard has to be an unbroken beginning; one block passed on behind the gap
        // would fail this.
        EXPECT_TRUE(said.startsWith(heard));
    }
}

}  // namespace
}  // namespace aulivo

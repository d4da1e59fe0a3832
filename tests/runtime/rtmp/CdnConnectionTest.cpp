/*
 * Lets a CdnConnection try its ways to a local RTMP server while letPass() moves time on, and
 * checks which way it keeps, what it reports and when. The host mapping stands between the two: it
 * notes each address asked for and leads only port 80 to the server. Status and error events
 * gather in one list, so a test can pin a result to the millisecond.
 */
#include "runtime/rtmp/CdnConnection.h"

#include <gtest/gtest.h>

#include "runtime/encoding/Json.h"
#include "runtime/event/ErrorEvent.h"
#include "runtime/network/Hosts.h"
#include "service/rtmp/RtmpServer.h"
#include "support/Heard.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using service::RtmpPeer;
using testing::letPass;
using testing::waitFor;

class CdnConnectionTest : public ::testing::Test {
protected:
    CdnConnectionTest()
    {
        // The mapping holds this fixture's pointer, so the destructor has to replace it. Ports
        // 1935 and 8080 both become port 1; one way of three leads to the server.
        hosts::setMapping([this](const hosts::Address& address) {
            asked.append(address.host + u':' + QString::number(address.port));
            return hosts::Address{u"127.0.0.1"_s, address.port == 80 ? server.port() : quint16(1)};
        });
        // Keeps what follows the second dot: NetConnection.Connect.Rejected would be heard as
        // "Rejected".
        heard.listenTo<StatusEvent>(*cdn, {StatusEvent::netStatus},
                                    [](const StatusEvent& event) { return event.code().section(u'.', 2); });
        heard.listenTo<ErrorEvent>(*cdn, {CdnConnection::error}, [](const ErrorEvent& event) {
            return u"%1 %2"_s.arg(event.id()).arg(event.text());
        });
    }
    ~CdnConnectionTest() override { hosts::setMapping({}); }

    service::RtmpServer server;
    service::RtmpApplication& edge = server.application("live");
    std::shared_ptr<CdnConnection> cdn =
        make<CdnConnection>(std::vector<CdnConnection::Endpoint>{{"rtmp", "1935"}, {"rtmp", "80"}, {"rtmp", "8080"}});
    QStringList asked;
    testing::Heard heard;
};

TEST_F(CdnConnectionTest, keepsTheFirstWayThatWorks)
{
    cdn->setOverrideAddress("edge.test");
    cdn->connect("cdn.test/live/1", {"ticket"});
    letPass(199);
    EXPECT_TRUE(heard.isEmpty()) << "one failure decides nothing";
    letPass(1);
    ASSERT_TRUE(cdn->isConnected());
    letPass(20'000);
    EXPECT_EQ(heard, QStringList("Success"));
    // No 8080 here: even 20 s after the success the third way stays untried.
    EXPECT_EQ(asked, QStringList({"edge.test:1935", "edge.test:80"}));
    EXPECT_EQ(cdn->reachedAddress(), u"edge.test"_s);
    EXPECT_EQ(cdn->reachedEndpoint().port, u"80"_s);
    const auto& client = *edge.clients().at(0);
    // The override changes only the host that is dialled; the server still learns the one given to
    // connect().
    EXPECT_EQ(client.connectRecord()["app"].toText(), u"live/1?_fcs_vhost=cdn.test"_s);
    EXPECT_EQ(json::write(Value::list(client.connectArguments())), uR"(["ticket"])"_s);

    edge.setMethod("checkBandwidth", [](RtmpPeer& peer, const auto&) {
        // The first number comes out as bandwidth, the fourth as latency.
        peer.call("onBWDone", {512, 0, 0, 20});
        return Value();
    });
    QString measured;
    cdn->addEventListener(CdnConnection::bandwidth, [&](Event& event) { measured = json::write(event.value()); });
    cdn->detectBandwidth();
    EXPECT_TRUE(waitFor([&] { return !measured.isEmpty(); }));
    EXPECT_EQ(measured, uR"({"bandwidth":512,"latency":20})"_s);

    cdn->close();
    EXPECT_EQ(heard, QStringList({"Success", "Closed"}));
    EXPECT_TRUE(cdn->reachedAddress().isEmpty());
}

TEST_F(CdnConnectionTest, givesUpAfterFifteenSeconds)
{
    // Refusals by the server stay unheard; a single error follows once 14,999 + 1 ms are over.
    edge.admit = [](RtmpPeer&) { throw service::Refusal{Value::record({{"code", "NetConnection.Connect.Rejected"}})}; };
    cdn->connect("cdn.test/live");
    letPass(14'999);
    EXPECT_TRUE(heard.isEmpty());
    letPass(1);
    EXPECT_EQ(heard.take(), QStringList("6 Timed out while trying to connect"));

    cdn->connect("/live");
    // The error for a missing host comes a millisecond later, not from within connect().
    EXPECT_TRUE(heard.isEmpty());
    letPass(1);
    EXPECT_EQ(heard.take(), QStringList("1 Hostname cannot be empty"));

    cdn->connect("cdn.test/live");
    cdn->close();
    // Longer than the 15 s limit, so close() must have ended the timeout, too.
    letPass(20'000);
    EXPECT_TRUE(heard.isEmpty());
}

}  // namespace
}  // namespace aulivo

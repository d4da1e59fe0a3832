/*
 * Checks which host the proxy turns to after a web service has told it the client's address. The
 * fixture plays that service and notes the hosts asked and the events heard. In the usual case the
 * address becomes the name of an edge; the tests also cover useless, late and absent answers,
 * unreachable edges and recommended ones.
 */
#include "net/relay/OVPConnectionProxy.h"

#include <gtest/gtest.h>

#include "SeminarNetwork.h"
#include "runtime/media/streams/PlayStream.h"
#include "support/Heard.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::waitFor;

class OVPConnectionProxyTest : public ::testing::Test {
protected:
    OVPConnectionProxyTest()
    {
        network.server.application("live");
        // Keeps what follows the second dot: "NetConnection.Connect.Success" is noted as
        // "Success".
        heard.listenTo<StatusEvent>(*proxy, {StatusEvent::netStatus},
                                    [](const StatusEvent& event) { return event.code().section(u'.', 2); });
        heard.listenTo(*proxy, {CdnConnection::error});
        identifyAs("192.0.2.10");
    }

    void identifyAs(const QString& ip)
    {
        network.server.web().set("/fcs/ident", service::HttpResponse::xml(u"<fcs><ip>%1</ip></fcs>"_s.arg(ip)));
    }

    /// The hosts that it turned to at once, besides the one it was given.
    QStringList edgesAfterConnect()
    {
        // Forgets earlier connections, so the result belongs to this one alone. The web request to
        // port 80 is taken out below, while cdn.test:1935 would stay and show that no edge was
        // used.
        network.hosts.asked.clear();
        proxy->connect("cdn.test/live");
        letPass(0);
        EXPECT_TRUE(proxy->isConnected());
        network.hosts.asked.removeAll("cdn.test:80");
        return network.hosts.asked;
    }

    testing::SeminarNetwork network;
    std::shared_ptr<OVPConnectionProxy> proxy =
        make<OVPConnectionProxy>(std::vector<CdnConnection::Endpoint>{{"rtmp", "1935"}}, ".edge.test");
    testing::Heard heard;
};

TEST_F(OVPConnectionProxyTest, goesToTheEdgeThatServesThisClient)
{
    // There is no stream before the connection stands.
    EXPECT_FALSE(proxy->createStream());
    EXPECT_EQ(edgesAfterConnect(), QStringList("a192-0-2-10.edge.test:1935"));
    EXPECT_EQ(proxy->identifiedIp(), u"192.0.2.10"_s);
    EXPECT_EQ(proxy->domain(), u"a192-0-2-10.edge.test"_s);
    EXPECT_TRUE(proxy->createStream());
    proxy->close();
    EXPECT_EQ(heard, QStringList({"Success", "Closed"}));
}

TEST_F(OVPConnectionProxyTest, takesNothingButAnAddressForAnEdge)
{
    // None of these is a complete address, so the proxy stays with the host it was given. The same
    // goes for an answer that can't be parsed.
    for (const QString& answer : {u"evil.test/?"_s, u"1.2"_s, u""_s}) {
        identifyAs(answer);
        EXPECT_EQ(edgesAfterConnect(), QStringList("cdn.test:1935")) << answer.toStdString();
        proxy->close();
    }
    network.server.web().set("/fcs/ident", service::HttpResponse::text("<not xml"));
    EXPECT_EQ(edgesAfterConnect(), QStringList("cdn.test:1935"));
}

TEST_F(OVPConnectionProxyTest, triesTheAddressWhenTheNameFails)
{
    // First the name fails, then the bare address is tried. An error is heard only after both, and
    // just once.
    network.hosts.unreachable = {"a192-0-2-10.edge.test", "192.0.2.10"};
    proxy->connect("cdn.test/live");
    ASSERT_TRUE(waitFor([&] { return network.hosts.asked.contains("a192-0-2-10.edge.test:1935"); }));
    letPass(15'000);
    EXPECT_TRUE(network.hosts.asked.contains("192.0.2.10:1935"));
    EXPECT_TRUE(heard.isEmpty());
    letPass(15'000);
    EXPECT_EQ(heard, QStringList("error"));
}

TEST_F(OVPConnectionProxyTest, avoidsEdgesInTrouble)
{
    // The list alone changes nothing while the session has no trouble info.
    network.session->blackList = {"192.0.2.10"};
    EXPECT_EQ(edgesAfterConnect(), QStringList("a192-0-2-10.edge.test:1935")) << "the server knows of no trouble";
    proxy->close();

    network.session->trouble = make<LiveCdnTroubleInfo>();
    // The edge with the 3 is taken rather than the one with the 1, and identifiedIp() then names
    // that edge instead of the client's own address.
    network.session->trouble->recommendEdges = {{"192.0.2.1", 1}, {"192.0.2.3", 3}};
    EXPECT_EQ(edgesAfterConnect(), QStringList("a192-0-2-3.edge.test:1935"));
    EXPECT_EQ(proxy->identifiedIp(), u"192.0.2.3"_s);
}

TEST_F(OVPConnectionProxyTest, staysClosedWhenTheIdentificationComesLate)
{
    proxy->connect("cdn.test/live");
    // Closes before the answer has arrived. When it does, it must not open anything.
    proxy->close();
    letPass(0);
    EXPECT_FALSE(network.hosts.asked.contains("a192-0-2-10.edge.test:1935"));

    auto never = service::HttpResponse::text({});
    // The service never answers. The proxy has to connect without it within 10 s.
    never.never = true;
    network.server.web().set("/fcs/ident", never);
    proxy->connect("cdn.test/live");
    letPass(10'000);
    EXPECT_TRUE(proxy->isConnected()) << "a silent service must not keep anybody out";
}

}  // namespace
}  // namespace aulivo

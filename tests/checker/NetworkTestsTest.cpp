/*
 * Runs the single tests of the network check, each for itself, against a local service and
 * compares the rank and the texts they report. A test first puts its settings into the service
 * with set(), then start() hands them to CheckerDefine, empties the report and runs the action.
 * The listener fills the report, and passUntilReport() waits for that. The fixtures below add what
 * their action needs: the servers to try for RTMP, and for the speed a server address and a way to
 * hold the request back.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "CheckedNetwork.h"
#include "checker/network/ConnectTesterActionEvent.h"
#include "checker/network/DownSpeedTestAction.h"
#include "checker/network/HttpTestAction.h"
#include "checker/network/ParallelCheckActionEvent.h"
#include "checker/network/ParallelProtocolCheckAction.h"
#include "checker/network/RtmpTestAction.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::waitFor;

/// Single tests of the check, with what they report.
class NetworkTestsTest : public ::testing::Test {
protected:
    struct Report {
        // Below the reported ranks, so -1 means that nothing has been reported yet. Both the
        // waiting and the guard against a second report rely on it.
        int rank = -1;
        QString summary;
        QString details;  // without the heading
    };

    void set(const QString& key, const Value& value) { network.seminar.networkCheck().set(key, value); }

    // The caller has to keep the returned test until it has reported.
    template <class Test>
    std::shared_ptr<Test> start(const QString& finishEvent)
    {
        // Made anew for each start, so whatever was set before it takes effect.
        CheckerDefine::createWithObject(network.seminar.networkCheck().settings());
        report = {};
        const auto test = make<Test>();
        // Has to listen before run(), as a test with nothing to do reports within that call.
        test->addEventListener(finishEvent, [this](const ConnectTesterActionEvent& event) {
            EXPECT_EQ(report.rank, -1) << "reported twice";
            report = {event.rank(), event.summary(), event.details().section(u'\n', 1)};
        });
        test->run();
        return test;
    }

    void passUntilReport(double mostSeconds = 60)
    {
        EXPECT_TRUE(waitFor([this] { return report.rank >= 0; }, 1000 * mostSeconds));
    }

    testing::CheckedNetwork network;
    Report report;
};

// Ways to the servers

class RtmpTestActionTest : public NetworkTestsTest {
protected:
    // Leaves no CDN, so the report has just the servers of "vpcFmsAddressList", numbered in the
    // order of that list.
    void run()
    {
        for (const char* cdn : {"cloudfrontFmsAddress", "akamaiFmsAddress", "jstreamFmsAddress"})
            set(cdn, "");
        const auto test = start<RtmpTestAction>(ConnectTesterActionEvent::DID_FINISH_RTMP_CONNECT_TEST);
        passUntilReport();
    }
};

TEST_F(RtmpTestActionTest, tellsServersWithSimilarAddressesApart)
{
    set("vpcFmsAddressList", Value::list({"10.0.0.12", "10.0.0.1"}));
    network.hosts.unreachable = {"10.0.0.1"};
    run();
    EXPECT_EQ(report.summary, u"[SERVER1] --- GOOD\n[SERVER2] --- NG"_s);
    // One server out of reach is enough for the worst rank, though the other is good and is the
    // one kept for the later tests.
    EXPECT_EQ(report.rank, CheckerUtil::RANK_NG);
    EXPECT_EQ(network.core->normalStreamingServerUrl, u"rtmp://10.0.0.12:1935/checker/check"_s);
}

TEST_F(RtmpTestActionTest, triesTheNextApplicationWhereTheFirstIsClosed)
{
    set("defaultAppNames", Value::list({"closed", "p_Check"}));
    network.hosts.unreachable = {":8080"};
    run();
    EXPECT_EQ(report.summary, u"[SERVER1] --- GOOD"_s);
    const QStringList lines = report.details.split(u'\n');
    // Each application is tried in all ways. If the lines of the closed one were kept, there would
    // be more than these six.
    ASSERT_EQ(lines.size(), 6) << "those of the last application alone";
    // The time differs from run to run, so only what surrounds it is compared.
    EXPECT_TRUE(lines[0].startsWith(u"RTMP:1935 --- "_s) && lines[0].endsWith(u"[msec]"_s));
    EXPECT_EQ(lines[2], u"RTMP:8080 --- (NG)"_s);
    EXPECT_EQ(lines[4], u"RTMPT:8080 --- (NG)"_s);
}

// An empty list of servers must still lead to a report, or the whole check would wait for it. The
// rank is the worst then, and the summary has no lines.
TEST_F(RtmpTestActionTest, isDoneWithoutServers)
{
    set("vpcFmsAddressList", nullptr);
    run();
    EXPECT_EQ(report.rank, CheckerUtil::RANK_NG);
    EXPECT_EQ(report.summary, QString());

    set("vpcFmsAddressList", "127.0.0.1");
    set("defaultAppNames", Value::list());
    run();
    EXPECT_EQ(report.summary, u"[SERVER1] --- GOOD"_s) << "a single value, and the usual application";
}

/// The first way wins unless it is slow: it is the one that seminars go.
TEST_F(NetworkTestsTest, prefersTheFirstWayUnlessItIsSlow)
{
    // The limit is 2000 ms. With an answer after 1990 ms port 1935 still wins, with one after 2000
    // ms port 80 does, though it was ready long before.
    for (const auto& [firstTakes, winner] : {std::pair(1990, "1935"), {2000, "80"}}) {
        std::vector<std::shared_ptr<service::Link>> links;
        // Only the first link accepted, that of port 1935, falls silent. The others answer at
        // once, so the check has a second way ready while it waits.
        network.seminar.server().onAccept = [&](service::Link& link) {
            if (links.empty())
                link.fallSilent();
            links.push_back(share(&link));
        };
        const auto check = make<ParallelProtocolCheckAction>(
            u"127.0.0.1"_s, u""_s, std::vector<ProtocolData>{{"rtmp", "1935"}, {"rtmp", "80"}});
        QString port;
        QStringList details;
        check->addEventListener(ParallelCheckActionEvent::PROTOCOL_FIX, [&](const ParallelCheckActionEvent& event) {
            port = event.protocolData().port;
            details = event.details();
        });
        check->run();
        ASSERT_TRUE(waitFor([&] { return !links.empty(); }));
        letPass(firstTakes);
        links.front()->speakAgain();
        // Fills up to 2000 ms in both cases, 10 ms after the answer in the first and none in the
        // second, so the decision is due at the same moment.
        letPass(2000 - firstTakes);
        EXPECT_EQ(port, QString::fromUtf8(winner));
        // The first way is listed with its time even where it has lost, with a warning then.
        EXPECT_EQ(details[0],
                  firstTakes < 2000 ? u"RTMP:1935 --- 1990[msec]"_s : u"RTMP:1935 --- 2000[msec] (Warning)"_s);
    }
}

// The picture

TEST_F(NetworkTestsTest, fetchesThePictureInBothWays)
{
    const auto picture = u"://127.0.0.1/check/picture.png"_s;
    service::HttpResponse never;
    // The server takes the request and leaves it unanswered, which is what has to end in a
    // timeout.
    never.never = true;
    network.seminar.server().web().set("/never", never);
    network.seminar.server().web().set("/text", service::HttpResponse::text("no picture"));
    struct Case {
        QString http, https;
        int rank;
        QString lines;
    };
    // One way is enough for the best rank, and only the failure of both gives 1. An answer that is
    // no picture counts as failed, just like a missing one.
    for (const auto& [http, https, rank, lines] :
         {Case{u"http"_s + picture, u"https://127.0.0.1/never"_s, 4, u"HTTP --- #[msec]\nHTTPS --- (Timeout)"_s},
          {u"http://127.0.0.1/nothing"_s, u"https"_s + picture, 4, u"HTTP --- (Receive Failed)\nHTTPS --- #[msec]"_s},
          {u"http://127.0.0.1/text"_s, u"https://127.0.0.1/never"_s, 1,
           u"HTTP --- (Receive Failed)\nHTTPS --- (Timeout)"_s}}) {
        set("imageHttpUrl", http);
        set("imageHttpsUrl", https);
        const auto test = start<HttpTestAction>(ConnectTesterActionEvent::DID_FINISH_HTTP_CONNECT_TEST);
        passUntilReport();
        EXPECT_EQ(report.rank, rank);
        // Each run of digits becomes one "#", so "132[msec]" is compared as "#[msec]".
        EXPECT_EQ(report.details.replace(QRegularExpression("\\d+"), u"#"_s), lines);
    }
}

// The speed

class DownSpeedTestActionTest : public NetworkTestsTest {
protected:
    DownSpeedTestActionTest()
    {
        network.start();  // for what the user has chosen
        // Ends the core's own measurement, which would otherwise run beside the single test. The
        // address, usually left there by the RTMP test, is then set by hand.
        network.core->destroy();
        network.core->normalStreamingServerUrl = u"rtmp://127.0.0.1:1935/checker/check"_s;
    }

    /// Begins the test; what it asks for reaches the server with `deliver`.
    void start()
    {
        _client = nullptr;
        // Puts a collector in place of the link's receiver once the client is connected. The
        // request for the download waits in _requests, while the clock of the test is already
        // running.
        network.seminar.server().application("checker").onConnected = [this](service::RtmpPeer& client) {
            _client = share(&client);
            _requests.clear();
            _receive = std::exchange(client.link().onBytes, [this](const QByteArray& bytes) { _requests += bytes; });
        };
        _test = NetworkTestsTest::start<DownSpeedTestAction>(ConnectTesterActionEvent::DID_FINISH_DOWN_SPEED_TEST);
        // From here on the request is known to be held, so the time a test lets pass until
        // deliver() is the time the download seems to take.
        ASSERT_TRUE(waitFor([this] { return _client && _requests.contains("download"); }));
    }
    void deliver()
    {
        // The receiver goes back first, so that bytes which follow take their usual way. Then it
        // gets all that was held in one piece.
        _client->link().onBytes = _receive;
        _receive(_requests);
        EXPECT_TRUE(waitFor([this] { return report.rank >= 0; }));
    }

    std::shared_ptr<service::RtmpPeer> _client;

private:
    std::shared_ptr<DownSpeedTestAction> _test;
    std::function<void(const QByteArray&)> _receive;
    QByteArray _requests;
};

TEST_F(DownSpeedTestActionTest, ranksBySettingsAndSpeed)
{
    struct Case {
        int bytes;
        double ms;
        int rank;
        const char* speed;
    };
    // Bytes times 8 over 1024 twice gives Mbps: 512'000 in a second are 3.906, shown as 3.91. In 4
    // s they are 0.977, shown as 1000.00 kbps. The unit changes only above 1024 kbps, which is why
    // 131'072 bytes still read as kbps. A time of 0 counts as 1 ms, hence 3906.25 Mbps instead of
    // a division by zero.
    for (const auto& [bytes, ms, rank, speed] : {Case{512'000, 1000, 4, "3.91[Mbps]"},
                                                 {512'000, 2000, 3, "1.95[Mbps]"},
                                                 {512'000, 4000, 2, "1000.00[kbps]"},
                                                 {330'240, 1000, 4, "2.52[Mbps]"},  // just enough
                                                 {199'168, 1000, 3, "1.52[Mbps]"},  // likewise
                                                 {131'072, 1000, 2, "1024.00[kbps]"},
                                                 {0, 1000, 2, "0.00[kbps]"},
                                                 {512'000, 0, 4, "3906.25[Mbps]"}}) {
        set("downSpeedFileByteSize", bytes);
        start();
        letPass(ms);
        deliver();
        EXPECT_EQ(report.details, QString::fromUtf8(speed));
        EXPECT_EQ(report.rank, rank) << speed;
    }
}

TEST_F(DownSpeedTestActionTest, tellsWhyThereIsNoSpeed)
{
    start();
    // The request is never delivered, and the test has to give up by itself after these 5 s.
    letPass(5000);
    EXPECT_EQ(report.rank, CheckerUtil::RANK_NG);
    EXPECT_EQ(report.details, u"NG --- (Timeout)"_s);

    // Takes the content out of the shared object on the server, so the answer arrives without any
    // data.
    network.seminar.server().application("checker").sharedObject("download").clear();
    start();
    deliver();
    EXPECT_EQ(report.rank, CheckerUtil::RANK_NG);
    EXPECT_EQ(report.details, u"NG --- (Receive Failed)"_s);

    start();
    // The line breaks while the request is held. That has to be reported within a second instead
    // of waiting for the timeout.
    _client->link().cutAfter(0);
    passUntilReport(1);
    EXPECT_EQ(report.summary, u"[SPEED] --- NO TEST"_s);
    EXPECT_EQ(report.details, u"NG --- (Connect Failed)"_s);

    network.core->normalStreamingServerUrl.clear();
    // Goes past the start() of this fixture, which would wait for a client that never connects.
    // The report is there as soon as run() returns.
    const auto test =
        NetworkTestsTest::start<DownSpeedTestAction>(ConnectTesterActionEvent::DID_FINISH_DOWN_SPEED_TEST);
    EXPECT_EQ(report.summary, u"[SPEED] --- NO TEST"_s);
}

}  // namespace
}  // namespace aulivo

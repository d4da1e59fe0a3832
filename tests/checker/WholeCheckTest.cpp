/*
 * Runs the whole check through CheckerCore against a local service and disturbs the network on the
 * way. The cases of WholeCheckTest do so at given seconds of the stability test and compare what
 * it counted. The tests of CheckerCoreTest limit or close the line, leave the client or stop the
 * core, and look at the result and the progress. Whatever should affect the first tests has to be
 * arranged before start(), while passUntilStreaming() leads to the moment from which the stability
 * test counts.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "CheckedNetwork.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::CheckedNetwork;
using ::testing::HasSubstr;
using testing::letPass;

struct NetworkCase {
    // Becomes part of the name of the test, so it must be unique and consist of letters, digits
    // and underscores.
    const char* name;
    // In ascending order, as the test waits for the difference to the happening before.
    std::vector<std::pair<double, const char*>> happenings;  ///< at seconds of the stability test
    const char* stability;
    const char* counters;  ///< those above 0
    const char* cause = "";
};

class WholeCheckTest : public ::testing::TestWithParam<NetworkCase> {
protected:
    /// The lines of the stability test, as far as there is something to tell.
    static QString counters(const QString& details)
    {
        // Drops the heading, the counters at 0 and the two lines compared on their own. What is
        // left reads like "Refresh --- 1, Live Delay1 --- 1". The space before the dashes and the
        // 0 keeps a count of 10 in the list.
        QStringList told;
        for (const QString& line : details.split(u'\n').sliced(1)) {
            if (!line.endsWith(u" --- 0") && !line.startsWith(u"Duration") && !line.startsWith(u"Cause"))
                told.append(line);
        }
        return told.join(u", "_s);
    }
};

TEST_P(WholeCheckTest, tellsTheTruth)
{
    CheckedNetwork network;
    // The streams have to exist before the check begins, as making them would otherwise fall into
    // the measured time.
    network.prepareStreams();
    network.start();
    network.passUntilStreaming();
    double now = 0;
    for (const auto& [seconds, happening] : GetParam().happenings) {
        // Turns points in time into waits: for 30 and 36 it passes 30 s and then 6 s. It returns
        // sooner once there is a result.
        network.pass(seconds - std::exchange(now, seconds));
        network.seminar.play(happening);
    }
    // More than the two minutes of the stability test, so a check that never ends fails at the
    // next line.
    network.pass(150);

    ASSERT_TRUE(network.result);
    const auto& result = *network.result;
    // The disturbances come later than these three tests, so they must not spoil their ranks.
    EXPECT_EQ(result.rtmpRank, CheckerUtil::RANK_GOOD) << result.rtmpDetails.toStdString();
    EXPECT_EQ(result.httpRank, CheckerUtil::RANK_GOOD) << result.httpDetails.toStdString();
    EXPECT_EQ(result.downSpeedRank, CheckerUtil::RANK_GOOD) << result.downSpeedDetails.toStdString();
    EXPECT_EQ(result.streamSummary, u"[STABILITY] --- "_s + QString::fromUtf8(GetParam().stability));
    EXPECT_EQ(counters(result.streamDetails), QString::fromUtf8(GetParam().counters));
    EXPECT_THAT(result.streamDetails.toStdString(), HasSubstr(GetParam().cause));
}

// The length of the silence decides: 6 s go unnoticed, 8 s count as one delay, and 12 s reach the
// second delay and make the stream start anew. The test still lasts its two minutes then. Only a
// broken connection ends it early, with the minute reached so far.
INSTANTIATE_TEST_SUITE_P(
    networks, WholeCheckTest,
    ::testing::Values(
        NetworkCase{"undisturbed", {}, "GOOD", "", "Duration --- 00:02:00"},
        NetworkCase{"still6s", {{30, "the checker falls silent"}, {36, "the checker recovers"}}, "GOOD", ""},
        NetworkCase{
            "still8s", {{30, "the checker falls silent"}, {38, "the checker recovers"}}, "OK", "Live Delay1 --- 1"},
        NetworkCase{"still12s",
                    {{30, "the checker falls silent"}, {42, "the checker recovers"}},
                    "WARNING",
                    "Refresh --- 1, Live Delay1 --- 1, Live Delay2 --- 1",
                    "Duration --- 00:02:00"},
        NetworkCase{
            "breaks", {{60, "the checker hangs up"}}, "NG", "", "Cause --- (Disconnect)\nDuration --- 00:01:00"}),
    [](const auto& info) { return info.param.name; });

class CheckerCoreTest : public ::testing::Test {
protected:
    // Needs a result, so the tests assert that there is one before they call it.
    [[nodiscard]] std::string details() const { return network.result->streamDetails.toStdString(); }

    CheckedNetwork network;
};

TEST_F(CheckerCoreTest, measuresTheSpeedOfTheLine)
{
    constexpr double bytesPerSecond = 250'000;
    network.seminar.server().onAccept = [](service::Link& link) { link.setBytesPerSecond(bytesPerSecond); };
    network.start();
    network.passUntilStreaming();
    // The speed is known by now, so the rest of the stability test is cut short. The result is
    // there when the call returns.
    network.core->finishTest();

    ASSERT_TRUE(network.result);
    const QString speed = network.result->downSpeedDetails.section(u'\n', 1);
    ASSERT_TRUE(speed.endsWith(u"[Mbps]"_s)) << speed.toStdString();
    // 250'000 bytes are 2'000'000 bits, over 1024 twice about 1.91 Mbps. A fifth either way allows
    // for what else goes over the line.
    const double expected = bytesPerSecond * 8 / 1024 / 1024;
    EXPECT_NEAR(speed.section(u'[', 0, 0).toDouble(), expected, expected / 5);
    EXPECT_EQ(network.result->downSpeedRank, CheckerUtil::RANK_OK);
}

TEST_F(CheckerCoreTest, goesTheOnlyWayThatIsOpen)
{
    // Leaves port 443 alone, which the check can use with rtmps. Port 80 is also that of the plain
    // picture, so HTTP fails along with it.
    network.hosts.unreachable = {":1935", ":80", ":8080"};
    network.start();
    network.passUntilStreaming();
    const auto& clients = network.seminar.server().application("checker").clients();
    ASSERT_EQ(clients.size(), 2) << "the download and the stream";
    for (const auto& client : clients)
        EXPECT_EQ(client->connectRecord()["tcUrl"], Value("rtmps://127.0.0.1:443/checker/check"));

    network.core->finishTest();
    ASSERT_TRUE(network.result);
    // The server is reached, but not in every way, so it is OK rather than GOOD.
    EXPECT_EQ(network.result->rtmpSummary.section(u'\n', 0, 0), u"[SERVER1] --- OK"_s);
    EXPECT_EQ(network.result->httpDetails.section(u'\n', 0, 1), u"[HTTP]\nHTTP --- (Receive Failed)"_s);
    EXPECT_EQ(network.result->httpRank, CheckerUtil::RANK_GOOD) << "https is enough";
    EXPECT_EQ(network.result->downSpeedRank, CheckerUtil::RANK_GOOD);
}

TEST_F(CheckerCoreTest, failsWhereOnlyWebTrafficGetsThrough)
{
    // Two instructions, one per line: both the probes and the connection of the checker itself are
    // refused, while the pictures still arrive.
    network.seminar.play("the probe hangs up at connect\nthe checker hangs up at connect");
    network.start();
    network.pass(100);
    ASSERT_TRUE(network.result);
    EXPECT_EQ(network.result->httpRank, CheckerUtil::RANK_GOOD);
    EXPECT_EQ(network.result->totalRank(), CheckerUtil::RANK_NG) << network.result->summaryMessage().toStdString();
}

TEST_F(CheckerCoreTest, countsAStreamThatNeverBegins)
{
    network.seminar.networkCheck().set("flvPath", Value::list());
    network.start();
    network.passUntilStreaming();
    // Enough for two attempts to run into their timeout. Each is followed by a refresh, so both
    // counters stand at 2.
    network.pass(25);
    network.core->finishTest();
    ASSERT_TRUE(network.result);
    EXPECT_EQ(network.result->streamRank, CheckerUtil::RANK_WARNING);
    EXPECT_THAT(details(), HasSubstr("Refresh --- 2\nPlay Timeout --- 2\n"));
}

TEST_F(CheckerCoreTest, endsTheStreamWhenTheUserLeavesTheClient)
{
    network.start();
    network.pass(3);
    // Leaving during the first tests is only noted for later, so it can be taken back. Once the
    // stream runs, the same call ends the check at once.
    network.core->finishTest(false);
    network.core->cancelFinishTest();
    network.passUntilStreaming();  // the user was back in time
    network.core->finishTest(false);
    ASSERT_TRUE(network.result);
    EXPECT_EQ(network.result->streamRank, CheckerUtil::RANK_WARNING);
    EXPECT_THAT(details(), HasSubstr("Cause --- (Deactive)\n"));

    // The same network is used again, and its listeners only ever set these two. Left as they are,
    // the waits below would return immediately.
    network.result = nullptr;
    network.isStreaming = false;
    network.start();
    network.pass(3);
    network.core->finishTest(false);
    network.pass(30);
    // Nobody took the leaving back this time, so the check ends where the stability test would
    // begin, and that one counts as not done.
    EXPECT_FALSE(network.isStreaming);
    ASSERT_TRUE(network.result);
    EXPECT_EQ(network.result->streamRank, CheckerUtil::RANK_NO_TEST);
    EXPECT_EQ(details(), "[STABILITY]\nNG --- (Deactive)");
    EXPECT_FALSE(network.core->isMeasuring());
}

TEST_F(CheckerCoreTest, tellsHowFarItIs)
{
    std::vector<std::pair<double, int>> told;
    network.core->addEventListener(CheckerCoreEvent::DID_CHANGE_PROGRESS, [&](const CheckerCoreEvent& event) {
        // The progress is a fraction of 189 s, that is 69 s for the first tests and the 120 s
        // chosen in start(). Multiplied, it can be read in seconds.
        told.emplace_back(event.progress() * 189, event.remainingTimeSec());
    });
    network.start();
    // Has to be ignored while a check is running. With its 30 minutes, the remaining time below
    // would be far longer.
    network.core->run(1024, 5, 5, 30);  // one at a time
    letPass(250);
    ASSERT_EQ(told.size(), 1);
    EXPECT_NEAR(told.back().first, 0.25, 0.001);
    // 188.75 s are left and told in whole seconds, rounded down.
    EXPECT_EQ(told.back().second, 188);

    network.passUntilStreaming();
    network.pass(1);
    // The progress jumps to 69 s when streaming begins, however quick the first tests were. One
    // second later it is at 70, with 119 left.
    EXPECT_NEAR(told.back().first, 70, 1) << "all that the first tests might have taken has passed";
    EXPECT_NEAR(told.back().second, 119, 1);

    const std::size_t before = told.size();
    // Unlike finishTest(), this gives no result, and no progress may be told afterwards.
    network.core->destroy();
    network.pass(5);
    EXPECT_EQ(told.size(), before);
    EXPECT_FALSE(network.result);
}

}  // namespace
}  // namespace aulivo

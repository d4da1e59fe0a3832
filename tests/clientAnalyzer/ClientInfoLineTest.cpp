/*
 * Checks the line of figures about reception that goes to the center server once a minute. Streams
 * and LoggedServers supply what is received, readings are taken once a second, and
 * ClientInfoAnalyzeManager turns them into averages, extremes and spreads. A test changes these
 * sources, lets time pass and reads the recorded calls, which lines() also clears.
 * ClientInfoAnalyzeManager must be started before time passes, and stopping it discards the
 * unfinished minute.
 */
#include <gtest/gtest.h>

#include <QDateTime>
#include <QRegularExpression>

#include "LoggedSession.h"
#include "clientAnalyzer/ClientDataCollector.h"
#include "clientAnalyzer/quality/ClientInfoAnalyzeManager.h"
#include "clientAnalyzer/quality/ReceivedStreams.h"
#include "clientAnalyzer/quality/qualitySamples.h"
#include "core/TimeAdjuster.h"
#include "runtime/rtmp/RtmpConnection.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;

// The presenter has a value of its own, while speaker, movie and sharing share one, so a test can
// fill a single source or all four.
struct Streams final : ReceivedStreams {
    [[nodiscard]] Received presenter() const override { return presented; }
    [[nodiscard]] Received speaker() const override { return others; }
    [[nodiscard]] Received movie() const override { return others; }
    [[nodiscard]] Received sharing() const override { return others; }
    Received presented;
    Received others;
};

class ClientInfoLineTest : public ::testing::Test {
protected:
    void SetUp() override
    {
        session.login({{"seminarId", "7"}, {"uuid", "device"}});
        ReceivedStreams::setCurrent(streams);
        // The source looks at the member each time it is asked, so a test can change the
        // statistics midway. An empty optional stands for a stream that is not connected.
        PlayStream::setStatisticsSource([this](const PlayStream&) { return statistics; });
    }
    // The source captures this fixture, so it must be gone before the fixture is.
    void TearDown() override { PlayStream::setStatisticsSource({}); }

    /// What the center server was told about the client since the last question.
    QStringList lines()
    {
        QStringList lines;
        for (const auto& [method, arguments] : std::exchange(session.servers->calls, {})) {
            // The method is compared first because a call to another method may have fewer than
            // four arguments. A true flag marks the minute line, a false one an error.
            if (method == u"submitErrorLog" && arguments[3].truth())
                lines += arguments[2][0]["message"].toText();
        }
        return lines;
    }

    testing::LoggedSession session;
    std::shared_ptr<Streams> streams = make<Streams>();
    std::shared_ptr<PlayStream> stream = make<PlayStream>(make<RtmpConnection>());
    // 511.9 bytes a second are 3.9992 kilobits, yet 3.99 is expected: rounding the plain average
    // would give 4.00.
    std::optional<StreamStatistics> statistics =
        StreamStatistics{.audioBytesPerSecond = 511.9, .videoBytesPerSecond = 1024};
};

TEST_F(ClientInfoLineTest, tellsOnceAMinuteHowTheSeminarArrives)
{
    TimeAdjuster::setStandardTime(Date{static_cast<double>(QDateTime({2026, 7, 3}, {9, 5, 2}).toMSecsSinceEpoch())});
    streams->presented = {stream, true, true};
    session.servers->centerBytes = 1000;
    session.servers->whiteboardBytes = 700;
    session.servers->edge = "10.0.0.1";
    session.servers->cdn = 1;
    ClientInfoAnalyzeManager::start();
    // The readings at seconds 0 to 30 see 1024 bytes, which is 8 kilobits, and those at 31 to 59
    // see 3072, which is 24. That makes (31 * 8 + 29 * 24) / 60 = 15.73 on average. The reading at
    // second 60 belongs to the next line.
    letPass(30'000);
    statistics->videoBytesPerSecond = 3072;
    session.servers->centerBytes = 5000;
    // Differences are taken from the count at the start: 5000 - 1000 gives 4000 for the center,
    // and 500 - 700 gives -200, which is told as it is.
    session.servers->whiteboardBytes = 500;  // a new stream
    for (int i = 0; i < 2; ++i)
        session.servers->center->dispatchEvent(make<ConnectionManagerEvent>(ConnectionManagerEvent::PING));
    letPass(29'999);
    EXPECT_TRUE(lines().isEmpty());
    letPass(1);
    EXPECT_EQ(lines().join(u'\n').replace(u'\t', u' '),
              u"TIME:2026-07-03 09:06:02 SPAA:3.99 SPAN:3.99 SPAX:3.99 SPAS:0.00 SPVA:15.73 SPVN:8.00 SPVX:24.00 "
              "SPVS:8.00 SPFA:0.0 SPFN:0.0 SPFX:0.0 SPFS:0.0 PING:2 PFRA:60.0 PFRN:60.0 PFRX:60.0 PFRS:0.0 SPBA:0.0 "
              "SPBN:0.0 SPBX:0.0 SPBS:0.0 SCMO:5000 SCMD:4000 SWMO:500 SWMD:-200 SEM:7 R:1 D:0 EDGE:10.0.0.1 CDN:1 "
              "SID:user-1 UID:Ann UUID:device"_s);
}

TEST_F(ClientInfoLineTest, leavesOutWhatIsNotReceived)
{
    // Without audio the A labels go, without video both V and F. The B labels stay as long as one
    // of the two is received. Sharing has no A label even when audio is on.
    const struct {
        bool audio, video, isConnected;
        const char* told;
    } cases[] = {
        {true, true, true, "SPA SPV SPF SSA SSV SSF SMA SMV SMF SDV SDF SPB SSB SMB SDB"},
        {false, true, true, "SPV SPF SSV SSF SMV SMF SDV SDF SPB SSB SMB SDB"},
        {true, false, true, "SPA SSA SMA SPB SSB SMB SDB"},
        {false, false, true, ""},
        {true, true, false, ""},
    };
    for (const auto& [audio, video, isConnected, told] : cases) {
        streams->presented = streams->others = {stream, audio, video};
        statistics = isConnected ? std::optional(StreamStatistics()) : std::nullopt;
        ClientInfoAnalyzeManager::start();
        letPass(60'000);
        // Captures the label in front of the A for average, so "SPVA:" gives "SPV" and each group
        // of four figures counts once.
        static const QRegularExpression average(u"\t(S[PSMD][AVFB])A:"_s);
        QStringList labels;
        for (const auto& match : average.globalMatch(lines().join(u'\n')))
            labels += match.captured(1);
        EXPECT_EQ(labels.join(u' '), QString::fromUtf8(told));
        ClientInfoAnalyzeManager::stop();
    }
}

TEST_F(ClientInfoLineTest, tellsWhoIsThereAndWhereStreamsComeFrom)
{
    // A cdn of 3 is told as it is, whereas 4 and 0 both become 9. The manager runs on through the
    // cases, so user and cdn have to be read anew for each line.
    const struct {
        bool isHost;
        std::uint32_t cdn;
        const char* told;
    } cases[] = {
        {false, 3, "R:1 D:0 CDN:3"}, {false, 4, "R:1 D:0 CDN:9"}, {true, 0, "R:0 D:0 CDN:9"},  // hosts need no relay
    };
    ClientInfoAnalyzeManager::start();
    for (const auto& [isHost, cdn, told] : cases) {
        session.user->isHost = isHost;
        session.servers->cdn = cdn;
        letPass(60'000);
        EXPECT_TRUE(lines().join(u'\n').replace(u'\t', u' ').contains(QString::fromUtf8(told))) << told;
    }
}

TEST_F(ClientInfoLineTest, reportsBuffersThatAreTooLong)
{
    // Makes poolData callable from the test, which feeds in the buffer lengths by hand.
    struct Buffers final : ClientDataCollector {
        using ClientDataCollector::poolData;
    };
    const auto buffers = make<Buffers>();
    // A collector that is not active refuses samples.
    buffers->activate();
    ClientInfoAnalyzeManager::start();
    const auto errors = [this] {
        // A minute for the analysis and five seconds more for the pass that sends the error it
        // submitted.
        letPass(65'000);
        QStringList errors;
        for (const auto& [method, arguments] : std::exchange(session.servers->calls, {})) {
            if (!arguments[3].truth())
                errors += arguments[2][0]["message"].toText();
        }
        return errors;
    };
    buffers->poolData(make<PresenterBufferCollectedData>(30));
    EXPECT_TRUE(errors().isEmpty());
    // The limit is 30, which itself was still accepted above. The later 2 does not hide the 30.25,
    // and the presenter is told first although the movie was pooled first.
    buffers->poolData(make<MovieBufferCollectedData>(31));
    buffers->poolData(make<PresenterBufferCollectedData>(30.25));
    buffers->poolData(make<PresenterBufferCollectedData>(2));
    EXPECT_EQ(errors(), QStringList{"STREAM_BUFFER_OVER_THRESHOLD\t presenter:30.25 movie:31"});
}

TEST_F(ClientInfoLineTest, carriesNothingOverIntoTheNextSeminarOrMinute)
{
    streams->presented = {stream, true, true};
    ClientInfoAnalyzeManager::start();
    letPass(59'000);
    // Stopping one second before the line is due loses the 59 seconds of readings, and the
    // following start counts a full minute again.
    ClientInfoAnalyzeManager::stop();
    letPass(60'000);
    EXPECT_TRUE(lines().isEmpty());

    streams->presented = {};
    ClientInfoAnalyzeManager::start();
    letPass(59'999);
    EXPECT_TRUE(lines().isEmpty());
    letPass(1);
    EXPECT_FALSE(lines().join(u'\n').contains("SPV"));

    streams->presented = {stream, true, true};
    // The line that falls due while disconnected is lost and not sent later, so one line is
    // expected after two minutes. The reading at the very end of the lost minute is taken after
    // its line, while the stream is still there, and so counts for the next: its 1024 bytes give
    // the 8.00.
    session.servers->isConnected = false;
    letPass(60'000);
    session.servers->isConnected = true;
    streams->presented = {};
    letPass(60'000);
    const QStringList afterTheLoss = lines();
    ASSERT_EQ(afterTheLoss.size(), 1);
    EXPECT_TRUE(afterTheLoss.front().contains("SPVA:8.00")) << "the one reading between the lines";
}

}  // namespace
}  // namespace aulivo

/*
 * Checks the played RTMP server against a real ffmpeg, as publisher and as player. Each test runs
 * once for each of three protocols, which the parameter puts into the address. What arrived is
 * judged by ffmpeg's own report: codecs, picture size and the number of decoded frames.
 */
#include <gtest/gtest.h>

#include <QRegularExpression>
#include <QTemporaryDir>

#include "service/media/TestMovie.h"
#include "service/rtmp/RtmpServer.h"
#include "support/MachineTime.h"
#include "support/Program.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using service::RtmpServer;
using service::TestMovie;
using testing::Program;
using testing::waitFor;

/// ffmpeg publishes to the stand-in and plays from it.
class Ffmpeg : public ::testing::TestWithParam<const char*> {
protected:
    /// Plays a stream to its end and tells what ffmpeg decoded of it.
    static QString play(const QString& uri, const QStringList& options = {})
    {
        // The report is searched as text, so the banner and the running statistics are kept out of
        // it. "-nostdin" keeps ffmpeg from reading the console.
        const QStringList quiet = {"-hide_banner", "-nostdin", "-nostats"};
        Program player("ffmpeg", quiet + options + QStringList{"-i", uri, "-f", "null", "-"});
        EXPECT_TRUE(player.succeeds()) << player.output().toStdString();
        return QString::fromUtf8(player.output());
    }

    testing::MachineTime time;
};

TEST_P(Ffmpeg, publishesToAndPlaysFromTheServer)
{
    RtmpServer server;
    auto& stream = server.application("live").stream("room");
    const auto uri = server.uri("live/room", GetParam());

    Program publisher("ffmpeg", TestMovie{.width = 160, .height = 120}.publishTo(uri));
    // Playing starts only when the stream has a publisher and more than 20 pieces of media, so
    // that the player finds something to decode.
    ASSERT_TRUE(waitFor([&] { return stream.publisher() && stream.publisher()->media().size() > 20; }))
        << publisher.output().toStdString();
    // A live stream has no end of its own; "-t 1" makes the player stop after a second.
    const auto report = play(uri, {"-t", "1"});
    EXPECT_TRUE(report.contains(u"Video: h264"_s) && report.contains(u"160x120"_s)) << report.toStdString();
    EXPECT_TRUE(report.contains(u"Audio: aac"_s)) << report.toStdString();

    // The server must notice that the publisher has gone and free the stream.
    publisher.interrupt();
    EXPECT_TRUE(waitFor([&] { return !stream.publisher(); }));
}

TEST_P(Ffmpeg, playsARecordingFromAnyPlaceToItsEnd)
{
    QTemporaryDir folder;
    const auto movie = folder.filePath("movie.flv");
    RtmpServer server;
    const auto uri = server.uri("vod/movie", GetParam());
    // Saves a film of the wanted length over the former one and registers it again before it is
    // played.
    const auto playMovieOf = [&](double seconds, const QStringList& options) {
        TestMovie{.width = 160, .height = 120, .seconds = seconds}.save(movie);
        server.application("vod").setRecording("movie", movie);
        return play(uri, options);
    };
    const auto expectFrames = [](const QString& report, int frames) {
        // The blank behind the number keeps "frame= 120 " from matching 1200.
        EXPECT_TRUE(report.contains(QRegularExpression(u"frame= *%1 "_s.arg(frames)))) << report.toStdString();
    };
    // The film has 30 pictures a second: 4 s make 120, and the last second of 60 makes 30.
    expectFrames(playMovieOf(4, {}), 120);
    // ffmpeg looks at the beginning before it goes elsewhere, and finds nothing if the end is sent to it meanwhile.
    expectFrames(playMovieOf(60, {"-ss", "59"}), 30);
}

// The protocol also becomes the test's name, as in
// "Over/Ffmpeg.playsARecordingFromAnyPlaceToItsEnd/rtmps".
INSTANTIATE_TEST_SUITE_P(Over, Ffmpeg, ::testing::Values("rtmp", "rtmps", "rtmpt"),
                         [](const auto& info) { return info.param; });

}  // namespace
}  // namespace aulivo

/*
 * Tests the client against a real nginx, with ffmpeg or a hand-made publisher at the other end.
 * One group sends tunnelled calls through nginx as a web proxy, one plays and publishes live
 * streams, and one lets a seminar's member hear a presenter through it. They run on the machine's
 * time, because nginx and ffmpeg are processes of their own. The fixtures connect before a test's
 * body begins, so the bodies can open streams at once.
 */
#include <gtest/gtest.h>

#include "business/video/LivePresenterVideoComponentModel.h"
#include "foundation/video/SilenceInquiry.h"
#include "interop/NginxServer.h"
#include "member/Member.h"
#include "net/LiveServerConnectionManager.h"
#include "runtime/media/cameras/CameraDevice.h"
#include "runtime/media/capture/MicrophoneDevice.h"
#include "runtime/media/codecs/MediaTag.h"
#include "runtime/media/pictures/PictureFeed.h"
#include "runtime/media/streams/PlayStream.h"
#include "runtime/media/streams/PublishStream.h"
#include "runtime/rtmp/MessageChannel.h"
#include "runtime/rtmp/RtmpConnection.h"
#include "service/media/TestMovie.h"
#include "service/rtmp/RtmpServer.h"
#include "support/MachineTime.h"
#include "support/PlayedPhone.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::Program;
using testing::waitFor;

/// The client at one end of nginx, ffmpeg at the other.
class Nginx : public ::testing::Test {
protected:
    void SetUp() override
    {
        ASSERT_TRUE(nginx.begins()) << nginx.output().toStdString();
        // Set before connecting, so that the connection is AMF0 from its first command on.
        connection->setObjectEncoding(AmfVersion::Amf0);
        connection->connect(nginx.uri("live"));
        ASSERT_TRUE(waitFor([this] { return connection->isConnected(); }));
    }

    // Declared first, so it is there before the server and the connection are made, and goes after
    // them.
    testing::MachineTime time;
    testing::NginxServer nginx;
    std::shared_ptr<RtmpConnection> connection = make<RtmpConnection>();
};

/// Also on a line on which answers take their time, and however it treats connections.
TEST(NginxProxy, letsTunnelsThrough)
{
    const testing::MachineTime time;
    service::RtmpServer server;
    // Hands the first argument back, so that a call can compare its answer with what it sent.
    server.application("room").setMethod("echo", [](service::RtmpPeer&, const auto& values) { return values[0]; });
    for (const char* customs : {"keepalive_timeout 0;", "keepalive_requests 3;", "proxy_buffering off;",
                                "proxy_buffering off; proxy_request_buffering off; keepalive_timeout 1;"}) {
        SCOPED_TRACE(customs);
        // The server serves all rounds, and the round before has left its line slowed down.
        server.line().recover();
        testing::NginxServer proxy(testing::NginxServer::proxyFor(server.port(), customs));
        ASSERT_TRUE(proxy.begins()) << proxy.output().toStdString();

        const auto connection = make<RtmpConnection>();
        // uri() names plain RTMP. With "rtmpt:" the client wraps it into HTTP, which is what a web
        // proxy can pass on.
        connection->connect(proxy.uri("room").replace("rtmp:", "rtmpt:"));
        ASSERT_TRUE(waitFor([&] { return connection->isConnected(); }));
        // Slowed down only now, so that the calls and not the connecting have to bear it.
        server.line().slowDown(500'000);
        constexpr int calls = 10;
        int answers = 0;
        for (int i = 0; i < calls; ++i) {
            // Ten calls carry 100,000 characters each, from all "a" to all "j". An answer that
            // reaches the wrong call differs from its text and isn't counted.
            const QString longText(100'000, QChar(u'a' + i));
            connection->call("echo",
                             RtmpConnection::Responder{
                                 [&, longText](const Value& value) { answers += value == Value(longText); }, {}},
                             {longText});
        }
        // Stops waiting once the connection is lost; the count below then tells how many answers
        // came before.
        EXPECT_TRUE(waitFor([&] { return answers == calls || !connection->isConnected(); }));
        EXPECT_EQ(answers, calls);
    }
}

TEST_F(Nginx, handsTheClientWhatFfmpegPublishes)
{
    const service::TestMovie movie{.width = 320, .height = 240};
    Program publisher("ffmpeg", movie.publishTo(nginx.uri("live/room")));
    const auto stream = make<PlayStream>(connection);
    stream->play("room", PlayRange::live());
    // Time alone could move on with sound; the frame rate shows that pictures come as well.
    EXPECT_TRUE(waitFor([&] { return stream->time() > 1 && stream->framesPerSecond() > 20; }))
        << publisher.output().toStdString();
    ASSERT_TRUE(stream->pictures()->picture());
    EXPECT_EQ(stream->pictures()->picture()->size(), QSize(320, 240));
    EXPECT_GT(stream->statistics()->audioBytesPerSecond, 0);
}

/// It knows a single stream for each client, and would end that with one that is given back.
TEST_F(Nginx, answersWhetherItIsThereAndPlaysOn)
{
    // Held to the end of the test, though never used again: the stream needs its publisher.
    const Program publisher("ffmpeg", service::TestMovie{}.publishTo(nginx.uri("live/room")));
    const auto stream = make<PlayStream>(connection);
    stream->play("room", PlayRange::live());
    ASSERT_TRUE(waitFor([&] { return stream->time() > 1; }));
    bool hasAnswered = false;
    connection->ask([&] { hasAnswered = true; });
    ASSERT_TRUE(waitFor([&] { return hasAnswered; }));
    // Measured after the answer. If it is 1.5 then, the stream has to get beyond 3.5, which one
    // that ended with the question would not.
    const double then = stream->time();
    EXPECT_TRUE(waitFor([&] { return stream->time() > then + 2; }));
}

/// It relays what a presenter without a camera says.
class NginxRelay : public ::testing::Test {
protected:
    // The member joins the seminar first, and only then do the machine's time and nginx begin;
    // that is why both are optional. Afterwards the client's relay connection and the test's
    // publisher go to the same nginx, and the publisher starts a stream under Anna's id. The test
    // thereby speaks in her place, with sound that it can stop at will.
    void SetUp() override
    {
        member.login();
        member.join();
        ASSERT_TRUE(waitFor([&] { return member.isInRoom(); }));
        seminar.play("Anna has no camera\nAnna has no microphone\nAnna presents");
        letPass(0);

        time.emplace();
        nginx.emplace();
        ASSERT_TRUE(nginx->begins()) << nginx->output().toStdString();
        for (const auto& connection : {relay(), publisher}) {
            connection->setObjectEncoding(AmfVersion::Amf0);
            connection->connect(nginx->uri("live"));
            ASSERT_TRUE(waitFor([&] { return connection->isConnected(); }));
        }
        microphone = publisher->openChannel();
        // Published by bare commands instead of a PublishStream, so that the test itself decides
        // when a sound message goes out and with what timestamp.
        microphone->sendCommand("publish", {name(), u"live"_s});
        microphone->sendData({u"@setDataFrame"_s, u"onMetaData"_s, Value::record({{u"stereo"_s, false}})});
    }

    static std::shared_ptr<RtmpConnection> relay()
    {
        return LiveServerConnectionManager::relay()->connectionProxy()->netConnection();
    }
    [[nodiscard]] QString name() { return seminar.center().person("Anna").publishId; }

    // Speaks for that many tenths of a second, in real pace: speak(20) takes 2 s and sends 20
    // messages.
    void speak(int tenths)
    {
        // A-law has one byte for a sample, so 800 bytes at 8000 Hz last 100 ms, as long as the
        // step of the timestamp.
        const QByteArray silence(800, '\xD5');
        const AudioTag sound{.codec = AudioTag::Codec::ALaw, .sampleRate = 8000, .data = silence};
        for (; tenths > 0; --tenths) {
            // The timestamp goes on from the last message, whatever pause lay between: after
            // speak(20) the next one is 2100, even if seconds have passed in silence.
            microphone->sendMedia(RtmpMessage::Type::Audio, _spokenMs += 100, sound.toBody());
            letPass(100);
        }
    }

    service::Seminar seminar;
    // Made from the seminar, which therefore has to be declared before it.
    testing::Member member{seminar};
    std::optional<testing::MachineTime> time;
    std::optional<testing::NginxServer> nginx;
    std::shared_ptr<RtmpConnection> publisher = make<RtmpConnection>();
    std::shared_ptr<MessageChannel> microphone;

private:
    std::uint32_t _spokenMs = 0;
};

/// Likewise with one that asks whether a silent sender is still carried.
TEST_F(NginxRelay, playsOnAfterASilence)
{
    const auto stream = make<PlayStream>(relay());
    stream->play(name());
    SilenceInquiry inquiry(name());
    speak(20);
    // Makes sure that sound had arrived at all; otherwise the silence below would prove nothing.
    ASSERT_GT(stream->arrivesSinceMs(), 0);

    // Nobody speaks here. The inquiry is asked again and again until it reports a loss or more
    // than 8 s have gone unheard.
    EXPECT_TRUE(waitFor([&] { return inquiry.findsLoss(*stream, false) || stream->secondsUnheard() > 8; }));
    speak(20);
    // Two seconds of new speech must be heard on the same stream, which was not made anew in
    // between.
    EXPECT_LT(stream->secondsUnheard(), 1);
}

/// Likewise with one that is to take over.
TEST_F(NginxRelay, isHeardWheneverTheUserReloads)
{
    const auto seat = make<LivePresenterVideoComponentModel>();
    speak(20);
    // Reloads once right after speech and once after 4 s of silence, when nothing has come for a
    // while.
    for (const double pauseMs : {0, 4000}) {
        letPass(pauseMs);
        // Held weakly, so that the test doesn't keep the old stream alive itself; only then can
        // expired() show that the seat let go of it.
        const std::weak_ptr<PlayStream> before = seat->ns();
        LiveCore::getInstance()->startRefreshStreams();
        // The new stream gets 2 s of sound to start with before its state is checked.
        speak(20);
        EXPECT_TRUE(before.expired()) << "it is made anew";
        EXPECT_EQ(seat->ns()->state(), PlayStream::State::There);
    }
}

TEST_F(Nginx, handsFfmpegWhatTheClientPublishes)
{
    const testing::PlayedPhone phone;
    const auto camera = CameraDevice::get();
    camera->setMode(320, 240, 15);
    // Without H.264 settings the stream is expected as Sorenson video, which ffmpeg calls "flv1";
    // with them as H.264 of the baseline profile.
    const std::pair<std::optional<H264Settings>, QString> encodings[] = {
        {std::nullopt, "Video: flv1"},
        {H264Settings{"baseline", "5"}, "Video: h264 (Constrained Baseline)"},
    };
    for (const auto& [h264, codec] : encodings) {
        const auto stream = make<PublishStream>(connection);
        // The encoding is chosen before the camera is attached and publishing begins, so that the
        // stream doesn't start with another one.
        stream->setVideoEncoding(h264);
        stream->attachCamera(camera);
        stream->attachMicrophone(MicrophoneDevice::get());
        stream->publish("mine");
        // Plays while the client publishes, and ends by itself after one second of output.
        Program player("ffmpeg", {"-hide_banner", "-nostdin", "-nostats", "-i", nginx.uri("live/mine"),  //
                                  "-t", "1", "-f", "null", "-"});
        EXPECT_TRUE(player.succeeds());
        const auto report = QString::fromUtf8(player.output());
        EXPECT_TRUE(report.contains(codec) && report.contains("320x240")) << report.toStdString();
        EXPECT_TRUE(report.contains("Audio: nellymoser, 8000 Hz")) << report.toStdString();
    }
}

}  // namespace
}  // namespace aulivo

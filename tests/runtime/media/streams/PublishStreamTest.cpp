/*
 * Publishes camera and microphone through a PublishStream and checks what goes out, by count, by
 * timestamp or by what ffprobe decodes. Mostly the far end is a ScriptedChannel: the test attaches
 * devices, publishes, and then has to report NetStream.Publish.Start itself, as no media flows
 * before that. The channel gathers media until a test clears it, so a check covers whatever was
 * sent since the last clear. The test of recovery uses a real server and connection instead,
 * because it needs a line that can be slowed down.
 */
#include "runtime/media/streams/PublishStream.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "ScriptedChannel.h"
#include "runtime/media/cameras/CameraDevice.h"
#include "runtime/media/capture/MicrophoneDevice.h"
#include "runtime/media/testMedia.h"
#include "runtime/rtmp/RtmpConnection.h"
#include "service/rtmp/PeerStream.h"
#include "service/rtmp/RtmpServer.h"
#include "support/PlayedPhone.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using ::testing::HasSubstr;
using testing::letPass;
using testing::ScriptedChannel;
using testing::waitFor;

class PublishStreamTest : public ::testing::Test {
protected:
    // Covers all messages in the channel at that moment. Entries are named as ffprobe's
    // -show_entries takes them.
    [[nodiscard]] std::string found(const char* entries) const { return testing::probe(channel->media, entries); }

    // Comes before the devices, so that it is there when they are fetched and is destroyed after
    // them.
    testing::PlayedPhone phone;
    std::shared_ptr<ScriptedChannel> channel = make<ScriptedChannel>();
    std::shared_ptr<PublishStream> stream = make<PublishStream>(channel);
    std::shared_ptr<CameraDevice> camera = CameraDevice::get();
    std::shared_ptr<MicrophoneDevice> microphone = MicrophoneDevice::get();
};

TEST_F(PublishStreamTest, sendsPictureAndSoundThatOthersDecode)
{
    // The last two fields are beginnings of ffprobe's CSV rows. A sound row has no width or
    // height, hence "nellymoser,8000,"; the comma at the end stands before the frame count. Rate
    // 44 means 44100 Hz, not 44000.
    struct Case {
        std::optional<H264Settings> h264;
        const char* audioCodec;
        int rate;
        const char* picture;
        const char* sound;
    };
    const Case cases[] = {
        {std::nullopt, "NellyMoser", 8, "flv1,320,240,", "nellymoser,8000,"},
        {std::nullopt, "NellyMoser", 44, "flv1,320,240,", "nellymoser,44100,"},
        {H264Settings{u"baseline"_s, u"5"_s}, "Speex", 16, "h264,320,240,", "speex,16000,"},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.picture);
        // The cases share one channel and one stream, so what the case before sent must not reach
        // ffprobe again.
        channel->media.clear();
        camera->setMode(320, 240, 15);
        camera->setQuality(32'000, 0);
        microphone->settings.codec = QString::fromUtf8(c.audioCodec);
        microphone->settings.rate = c.rate;
        stream->attachCamera(camera);
        stream->attachMicrophone(microphone);
        stream->setVideoEncoding(c.h264);
        // The name asks for h263 in the third case too, where h264 is expected: the encoding that
        // was set decides, not the query.
        stream->publish(u"me?videoCodec=h263"_s);
        letPass(200);
        EXPECT_TRUE(channel->media.empty()) << "the server has not agreed yet";
        channel->status("NetStream.Publish.Start");
        letPass(2000);
        const std::string streams = found("stream=codec_name,width,height,sample_rate,nb_read_frames");
        EXPECT_THAT(streams, HasSubstr(c.picture));
        EXPECT_THAT(streams, HasSubstr(c.sound));
        // 15 pictures a second for 2 seconds make 30.
        const auto pictures = std::ranges::count(channel->media, RtmpMessage::Type::Video, &RtmpMessage::type);
        EXPECT_NEAR(static_cast<double>(pictures), 30, 2);
        // Timestamps count from the server's consent. Counted from publish, the last would be near
        // 2200 and miss the tolerance.
        EXPECT_NEAR(channel->media.back().timestamp, 2000, 150);
        stream->close();
    }
}

TEST_F(PublishStreamTest, exchangesDevicesAndSizesInMidStream)
{
    stream->attachCamera(camera);
    stream->publish(u"me"_s);
    channel->status("NetStream.Publish.Start");
    letPass(500);
    // No mode was set before, so the frames sent so far have the camera's own 160x120. Both sizes
    // must be found in one and the same stream.
    camera->setMode(240, 180, 10);
    letPass(500);
    EXPECT_THAT(found("frame=width,height"), HasSubstr("160,120"));
    EXPECT_THAT(found("frame=width,height"), HasSubstr("240,180"));
    stream->attachCamera(nullptr);
    stream->attachMicrophone(microphone);
    // Cleared after the exchange, so that what follows holds nothing of the camera.
    channel->media.clear();
    letPass(500);
    EXPECT_THAT(found("stream=codec_name"), ::testing::StartsWith("nellymoser"));
}

TEST_F(PublishStreamTest, sendsWhateverSizeTheServiceAsksFor)
{
    // Both sides are odd and come out one smaller, 212x120. The zeros of the second call leave the
    // size as it was.
    camera->setMode(213, 121, 10);
    camera->setMode(0, 0, 0);  // what a service leaves out reads as 0
    stream->attachCamera(camera);
    stream->setVideoEncoding(H264Settings{u"baseline"_s, u"5"_s});
    stream->publish(u"me"_s);
    channel->status("NetStream.Publish.Start");
    letPass(500);
    EXPECT_THAT(found("stream=codec_name,width,height"), HasSubstr("h264,212,120"));
}

TEST_F(PublishStreamTest, sendsHoweverFewPicturesTheServiceAsksFor)
{
    stream->attachCamera(camera);
    stream->publish(u"me"_s);
    channel->status("NetStream.Publish.Start");
    for (const int perSecond : {1, 2, 3}) {
        camera->setMode(320, 240, perSecond);
        // With no microphone attached, the size of the list is the number of pictures. At 2 a
        // second, 10 seconds must give 19 to 21.
        channel->media.clear();
        letPass(10'000);
        EXPECT_NEAR(static_cast<double>(channel->media.size()), 10 * perSecond, 1);
    }
}

TEST_F(PublishStreamTest, runsTheCameraOnlyWhileItIsUsed)
{
    QString activity;
    camera->addEventListener(CameraDevice::activity,
                             [&](const Event& event) { activity += event.value().truth() ? u'+' : u'-'; });
    stream->attachCamera(camera);
    stream->publish(u"me"_s);
    // Publishing alone does not start the camera; it waits until the server has agreed.
    EXPECT_EQ(activity, u""_s);
    channel->status("NetStream.Publish.Start");
    // Holding the film counts as a use of its own, which is why closing the stream below brings no
    // minus.
    const auto shown = camera->film();
    EXPECT_EQ(activity, u"+"_s);
    stream->close();
    EXPECT_EQ(activity, u"+"_s) << "still shown";
    stream->attachCamera(nullptr);
    // With the stream's and the fixture's references gone, asking anew must still lead to the film
    // held here.
    camera.reset();
    EXPECT_EQ(CameraDevice::get()->film(), shown) << "one camera, whoever asks";
}

TEST_F(PublishStreamTest, leavesOutWhatASlowNetworkWouldBringLate)
{
    stream->attachCamera(camera);
    stream->attachMicrophone(microphone);
    stream->publish(u"me"_s);
    channel->status("NetStream.Publish.Start");
    // Run in this order on one stream. Pictures stop somewhere between 150 and 500 ms of waiting,
    // while sound goes on at a delay of 1500 ms and stops by 3000 ms. The last case shows that
    // both return once the delay is gone.
    const struct {
        double delayMs;
        double waitedMs;
        bool sendsPictures;
        bool sendsSound;
    } cases[] = {{150, 150, true, true},    {150, 500, false, true},    {700, 700, false, true},
                 {1500, 1500, false, true}, {3000, 3000, false, false}, {0, 0, true, true}};
    for (const auto& [delayMs, waitedMs, sendsPictures, sendsSound] : cases) {
        SCOPED_TRACE(::testing::Message() << delayMs << ", pictures " << waitedMs);
        channel->delayMs = delayMs;
        channel->waitedMs = waitedMs;
        channel->media.clear();
        letPass(500);
        const auto sends = [&](auto type) { return std::ranges::count(channel->media, type, &RtmpMessage::type) > 0; };
        EXPECT_EQ(sends(RtmpMessage::Type::Video), sendsPictures);
        EXPECT_EQ(sends(RtmpMessage::Type::Audio), sendsSound);
    }
}

/// However long it was too slow, or brought nothing at all.
TEST_F(PublishStreamTest, sendsPicturesAsFineAsBeforeSoonAfterTheLineIsGoodAgain)
{
    // The line has lineBytesPerSecond for the given seconds, 0 meaning that nothing gets through,
    // and then soonSeconds to recover before the pictures are measured again.
    const struct {
        const char* name;
        QSize size;
        int bytesPerSecond;
        double lineBytesPerSecond;
        double seconds;
        double soonSeconds;
    } cases[] = {{"slow for pictures that no encoder makes small enough", {640, 480}, 0, 12'000, 30, 30},
                 {"dead", {320, 240}, 38'400, 0, 8, 10}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        service::RtmpServer server;
        auto& room = server.application("room");
        const auto connection = make<RtmpConnection>();
        connection->connect(server.uri("room"));
        ASSERT_TRUE(waitFor([&] { return connection->isConnected(); }));
        camera->setMode(c.size.width(), c.size.height(), 15);
        camera->setQuality(c.bytesPerSecond, 0);
        const auto speaker = make<PublishStream>(connection);
        speaker->attachCamera(camera);
        speaker->attachMicrophone(microphone);
        speaker->publish(u"speaker"_s);
        // The publisher is dereferenced next, so the server must know it by then.
        ASSERT_TRUE(waitFor([&] { return room.stream("speaker").publisher() != nullptr; }));

        const auto& media = room.stream("speaker").publisher()->media();
        const auto bytesOfPictures = [&] {
            // A position rather than an iterator, since the list grows while time passes. Just the
            // pictures of these 5 seconds are added up.
            const auto seen = media.size();
            letPass(5000);
            double bytes = 0;
            for (const RtmpMessage& message : std::span(media).subspan(seen))
                bytes += message.type == RtmpMessage::Type::Video ? static_cast<double>(message.body.size()) : 0;
            return bytes;
        };
        letPass(1000);
        const double before = bytesOfPictures();
        server.line().slowDown(c.lineBytesPerSecond);
        letPass(1000 * c.seconds);
        server.line().recover();
        letPass(1000 * c.soonSeconds);
        // If 100 000 bytes of pictures came in 5 seconds before the trouble, more than 90 000 must
        // come now.
        EXPECT_GT(bytesOfPictures(), 0.9 * before);
    }
}

TEST_F(PublishStreamTest, sendsSilenceToo)
{
    microphone->settings.gain = 0;
    stream->attachMicrophone(microphone);
    stream->publish(u"me"_s);
    channel->status("NetStream.Publish.Start");
    letPass(1000);
    // There is no camera here, so these are all sound messages: a gain of 0 must not stop them.
    EXPECT_GT(channel->media.size(), 20U);
}

}  // namespace
}  // namespace aulivo

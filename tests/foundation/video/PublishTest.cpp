/*
 * Plays a client that publishes its camera and microphone, and judges it by what arrives at the
 * played center server. A test joins with devices, starts a turn through the script or the user
 * data, and then reads the publisher's query, its media or the number of streaming connections.
 * The streaming connection is separate from the one that holds the seminar, though both end at the
 * same server. Audience members publish for a turn, while the tests of the host work on the
 * HostPublishStream singleton and its events.
 */
#include "data/ConnectLiveErrorEvent.h"
#include "data/ConnectLiveEvent.h"
#include "data/settings/LiveDefine.h"
#include "foundation/PlayedSeminarTest.h"
#include "foundation/join/DisconnectLiveStreamingServerAction.h"
#include "foundation/users/MyUserData.h"
#include "foundation/video/HostPublishStream.h"
#include "foundation/video/LiveAudiencePublishStream.h"
#include "foundation/video/PublishStreamEvent.h"
#include "media/LocalCamera.h"
#include "media/LocalMicrophone.h"
#include "media/LocalMobileCameraManager.h"
#include "media/LocalMobileMicrophoneManager.h"
#include "net/LiveServerConnectionManager.h"
#include "runtime/media/streams/PublishStream.h"
#include "runtime/rtmp/RtmpConnection.h"
#include "runtime/time/Schedule.h"
#include "support/PlayedPhone.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::Member;
using testing::waitFor;
using Camera = LocalMobileCameraManager;

/// What the streaming server gets from a client on a phone with two cameras.
class PublishTest : public testing::PlayedSeminarTest {
protected:
    // The devices are prepared after the login and before the join, so they are there when a turn
    // begins. Tests that need a client without devices call joins() instead.
    [[nodiscard]] bool joinsWithDevices(const QString& mode = ConnectionType::MODE_MOBILE_AUDIENCE_ON_CENTER)
    {
        member.login();
        LocalMobileMicrophoneManager::prepareEnterToLive();
        Camera::prepareEnterToLive();
        member.join("Me", mode);
        return waitFor([this] { return member.isInRoom(); });
    }

    // Looks the publisher up anew on each call, by the user's pid, and gives null while nobody
    // publishes. Whoever publishes under that pid is found, even over another connection, so tests
    // tell publishers apart by query or by pointer.
    [[nodiscard]] std::shared_ptr<service::PeerStream> published()
    {
        return server("center").stream(MyUserData::getInstance()->pid).publisher();
    }

    /// Whether, at this very moment, these words stand in the query behind the stream's name.
    [[nodiscard]] bool publishes(const QString& words)
    {
        // No played time goes by, so a publication that needs a delay or a retry does not pass
        // here. Tests that expect one let the time pass beforehand.
        letPass(0);
        return published() && published()->query().contains(words);
    }

    // The seminar's own connection reaches the same server, so clients are told apart by their
    // first connect argument. Those that have already disconnected are left out of the count.
    [[nodiscard]] int streamingConnections()
    {
        return static_cast<int>(std::ranges::count_if(server("center").clients(), [](const auto& client) {
            return client->isConnected() && client->connectArguments().front().looselyEquals("VIDEO");
        }));
    }

    [[nodiscard]] static bool isStreaming() { return LiveServerConnectionManager::streaming()->isConnected(); }

    testing::PlayedPhone phone;
};

TEST_F(PublishTest, aSpeakerIsSeenAndHeardForTheTurn)
{
    ASSERT_TRUE(joinsWithDevices());
    EXPECT_FALSE(isStreaming());
    seminar.play("Me speaks");
    ASSERT_TRUE(publishes("Synthetic%20front%20camera"));
    // The query is compared as a whole, so a parameter that is added, dropped or moved fails here
    // as well.
    EXPECT_EQ(published()->query(),
              u"videoCodec=h263&publishId=%1&bitrate=300&quality=0&fps=15&captureSize=320x240"
              "&cameraName=Synthetic%20front%20camera&aspectRatio=4_3"
              "&samplingrate=22&micName=Synthetic%20microphone"_s.replace(u"%1"_s, MyUserData::getInstance()->pid));
    const auto receives = [this](RtmpMessage::Type type) {
        return waitFor([&] { return std::ranges::count(published()->media(), type, &RtmpMessage::type) > 0; });
    };
    EXPECT_TRUE(receives(RtmpMessage::Type::Video));
    EXPECT_TRUE(receives(RtmpMessage::Type::Audio));

    Camera::backCamera();
    EXPECT_TRUE(publishes("Synthetic%20back%20camera"));
    EXPECT_TRUE(waitFor([this] {
        const auto notices = server("center").calls("noticeChangeCamera");
        // The notice may not have arrived when this is first polled, hence the check for an empty
        // list before back().
        return !notices.empty() && notices.back()[0]["cameraName"].looselyEquals("Synthetic back camera");
    }));

    seminar.play("the speaker stops");
    letPass(0);
    EXPECT_EQ(streamingConnections(), 0) << "seen no longer than the turn";
    EXPECT_EQ(connected(), one) << "the seminar goes on";
    EXPECT_TRUE(Member::leave());
}

/// Coarser pictures see to that, which are as fine as before once the line is better.
TEST_F(PublishTest, aSpeakerIsHeardInTimeWhereTheCameraMaySendMoreThanTheLineTakes)
{
    struct Arrived {
        double longestPauseMs = 0;  // between sounds, as they were spoken
        int pictures = 0;
        double kbitOfPictures = 0;
        double mostLateMs = 0;  // a sound
    };
    // The captured values outlive a call: each call returns figures for its own seconds only, but
    // goes on at the first message not yet heard. There must be a publisher, as published() is
    // dereferenced unchecked.
    auto listen = [this, beganMs = 0.0, spokenMs = 0.0, heard = std::size_t{0}](int seconds) mutable {
        constexpr int stepMs = 50;
        Arrived arrived;
        for (int ms = 0; ms < 1000 * seconds; ms += stepMs) {
            letPass(stepMs);
            const double now = Schedule::instance().now();
            const auto& media = published()->media();
            // Sets the zero point until the first message has been counted, so that arrival times
            // and message timestamps run from about the same moment.
            if (heard == 0)
                beganMs = now;
            for (; heard < media.size(); ++heard) {
                const RtmpMessage& message = media[heard];
                if (message.type == RtmpMessage::Type::Audio) {
                    arrived.longestPauseMs = std::max(arrived.longestPauseMs, message.timestamp - spokenMs);
                    spokenMs = message.timestamp;
                    // Lateness is the time since the zero point less the timestamp. With the zero
                    // point at 1000, a sound stamped 2000 that is seen at 3400 is 400 ms late.
                    // Messages are looked at every 50 ms, so the figure can be that much too high.
                    arrived.mostLateMs = std::max(arrived.mostLateMs, now - beganMs - message.timestamp);
                } else {
                    ++arrived.pictures;
                    arrived.kbitOfPictures += static_cast<double>(message.body.size()) * 8 / 1000;
                }
            }
        }
        return arrived;
    };
    seminar.play("the setting speakerStaticBandwidth is 0");
    ASSERT_TRUE(joinsWithDevices());
    seminar.play("Me speaks");
    ASSERT_TRUE(waitFor([this] { return published() != nullptr; }));
    // The amount sent in 10 s on a free line is the measure for both recoveries below.
    const double finest = listen(10).kbitOfPictures;

    seminar.play("the network slows down to 270 kbit/s");
    // The result is dropped on purpose: these 15 s are for adapting to the slow line. The call
    // still moves the position forward, so sounds that were late in that time do not spoil the
    // next figures.
    listen(15);
    const Arrived arrived = listen(10);
    // Pauses are taken from timestamps and not from arrival, so this shows that no sound was left
    // out, while the next line limits the delay.
    EXPECT_LT(arrived.longestPauseMs, 50);
    EXPECT_LT(arrived.mostLateMs, 2000);
    // More than 100 pictures in 10 s means more than 10 a second, so the line may not be relieved
    // by dropping most of them.
    EXPECT_GT(arrived.pictures, 100);

    seminar.play("the network recovers");
    listen(60);
    EXPECT_GT(listen(10).kbitOfPictures, 0.9 * finest);
    seminar.play("the network slows down to 0 kbit/s");
    // A standstill of 3 s must not be taken for a slow line: only 5 s are allowed here to get back
    // to 90 % of the finest, against 60 s after the real slowdown.
    listen(3);
    seminar.play("the network recovers");
    listen(5);
    EXPECT_GT(listen(10).kbitOfPictures, 0.9 * finest) << "the line carries them all the same";
}

TEST_F(PublishTest, aCameraThatIsGoneInterruptsNobody)
{
    ASSERT_TRUE(joinsWithDevices());
    seminar.play("Me speaks");
    ASSERT_TRUE(publishes("front"));
    const auto before = published();
    // Number 7 is beyond the two cameras of this phone. The same publisher object must remain,
    // since a stream published anew could carry an equal query.
    LocalCamera::getInstance()->getCamera(7);
    LocalMicrophone::getInstance()->getMicrophone(7);
    letPass(0);
    EXPECT_EQ(published(), before);
}

TEST_F(PublishTest, whoHasNoDevicesWaitsForThem)
{
    ASSERT_TRUE(joins());
    seminar.play("Me speaks");
    // The connection is made although there is nothing to send yet. The microphone alone then
    // suffices to publish, and the query names no camera.
    ASSERT_TRUE(waitFor([this] { return streamingConnections() == 1; }));
    LocalMobileMicrophoneManager::prepareEnterToLive();
    ASSERT_TRUE(publishes("micName"));
    EXPECT_FALSE(published()->query().contains(u"cameraName"_s));
    EXPECT_TRUE(Member::leave());
    letPass(0);
    EXPECT_EQ(streamingConnections(), 0);
}

TEST_F(PublishTest, aTurnThatEndsWhileItBeginsLeavesNoConnection)
{
    ASSERT_TRUE(joinsWithDevices());
    const auto me = MyUserData::getInstance();
    me->audienceRandomPlay.set(true);
    // Switched on and off with no time in between, so the turn is over before its connection can
    // stand.
    me->audienceRandomPlay.set(false);
    letPass(0);
    EXPECT_EQ(streamingConnections(), 0);
    me->audienceRandomPlay.set(true);
    EXPECT_TRUE(publishes("front"));
    // The role is set before the random play ends, so there is no moment without a reason to
    // publish. In the other order the stream might be closed in between.
    me->role.set(UserData::ROLE_SPEAKER);
    me->audienceRandomPlay.set(false);
    letPass(0);
    EXPECT_TRUE(published()) << "from one turn into the next";
}

TEST_F(PublishTest, aSpeakerWhoseLostStreamStillStandsIsHeardOnceThatHasGone)
{
    ASSERT_TRUE(joinsWithDevices());
    const QString pid = MyUserData::getInstance()->pid;
    // Plays the user's own earlier stream: a second connection with the same pid that holds the
    // name at the server.
    const auto lost = make<RtmpConnection>();
    lost->connect(LiveServerConnectionManager::center()->connectionProxy()->uri(),
                  {ConnectionType::MODE_STREAMING, pid});
    ASSERT_TRUE(waitFor([&] { return lost->isConnected(); }));
    const auto stream = make<PublishStream>(lost);
    stream->publish(pid);
    ASSERT_TRUE(waitFor([this] { return published() != nullptr; }));

    seminar.play("Me speaks");
    ASSERT_TRUE(waitFor([] { return isStreaming(); }));
    letPass(0);
    // The name still belongs to the old connection, which published without a query. Only after it
    // closes may the client's own stream appear, within 3 s and without a new turn.
    EXPECT_FALSE(published()->query().contains(u"front"_s));
    lost->close();
    letPass(3000);
    EXPECT_TRUE(publishes("front"));
}

TEST_F(PublishTest, aSpeakerWhomTheServerRefusedIsHeardAfterAll)
{
    ASSERT_TRUE(joinsWithDevices());
    // The refusal has to stand before the turn starts, or the streaming connection would succeed
    // at once.
    seminar.play("the center refuses connect with NO\nMe speaks");
    ASSERT_TRUE(waitFor([] { return MyUserData::getInstance()->isSpeaker(); }));
    letPass(0);
    ASSERT_FALSE(isStreaming());
    seminar.play("the center recovers");
    letPass(200);
    EXPECT_TRUE(publishes("front"));
}

class HostPublishTest : public PublishTest {
protected:
    // Set in the constructor, so that the setting holds before a test joins.
    HostPublishTest() { seminar.settings().set("isAudience", "0"); }

    std::shared_ptr<HostPublishStream> stream = HostPublishStream::getInstance();
};

TEST_F(HostPublishTest, publishesAnewWhatH264CanNotChangeOnTheWay)
{
    ASSERT_TRUE(joinsWithDevices({}));
    ASSERT_TRUE(publishes("videoCodec=h264"));
    EXPECT_TRUE(published()->query().endsWith(u"&samplingrate=8&micName=Synthetic%20microphone"_s));
    Camera::backCamera();
    EXPECT_TRUE(publishes("back"));
    LocalCamera::getInstance()->setMode(160, 120, 10, u"4_3"_s);
    EXPECT_TRUE(publishes("captureSize=160x120"));
    // The stream must really be publishing before the next step, or the publish() there would not
    // be refused.
    EXPECT_TRUE(waitFor([this] { return stream->publishing(); }));

    const testing::Heard refused(*stream, {PublishStreamEvent::DID_ERROR_ALREADY_PUBLISHING,
                                           PublishStreamEvent::DID_ERROR_ALREADY_UNPUBLISHING});
    stream->publish();
    // The first unpublish() is valid and the second finds nothing to end. With the publish()
    // before them that makes exactly two refusals, in this order.
    stream->unpublish();
    stream->unpublish();
    EXPECT_EQ(refused, QStringList({"didErrorAlreadyPublishing", "didErrorAlreadyUnpublishing"}));

    constexpr bool useH264 = false;
    stream->publish(useH264, u"other"_s);
    EXPECT_TRUE(waitFor([this] { return server("center").stream("other").publisher() != nullptr; }));
    const auto running = server("center").stream("other").publisher();
    Camera::frontCamera();
    letPass(0);
    EXPECT_EQ(server("center").stream("other").publisher(), running) << "H.263 goes on with another camera";
    EXPECT_TRUE(Member::leave());
    EXPECT_FALSE(stream->netStream());
}

TEST_F(HostPublishTest, connectsTheServerAndPublishesInTheSeminarsCodec)
{
    ASSERT_TRUE(joinsWithDevices({}));
    ASSERT_TRUE(publishes("h264"));
    make<DisconnectLiveStreamingServerAction>()->run();
    ASSERT_TRUE(waitFor([this] { return !published(); }));

    testing::Heard news(*stream, {ConnectLiveEvent::DID_CONNECT_COMPLETE_ON_STREAMING_SERVER,
                                  ConnectLiveErrorEvent::DID_CONNECT_ERROR_ON_STREAMING_SERVER});
    seminar.play("the center refuses connect with NO");
    // False only means that there is no stream yet. The call starts connecting, and the outcome
    // arrives as an event.
    EXPECT_FALSE(stream->createStream());
    // take() also empties the list, so the comparison at the end sees nothing but the later
    // success.
    EXPECT_TRUE(waitFor([&] { return news.take() == QStringList("didConnectErrorOnStreamingServer"); }));
    seminar.play("the center recovers");
    EXPECT_FALSE(stream->createStream());
    EXPECT_TRUE(publishes("h264")) << "nobody has asked for another codec";
    EXPECT_EQ(news, QStringList("didConnectCompleteOnStreamingServer"));
}

}  // namespace
}  // namespace aulivo

/*
 * Plays and publishes over real connections to an RtmpServer that runs inside the test. The
 * fixture connects one client and gives it a player, whose status codes are gathered in one list,
 * in order. Tests start something, wait until a code has been heard, and then look at time,
 * buffer, pictures or statistics. Slow lines are made by limiting the server's link to one client,
 * and recordings are made on the spot in a temporary folder.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <QTemporaryDir>

#include "runtime/media/cameras/CameraDevice.h"
#include "runtime/media/capture/MicrophoneDevice.h"
#include "runtime/media/pictures/PictureFeed.h"
#include "runtime/media/streams/PlayStream.h"
#include "runtime/media/streams/PublishStream.h"
#include "runtime/rtmp/RtmpConnection.h"
#include "runtime/rtmp/StatusEvent.h"
#include "service/media/TestMovie.h"
#include "service/rtmp/RtmpServer.h"
#include "support/Heard.h"
#include "support/PlayedPhone.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using service::TestMovie;
using ::testing::IsSupersetOf;
using testing::letPass;
using testing::waitFor;

/// Streams over a real connection.
class StreamServiceTest : public ::testing::Test {
protected:
    // The room must exist before the client asks for it, and the player is made once the
    // connection stands.
    StreamServiceTest()
    {
        server.application("room");
        connection->connect(server.uri("room"));
        EXPECT_TRUE(waitFor([this] { return connection->isConnected(); }));
        player = make<PlayStream>(connection);
        // Drops the part before the first dot: "NetStream.Buffer.Full" is noted as "Buffer.Full".
        heard.listenTo<StatusEvent>(*player, {StatusEvent::netStatus},
                                    [](const StatusEvent& event) { return event.code().section(u'.', 1); });
        // Play.Complete and the codes of a transition can come this way rather than as a status
        // event. Both ways fill one list, so a test need not know which was taken.
        player->client()->set("onPlayStatus", [this](const auto& arguments) {
            heard += arguments[0]["code"].toText().section(u'.', 1);
            return Value();
        });
        // In seconds. It is kept short, so that a gap in the supply would soon show as
        // Buffer.Empty.
        player->setBufferTime(0.3);
    }

    // The file lies in the fixture's folder and so lasts as long as the server may need it.
    void record(const QString& name, const TestMovie& movie)
    {
        const QString file = folder.filePath(name);
        movie.save(file);
        server.application("room").setRecording(name, file);
    }

    // Returns at once if the code came earlier, so a test that expects it a second time must clear
    // the list first.
    [[nodiscard]] bool hears(const char* code)
    {
        return waitFor([&] { return heard.contains(QString::fromUtf8(code)); });
    }

    testing::PlayedPhone phone;
    QTemporaryDir folder;
    service::RtmpServer server;
    std::shared_ptr<RtmpConnection> connection = make<RtmpConnection>();
    std::shared_ptr<PlayStream> player;
    testing::Heard heard;
};

TEST_F(StreamServiceTest, playsWhatItPublishes)
{
    const auto camera = CameraDevice::get();
    camera->setMode(320, 240, 20);
    const auto publisher = make<PublishStream>(connection);
    publisher->attachCamera(camera);
    publisher->attachMicrophone(MicrophoneDevice::get());
    publisher->publish("me?videoCodec=h263");
    ASSERT_TRUE(waitFor([this] { return server.application("room").stream("me").publisher() != nullptr; }));

    player->play("me", PlayRange::live());
    ASSERT_TRUE(hears("Buffer.Full"));
    letPass(2200);
    EXPECT_NEAR(player->framesPerSecond(), 20, 3);
    EXPECT_GT(player->statistics()->audioBytesPerSecond, 1000);
    EXPECT_GT(player->statistics()->videoBytesPerSecond, 1000);
    EXPECT_EQ(player->pictures()->picture()->size(), QSize(320, 240));
    EXPECT_FALSE(heard.contains("Buffer.Empty"));

    publisher->close();
    ASSERT_TRUE(hears("Play.UnpublishNotify"));
    // Far longer than the buffer of 0.3 seconds, so the player has run dry by now and must still
    // not complain.
    letPass(1000);
    EXPECT_FALSE(heard.contains("Buffer.Empty")) << "a publisher that left is no trouble of the network";
    // Else the Buffer.Full from the beginning would satisfy the check below.
    heard.clear();
    // The codec changes between the two publications, and play is not called again: the player has
    // to take up the new format by itself.
    publisher->setVideoEncoding(H264Settings{"baseline", "5"});
    publisher->publish("me?videoCodec=h264");
    EXPECT_TRUE(hears("Buffer.Full")) << "goes on when the publisher comes back";
}

/// What cannot be sent in time is left out: pictures first.
TEST_F(StreamServiceTest, staysInTimeOnASlowUplink)
{
    // 31 250 bytes a second, while the camera may use 300 * 1024 / 8 = 38 400 for pictures alone.
    // The line cannot carry them all.
    constexpr double bytesPerSecond = 250'000 / 8;
    const auto uplink = make<RtmpConnection>();
    uplink->connect(server.uri("room"));
    ASSERT_TRUE(waitFor([&] { return uplink->isConnected(); }));
    const auto camera = CameraDevice::get();
    camera->setMode(320, 240, 15);
    camera->setQuality(300 * 1024 / 8, 0);
    const auto microphone = MicrophoneDevice::get();
    microphone->settings.rate = 22;
    const auto publisher = make<PublishStream>(uplink);
    publisher->attachCamera(camera);
    publisher->attachMicrophone(microphone);
    publisher->publish("me");
    const auto& stream = server.application("room").stream("me");
    ASSERT_TRUE(waitFor([&] { return stream.publisher() != nullptr; }));
    // The uplink connected last, so it is the last client. The player's own connection stays fast,
    // and any delay arises on the way to the server.
    server.application("room").clients().back()->link().setBytesPerSecond(bytesPerSecond);

    player->play("me", PlayRange::live());
    const double beganMs = Schedule::instance().now();
    letPass(7000);
    const double passed = (Schedule::instance().now() - beganMs) / 1000;
    // The end of what the player holds. After 7 seconds it must lie beyond 5.7, so less than 1.3
    // seconds have been lost on the way.
    const double arrived = player->time() + player->bufferLength();
    EXPECT_LT(passed - arrived, 1.3);
    EXPECT_GT(player->framesPerSecond(), 1);
}

TEST_F(StreamServiceTest, playsSeeksAndPausesRecordings)
{
    record("film", {160, 120, 25, 4});
    player->play("film");
    ASSERT_TRUE(hears("Buffer.Full"));
    letPass(500);
    EXPECT_GT(player->bufferLength(), 2) << "the server sends ahead";
    EXPECT_NEAR(player->time(), 0.5, 0.2);

    heard.clear();
    player->seek(2.5);
    // Asked for right behind the seek. The seek still has to be finished first, with its notice
    // and a full buffer, before the pause is told.
    player->pause();
    ASSERT_TRUE(hears("Pause.Notify"));
    EXPECT_EQ(heard.mid(0, 2), QStringList({"Seek.Notify", "Buffer.Full"}));
    letPass(300);
    EXPECT_NEAR(player->time(), 2.5, 0.001);
    // In milliseconds. At 25 pictures a second one lasts 40 ms, so the picture shown may be one
    // off at most.
    EXPECT_NEAR(static_cast<double>(player->pictures()->picture()->frame().best_effort_timestamp), 2500, 50);

    heard.clear();
    player->resume();
    ASSERT_TRUE(hears("Play.Complete"));
    // The server is done sending long before, but the code must wait for the playhead to reach the
    // end of the 4 seconds.
    EXPECT_NEAR(player->time(), 4, 0.1) << "told when all has been played";
    EXPECT_FALSE(heard.contains("Buffer.Empty"));

    heard.clear();
    player->seek(100);
    EXPECT_TRUE(hears("Play.Complete")) << "beyond the end";
    EXPECT_THAT(heard, ::testing::Not(::testing::Contains("InvalidArg")));
}

/// As some servers do it to who asks for something else while they have much to send.
TEST_F(StreamServiceTest, forgetsWhomItHangsUpOn)
{
    // The film needs 2000 * 125 = 250 000 bytes a second, five times as much, so plenty is waiting
    // at the server when the viewer asks for something else.
    constexpr double slowerThanItPlays = 50'000;
    record("film", {.framesPerSecond = 10, .seconds = 20, .kbitPerSecond = 2000});
    const auto& room = server.application("room");
    for (const auto& ask : {std::function([](PlayStream& film) { film.seek(1); }), {&PlayStream::pause}}) {
        const auto viewer = make<RtmpConnection>();
        viewer->connect(server.uri("room"));
        ASSERT_TRUE(waitFor([&] { return viewer->isConnected(); }));
        const auto film = make<PlayStream>(viewer);
        film->play("film", PlayRange::recorded());
        ASSERT_TRUE(waitFor([&] { return film->isReady(); }));
        // Limited once the film is ready, so that the start itself is not slowed down. The viewer
        // connected last and is therefore the last client.
        room.clients().back()->link().setBytesPerSecond(slowerThanItPlays);
        letPass(3000);
        // The fixture's connection and this viewer. In the second round this also shows that the
        // first viewer is no longer counted.
        ASSERT_EQ(room.connectedClients(), 2);
        ask(*film);
        ASSERT_TRUE(waitFor([&] { return !viewer->isConnected(); }));
        EXPECT_EQ(room.connectedClients(), 1);
    }
}

/// However large their pictures are, and whoever began first.
TEST_F(StreamServiceTest, sendsAsMuchOfEachRecordingAsOfOthersWhereTheLineIsTooSlow)
{
    // Each recording alone would fill the line, so two get half of what they need. At 5 pictures a
    // second one has about 10 000 bytes, at 25 about 2000.
    constexpr int lineKbit = 400;
    for (const int framesPerSecond : {5, 25})
        record(QString::number(framesPerSecond), {.width = 160,
                                                  .height = 120,
                                                  .framesPerSecond = framesPerSecond,
                                                  .seconds = 40,
                                                  .audioCodec = {},
                                                  .kbitPerSecond = lineKbit});
    server.application("room").clients()[0]->link().setBytesPerSecond(lineKbit * 125);
    for (const auto& [first, second] : {std::pair("5", "25"), {"25", "5"}}) {
        SCOPED_TRACE(first);
        const auto other = make<PlayStream>(connection);
        player->play(first, PlayRange::recorded());
        // The first stream gets a head start, and both then get 8 seconds to settle before
        // anything is measured.
        letPass(3000);
        other->play(second, PlayRange::recorded());
        letPass(8000);
        double ofFirst = 0;
        double ofSecond = 0;
        // Twenty readings, one a second, are summed, so that a single large picture does not tip
        // the ratio.
        for (int passed = 0; passed < 20; ++passed) {
            letPass(1000);
            ofFirst += player->statistics()->videoBytesPerSecond;
            ofSecond += other->statistics()->videoBytesPerSecond;
        }
        EXPECT_NEAR(ofFirst / ofSecond, 1, 0.1);
        player->close();
        other->close();
        letPass(8000);
    }
    // One second long, so it has been sent in full when the other stream begins. Were a share of
    // the line still kept for it, the other would not get 9 seconds ahead in 3.
    record(u"short"_s, {.seconds = 1, .audioCodec = {}});
    const auto other = make<PlayStream>(connection);
    player->play(u"short"_s, PlayRange::recorded());
    letPass(3000);
    server.application("room").clients()[0]->link().setBytesPerSecond(1e6);
    other->play(u"25"_s, PlayRange::recorded());
    letPass(3000);
    EXPECT_GT(other->bufferLength(), 9) << "who has sent all needs nothing of the line";
}

/// What a decoder must know may still wait at the server, behind another stream.
TEST_F(StreamServiceTest, showsThePlaceThatWasSoughtBeforeTheFirstPicture)
{
    record("film", {.width = 160, .height = 120, .framesPerSecond = 25, .seconds = 4});
    record("large", {.framesPerSecond = 5, .seconds = 10, .kbitPerSecond = 2000});
    // The large recording has about 2.5 million bytes, which keep this line busy for most of a
    // second.
    server.application("room").clients()[0]->link().setBytesPerSecond(3'000'000);
    const auto other = make<PlayStream>(connection);
    other->play("large", PlayRange::recorded());
    // Makes sure that the large stream is on its way before the film is asked for.
    ASSERT_TRUE(waitFor([&] { return other->bufferLength() > 0; }));
    player->play("film", PlayRange::recorded());
    // Follows play at once, before anything of the film can have been shown.
    player->seek(2);
    EXPECT_TRUE(waitFor([this] { return player->pictures()->picture() != nullptr; }));
}

TEST_F(StreamServiceTest, changesOverToAnotherVariantWithoutABreak)
{
    record("low", {160, 120, 25, 4});
    record("high", {320, 240, 25, 4});
    player->play({"low", PlayRange::recorded(), "reset", {}});
    ASSERT_TRUE(hears("Buffer.Full"));
    letPass(300);
    // Far enough ahead for the new variant to arrive in time. From 0.3 the offset is 1.5, and the
    // change is expected at 2, as key frames lie at whole seconds.
    const double offset = player->time() + 1.2;
    player->play({"high", PlayRange::recorded(), "switch", offset});
    ASSERT_TRUE(waitFor([this] { return player->pictures()->picture()->size() == QSize(320, 240); }));
    EXPECT_NEAR(player->time(), std::ceil(offset), 0.3) << "at the next key frame";
    EXPECT_THAT(heard, IsSupersetOf({QString("Play.Transition"), QString("Play.TransitionComplete")}));
    ASSERT_TRUE(hears("Play.Complete"));
    EXPECT_NEAR(player->time(), 4, 0.1);
    EXPECT_FALSE(heard.contains("Buffer.Empty"));
}

TEST_F(StreamServiceTest, tellsWhatCannotBePlayedAndThatTheConnectionHasGone)
{
    player->play("");
    // The refusal comes as an event after play has returned, so a caller can still set up its
    // listeners.
    EXPECT_TRUE(heard.isEmpty()) << "never inside play";
    ASSERT_TRUE(hears("Play.StreamNotFound"));
    connection->close();
    ASSERT_TRUE(hears("Connect.Closed"));
    // On a closed connection these calls must neither fail nor report the closing a second time.
    player->play("film");
    player->seek(3);
    player->close();
    EXPECT_EQ(heard.count("Connect.Closed"), 1);
    EXPECT_FALSE(player->statistics());
    // Nothing is expected of a stream made too late, except that its calls return.
    const auto late = make<PlayStream>(connection);
    late->play("film");
    late->close();
}

}  // namespace
}  // namespace aulivo

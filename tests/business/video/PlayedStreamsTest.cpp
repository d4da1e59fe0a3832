/*
 * Watches the seats of presenter and speaker while a played seminar changes them, and checks that
 * their pictures and sound go on without gaps, repetitions or leftovers. The fixture joins a
 * member and puts a Watcher on each seat, which follows the seat from stream to stream and counts
 * pictures, changes and gaps. Tests set the scene by script, let time pass and then read these
 * counts, the seats themselves or what the servers received. Some feed a stream on the relay
 * themselves, to decide exactly when there is something to hear or see.
 */
#include <gtest/gtest.h>

#include "business/video/LivePresenterVideoComponentModel.h"
#include "business/video/LiveSpeakerVideoComponentModel.h"
#include "business/video/VideoPlayModeManager.h"
#include "foundation/LiveCore.h"
#include "member/Member.h"
#include "runtime/media/codecs/MediaTag.h"
#include "runtime/media/pictures/PictureFeed.h"
#include "runtime/media/streams/PlayStream.h"
#include "runtime/rtmp/RtmpConnection.h"
#include "runtime/time/Clock.h"
#include "service/media/MovieLoop.h"
#include "service/net/PlayedHosts.h"
#include "service/rtmp/LiveStream.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::waitFor;
using Told = VideoComponentModelEvent;

/// Sees what a seat shows.
class Watcher final : public Object {
public:
    explicit Watcher(std::shared_ptr<VideoComponentModel> seat) : _seat(std::move(seat)) {}

    int pictures = 0;
    int changes = 0;          ///< to streams that were ready
    // Tests set it to 0 to measure from then on. The time of the last picture is kept, so a gap
    // under way at that moment counts in full once the next picture ends it.
    double longestGapMs = 0;  ///< between two pictures

protected:
    void initialize() override
    {
        _seat->addEventListener(Told::DID_UPDATE_NET_STREAM, {this, &Watcher::turn});
        _seat->addEventListener(Told::DID_USE_READY_STREAM, {this, [this] { ++changes; }});
        // The seat may have a stream already, whose event has gone by; without this call its
        // pictures would be missed.
        turn();
    }

private:
    // Listens to the new stream's pictures without leaving the old ones. see() therefore has to
    // sort out what comes from a stream that the seat no longer uses.
    void turn()
    {
        if (const auto stream = _seat->ns())
            stream->pictures()->addEventListener(PictureFeed::pictureChanged, {this, &Watcher::see});
    }
    void see(Event& event)
    {
        if (!_seat->ns() || event.target() != _seat->ns()->pictures())
            return;
        const double now = Schedule::instance().now();
        // The first picture has none before it and sets just the time. Pictures at 1000, 1040 and
        // 1240 ms make a longest gap of 200.
        if (pictures++ > 0)
            longestGapMs = std::max(longestGapMs, now - _lastMs);
        _lastMs = now;
    }

    std::shared_ptr<VideoComponentModel> _seat;
    double _lastMs = 0;
};

class PlayedStreamsTest : public ::testing::Test {
protected:
    // Scripts played before this call describe the room that the member finds. The watchers are
    // made only when the member is in the room.
    void join()
    {
        member.login();
        member.join("Maria");
        ASSERT_TRUE(waitFor([this] { return member.isInRoom(); }));
        presenter = make<Watcher>(make<LivePresenterVideoComponentModel>());
        speaker = make<Watcher>(make<LiveSpeakerVideoComponentModel>());
    }

    service::Seminar seminar;
    testing::Member member{seminar};
    std::shared_ptr<Watcher> presenter;
    std::shared_ptr<Watcher> speaker;
};

TEST_F(PlayedStreamsTest, showPresenterAndSpeakerUntilTheLeave)
{
    seminar.play("Anna presents \n Ben speaks");
    join();
    EXPECT_TRUE(waitFor([&] { return presenter->pictures > 10 && speaker->pictures > 10; }));
    EXPECT_TRUE(testing::Member::leave());
    const int shown = presenter->pictures + speaker->pictures;
    letPass(300);
    EXPECT_EQ(presenter->pictures + speaker->pictures, shown);
}

TEST_F(PlayedStreamsTest, showAConvertedPresenter)
{
    seminar.play("Anna presents with a converter");
    join();
    EXPECT_TRUE(waitFor([&] { return presenter->pictures > 0; }));
    EXPECT_EQ(VideoPlayModeManager::presenterVideoModel()->streamName(),
              seminar.center().person("Anna").convertedStream());
}

TEST_F(PlayedStreamsTest, changeWithoutAGapWhenAnnounced)
{
    seminar.play("the setting additionalBufferTime is 2 \n Anna presents \n Ben speaks");
    join();
    ASSERT_TRUE(waitFor([&] { return presenter->pictures > 10 && speaker->pictures > 10; }));
    // The announcement gives the seats a second to prepare the next streams. The gaps are reset
    // after it, so they cover the turn itself.
    seminar.play("Carla gets ready to present \n Dora gets ready to speak");
    letPass(1000);
    presenter->longestGapMs = speaker->longestGapMs = 0;
    seminar.play("Carla presents \n Dora speaks");
    // A change is counted only when a seat turns to a stream that was ready, so this shows that
    // the prepared ones were used.
    EXPECT_TRUE(waitFor([&] { return presenter->changes == 1 && speaker->changes == 1; }));
    letPass(500);
    EXPECT_LE(presenter->longestGapMs, 200);
    EXPECT_LE(speaker->longestGapMs, 200);
}

TEST_F(PlayedStreamsTest, areMadeAnewWithoutAGap)
{
    seminar.play("Anna presents \n Ben speaks");
    join();
    ASSERT_TRUE(waitFor([&] { return presenter->pictures > 10 && speaker->pictures > 10; }));
    const auto seat = VideoPlayModeManager::speakerVideoModel();
    const auto first = seat->ns();
    presenter->longestGapMs = speaker->longestGapMs = 0;
    LiveCore::getInstance()->startRefreshStreams();
    letPass(2000);
    EXPECT_NE(seat->ns(), first);
    EXPECT_LE(presenter->longestGapMs, 200);
    EXPECT_LE(speaker->longestGapMs, 200);

    letPass(4000);  // so often it may be done
    LiveCore::getInstance()->startRefreshStreams();
    // The speaker stops right after the reload has begun, when an old and a new stream may both be
    // open. Both have to be closed.
    seminar.play("the speaker stops");
    letPass(2000);
    EXPECT_FALSE(seat->ns());
    const auto& sent = seminar.server().application("relay").stream(seminar.center().person("Ben").publishId);
    EXPECT_TRUE(sent.players().empty()) << "neither the old one nor the new one is left";
}

/// The old stream is still played then, and is heard a little sooner.
TEST_F(PlayedStreamsTest, playASentenceOnceWhichFollowsAReloadInAPause)
{
    // Without camera and microphone Anna sends nothing herself, so what the test sends is all that
    // her stream carries.
    seminar.play(
        "the setting additionalBufferTime is 3 \n Anna has no camera \n Anna has no microphone \n Anna presents");
    join();
    auto& sent = seminar.server().application("relay").stream(seminar.center().person("Anna").publishId);
    const auto seat = VideoPlayModeManager::presenterVideoModel();
    // Until the sentence begins, no stream time is greater than this, so nothing is counted.
    double beganAtMs = INFINITY;
    double heardMs = 0;
    // Sends or withholds sound in steps of 100 ms: 800 bytes of A-law at 8000 samples per second
    // last just that long. Each step also adds 100 ms to heardMs if the seat's stream is playing
    // and already past the sentence's beginning. The timestamps come from the clock, which makes
    // stream time comparable with beganAtMs.
    const auto pass = [&](double seconds, bool isSpeaking) {
        const QByteArray silence(800, '\xD5');
        const AudioTag sound{.codec = AudioTag::Codec::ALaw, .sampleRate = 8000, .data = silence};
        for (int tenths = 0; tenths < 10 * seconds; ++tenths) {
            if (isSpeaking)
                sent.send({RtmpMessage::Type::Audio, 1, static_cast<std::uint32_t>(clock::now()), sound.toBody()});
            letPass(100);
            // Asked for anew at each step, as the reload replaces the stream.
            const auto& stream = *seat->ns();
            heardMs += stream.state() == PlayStream::State::There && 1000 * stream.time() > beganAtMs ? 100 : 0;
        }
    };
    pass(10, true);
    pass(20, false);
    LiveCore::getInstance()->startRefreshStreams();
    pass(5, false);
    beganAtMs = clock::now();
    pass(1, true);
    pass(10, false);
    // The sentence lasts 1000 ms. Played by the old stream and again by the new one it would give
    // about 2000, and swallowed by the change about 0.
    EXPECT_NEAR(heardMs, 1000, 200);
}

/// Until the next key frame, the new stream has none to show.
TEST_F(PlayedStreamsTest, keepTheirPictureWhereOnlyASentenceFollowsAReload)
{
    seminar.play(
        "the setting additionalBufferTime is 3 \n Anna has no camera \n Anna has no microphone \n Anna presents");
    join();
    auto& sent = seminar.server().application("relay").stream(seminar.center().person("Anna").publishId);
    bool isSpeaking = true;
    // Up to 1000 frames may lie between key frames, while the film has 10 * 60 = 600. The test
    // takes 33.5 seconds, so the film doesn't begin again, either.
    const service::TestMovie film{.framesPerSecond = 10, .seconds = 60, .options = {"-g", "1000"}};
    // The film runs on while nobody speaks and its messages are dropped. What follows the reload
    // is therefore from the middle of it, where a new stream can't start a picture.
    const auto camera = make<service::MovieLoop>(film, [&](const RtmpMessage& message) {
        if (isSpeaking)
            sent.send(message);
    });
    letPass(10'000);
    isSpeaking = false;
    letPass(10'000);
    LiveCore::getInstance()->startRefreshStreams();
    letPass(4000);
    isSpeaking = true;
    letPass(1500);
    isSpeaking = false;
    letPass(8000);
    EXPECT_TRUE(VideoPlayModeManager::presenterVideoModel()->ns()->pictures()->picture());
}

/// Between the announcement and the turn, much may change.
TEST_F(PlayedStreamsTest, takeWhoSpeaksAsTheyAreThen)
{
    seminar.play("Anna presents \n Carla joins");
    join();
    const auto seat = VideoPlayModeManager::speakerVideoModel();
    struct Case {
        const char* before;
        const char* meanwhile;
        bool isHeard;
        bool isSeen;
    };
    // Carla's state carries over from one case to the next, so their order matters: the second
    // leaves her muted, and the third unmutes her first.
    const Case cases[] = {
        {"Carla mutes", "Carla unmutes", true, true},        {"Carla unmutes", "Carla mutes", false, true},
        {"Carla unmutes", "Carla hides", true, false},       {"Carla hides", "Carla appears", true, true},
        {"Carla goes away", "Carla comes back", true, true},
    };
    for (const Case& test : cases) {
        seminar.play(test.before);
        seminar.play("Carla gets ready to speak");
        letPass(500);
        seminar.play(test.meanwhile);
        seminar.play("Carla speaks");
        ASSERT_TRUE(waitFor([&] { return seat->userData() && seat->userData()->uid == u"Carla"_s; })) << test.meanwhile;
        EXPECT_EQ(seat->receiveAudio(), test.isHeard) << test.meanwhile;
        EXPECT_EQ(seat->receiveVideo(), test.isSeen) << test.meanwhile;
        // The flags alone don't prove it; the stream prepared before the change must have taken it
        // over, too.
        EXPECT_EQ(seat->ns()->volume() > 0, test.isHeard) << test.meanwhile;
        seminar.play("the speaker stops");
        // The next case waits for Carla in this seat again and would find her at once if it
        // weren't empty.
        ASSERT_TRUE(waitFor([&] { return !seat->userData(); }));
    }
}

/// As somebody does who has refused the client their camera and microphone.
TEST_F(PlayedStreamsTest, goOnWhenTheSpeakerSendsNothing)
{
    seminar.play(R"(
        the setting streamObserverStartTimeoutStreamingLimitSecondsThreshold is 1
        Anna presents
    )");
    // Ben logs in over a bare connection which never publishes anything, so he can be made the
    // speaker without sending a stream.
    const auto ben = make<RtmpConnection>();
    const auto login = Value::record({{"userName", "Ben"}, {"publishID", "ben"}, {"seminarUserId", "ben"}});
    ben->connect(seminar.server().uri("center"), {ConnectionType::MODE_AUDIENCE_ON_CENTER, login});
    join();
    ASSERT_TRUE(waitFor([&] { return presenter->pictures > 10; }));
    presenter->longestGapMs = 0;
    seminar.play("Ben speaks");
    letPass(6000);
    EXPECT_LE(presenter->longestGapMs, 500);
    EXPECT_FALSE(member.hasHeard(LiveCoreEvent::DID_REQUEST_REFRESH_STREAMS));
    // The member joined after Ben and is therefore the last client of the center.
    const auto& me = seminar.server().application("center").clients().back();
    EXPECT_TRUE(me->calls("noticeStreamingTrouble").empty());
    // Shows that the missing stream was detected, without which the absence of a refresh and of a
    // notice would prove nothing.
    EXPECT_FALSE(me->calls("submitErrorLog").empty()) << "it was noticed";
}

TEST_F(PlayedStreamsTest, comeBackOverAnotherEdgeWhenARefreshHasNotHelped)
{
    const service::PlayedHosts edges(seminar.server().port());
    seminar.play(R"(
        Anna presents
        the edge 127.0.0.1 sends no stream
        the service recommends the edge 127.0.0.2
    )");
    join();
    letPass(500);
    // Nothing may have been seen yet, so that any picture counted below has come after the
    // refresh.
    ASSERT_EQ(presenter->pictures, 0);
    LiveCore::getInstance()->startRefreshStreams();
    EXPECT_TRUE(waitFor([&] { return presenter->pictures > 0; }, 8000));
}

}  // namespace
}  // namespace aulivo

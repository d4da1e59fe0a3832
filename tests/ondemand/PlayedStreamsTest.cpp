/*
 * Checks that the streams of a recording and the timeline's clock stay together through seeks,
 * changes of scene, speed and resolution, slow lines, outages and servers that hang up. A test
 * puts a recording into the service, usually with enter(), which also logs in, loads it, makes the
 * presenter and movie models and starts the clock. It then disturbs the clock, the line or the
 * server, lets time pass, and compares the position of a stream with that of the clock through
 * standsAt(). The two depend on each other: streams are brought to where the clock is, and the
 * clock waits for streams that can't play yet.
 */
#include <QTemporaryDir>

#include "data/recording/SpeedPlaybackModel.h"
#include "ondemand/PlayedRecordingTest.h"
#include "ondemand/timeline/OndemandTimelineManager.h"
#include "ondemand/video/OndemandDesktopSharingVideoComponentModel.h"
#include "ondemand/video/OndemandMovieVideoComponentModel.h"
#include "ondemand/video/OndemandPresenterVideoComponentModel.h"
#include "runtime/media/pictures/PictureFeed.h"
#include "runtime/media/pictures/VideoPicture.h"
#include "runtime/media/streams/PlayStream.h"
#include "runtime/rtmp/StatusEvent.h"
#include "service/media/TestMovie.h"
#include "service/net/PlayedHosts.h"
#include "support/Heard.h"
#include "support/PlayedTime.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::waitFor;

/// A recording whose presenter and movie are there to be seen.
class PlayedStreamsTest : public PlayedRecordingTest {
protected:
    // The offsets that the tests compare with come from here. In scene 0 the presenter starts at
    // second 5 of anna, so he is 5 ahead; in scene 1 ben starts at 0. The movie begins at second
    // 20 of scene 0, so it is 20 behind, and from second 30 on it rests at its own second 10. Both
    // speeds are needed for doubleSpeed().
    void enter()
    {
        service::RecordedSeminar seminar;
        seminar.presenter = {{"anna", 60}, {"ben", 60}};
        seminar.sharing = {{"desktop", 60}};
        seminar.movie = {{"movie", 40}};
        seminar.speeds = {1, 2};
        auto& scene = seminar.scene(50);
        scene.presents(0, u"Anna"_s, 0, 5);
        scene.movie(20, service::RecordedScene::Plays);
        scene.movie(30, service::RecordedScene::Paused, 10);
        auto& next = seminar.scene(50);
        next.presents(0, u"Ben"_s, 1);
        next.sharesDesktop(0);
        service.library().add(u"streams"_s, seminar);
        service.library().makeStreams(seminar);
        // The files must be there before anybody enters, else the streams would have nothing to
        // play.
        ASSERT_TRUE(waitFor([this] { return service.library().areStreamsReady(); }));
        ASSERT_TRUE(logsIn(u"streams"_s));
        watch();
    }
    // Needs a finished login. It can be called again in the same test, but the former models have
    // to be destroyed first, since it replaces both pointers.
    void watch()
    {
        ASSERT_EQ(entering(), OndemandCoreEvent::DID_COMPLETE_ONDEMAND);
        presenter = make<OndemandPresenterVideoComponentModel>();
        movie = make<OndemandMovieVideoComponentModel>();
        OndemandCore::getInstance()->playStart();
    }

    /// At the file's second for the clock's time, which is `ahead` seconds less.
    [[nodiscard]] bool standsAt(const VideoComponentModel& model, double ahead) const
    {
        constexpr double tolerance = 2;  // streams that are closer are left in peace
        // A file of double speed holds two seconds of the recording in each of its own, hence the
        // scale. With the clock at 25'000 and a scale of 2, the presenter belongs at second 15 of
        // his file: 15 * 2 - 25 = 5. A model without a stream, or with one that isn't ready,
        // stands nowhere.
        return model.ns() && model.ns()->isReady() &&
               std::abs(model.ns()->time() * clock->playScale() - clock->currentTime() / 1000.0 - ahead) < tolerance;
    }
    // Succeeds at the first moment at which the stream is right, which says nothing about whether
    // it stays there; tests that care let some time pass and ask standsAt() again.
    [[nodiscard]] bool comesTo(const VideoComponentModel& model, double ahead) const
    {
        return waitFor([&] { return standsAt(model, ahead); });
    }

    // The film has 10 * 60 = 600 frames, fewer than the 1000 between two key frames, and key
    // frames at cuts are switched off. So the only one is at the start, and each seek has to go
    // through all that lies between it and the wanted place.
    void recordWithOneKeyFrame(const QString& name)
    {
        const QString file = folder.filePath(name);
        const service::TestMovie film{.width = 160,
                                      .height = 120,
                                      .framesPerSecond = 10,
                                      .seconds = 60,
                                      .options = {u"-g"_s, u"1000"_s, u"-sc_threshold"_s, u"0"_s},
                                      .kbitPerSecond = 400};
        film.save(file);
        service.server().application("recordings").setRecording(u"qbox/"_s + name, file);
    }
    /// Of 800 kbit/s, with its sound.
    void record(const QString& name, double seconds)
    {
        const QString file = folder.filePath(name);
        const service::TestMovie film{
            .width = 160, .height = 120, .framesPerSecond = 10, .seconds = seconds, .kbitPerSecond = 736};
        film.save(file);
        service.server().application("recordings").setRecording(u"qbox/"_s + name, file);
    }
    /// Its second scene goes on in the same file.
    void watchAJourney()
    {
        // The file is as long as both scenes together, 40 and 60 seconds, and the second scene
        // starts at its second 40, just where the first one ends. Nothing has to be loaded anew at
        // the change.
        record(u"anna"_s, 100);
        service::RecordedSeminar seminar;
        seminar.presenter = {{"anna", 100}};
        seminar.scene(40).presents(0, u"Anna"_s);
        seminar.scene(60).presents(0, u"Anna"_s, 0, 40);
        service.library().add(u"journey"_s, seminar);
        ASSERT_TRUE(logsIn(u"journey"_s));
        watch();
        ASSERT_TRUE(comesTo(*presenter, 0));
    }
    // `moves` is an expression of ffmpeg's select filter that says which frames are kept. At 5
    // frames per second they are 200 ms apart, so lt(t,10) keeps frames up to 9.8 s. The variable
    // frame rate leaves the gaps empty instead of filling them with repeated frames, and without
    // sound the stream then carries nothing at all there.
    void recordDesktop(const QString& moves)
    {
        const QString file = folder.filePath(u"desktop"_s);
        const service::TestMovie film{
            .width = 160,
            .height = 120,
            .framesPerSecond = 5,
            .seconds = 60,
            .audioCodec = {},
            .options = {u"-vf"_s, u"select='%1'"_s.arg(moves), u"-vsync"_s, u"vfr"_s, u"-g"_s, u"1000"_s}};
        film.save(file);
        service.server().application("recordings").setRecording(u"qbox/desktop"_s, file);
    }

    /// Its presenter comes over a CDN, in both resolutions.
    void enterOnCdn()
    {
        service::RecordedSeminar seminar;
        seminar.presenter = {{"anna", 120}};
        seminar.resolutions = {240, 360};
        seminar.scene(120).presents(0, u"Anna"_s);
        service.library().add(u"cdn"_s, seminar,
                              Value::record({{"streamFmsAddress", "cdn.test"},
                                             {"streamApplicationName", "recordings"},
                                             {"streamInstanceName", "streams"}}));
        service.library().makeStreams(seminar);
        // Two resolutions of two minutes each have to be made, so this may take longer than the
        // usual wait.
        ASSERT_TRUE(waitFor([this] { return service.library().areStreamsReady(); }, 60'000));
        ASSERT_TRUE(logsIn(u"cdn"_s));
        watch();
        ASSERT_TRUE(comesTo(*presenter, 0));
        // The tests on this recording rely on the change between 240 and 360, so it is checked
        // here that the presenter may do it.
        ASSERT_TRUE(presenter->canUseAdaptiveBitrate());
    }

    /// For how long the presenter isn't heard meanwhile.
    double silentMsIn(double ms)
    {
        constexpr double stepMs = 50;
        double silentMs = 0;
        // Looks every 50 ms whether the stream has moved on. A step counts as silent in full when
        // there is no stream, when it isn't ready, or when its time stood still or went back. The
        // result is therefore a multiple of 50, and "less than 1000" allows 19 such steps.
        for (; ms > 0; ms -= stepMs) {
            const double before = presenter->ns() ? presenter->ns()->time() : 0;
            letPass(stepMs);
            const bool isHeard = presenter->ns() && presenter->ns()->isReady() && presenter->ns()->time() > before;
            silentMs += isHeard ? 0 : stepMs;
        }
        return silentMs;
    }

    // In bytes per second: 400 kbit/s of picture and 64 of sound make 464'000 / 8 = 58'000, and
    // three times that is 174'000.
    static constexpr double threeTimesAsFastAsItPlays = 3 * 464'000 / 8;
    // Leaves the presenter on his way to second 45 of his file, 40 of the clock and 5 ahead. From
    // the key frame at 0 that is 45 seconds of film, which take about 15 seconds at three times
    // the speed. Tests that interrupt the way have to do so before then.
    void setOutOnALongWay()
    {
        recordWithOneKeyFrame(u"anna"_s);
        enter();
        ASSERT_TRUE(comesTo(*presenter, 5));
        client().link().setBytesPerSecond(threeTimesAsFastAsItPlays);
        clock->seek(40'000);
    }

    /// So that streams hold less than all that is to come when the network fails.
    void slowDown(int kbitPerSecond = 1000)
    {
        service.play(u"the recordings slows down to %1 kbit/s"_s.arg(kbitPerSecond));
    }
    // Takes both halves: the connection that exists goes quiet without being closed, and the hosts
    // can't be reached for a new one. A test that wants the network back has to undo the half it
    // needs, and some undo only one of them on purpose.
    void loseNetwork()
    {
        hosts.areAllUnreachable = true;
        service.play("the recordings falls silent");
    }
    // Takes seconds, unlike letPass(), which takes milliseconds.
    static void sleep(double seconds) { testing::PlayedTime::current()->sleep(seconds * 1000); }

    // Needs a recording that has both speeds, as that of enter(), and the models that watch()
    // makes. The streams change to the other files, while the clock keeps counting in the time of
    // the recording; only its scale tells standsAt() how to compare the two.
    void doubleSpeed() const
    {
        const auto speeds = SpeedPlaybackModel::getInstance();
        const auto& normal = *speeds->getSpeedPlaybackData(1);
        const auto& fast = *speeds->getSpeedPlaybackData(2);
        presenter->switchSpeedStream(normal.presenterStreamDatas, fast.presenterStreamDatas);
        movie->switchSpeedStream(normal.movieStreamDatas, fast.movieStreamDatas);
        clock->setPlayScale(2);
    }

    // Looked up at each call, because after a reconnect another client may stand there. There has
    // to be at least one.
    [[nodiscard]] service::RtmpPeer& client() { return *service.server().application("recordings").clients().front(); }
    /// Of the connection over which the presenter comes.
    [[nodiscard]] service::Link& lineOfStreams()
    {
        const auto& clients = service.server().application("recordings").clients();
        // Over a CDN the presenter's client need not be the first, so the one that has streams is
        // looked for. One of them must have some, for the result is used without a check.
        return (*std::ranges::find_if(clients, [](const auto& client) { return !client->streams().empty(); }))->link();
    }

    QTemporaryDir folder;
    service::PlayedHosts hosts{service.server().port()};
    std::shared_ptr<OndemandTimelineManager> clock = OndemandTimelineManager::getInstance();
    std::shared_ptr<OndemandPresenterVideoComponentModel> presenter;
    std::shared_ptr<OndemandMovieVideoComponentModel> movie;
};

TEST_F(PlayedStreamsTest, standWhereTheClockIsAtEverySpeed)
{
    enter();
    EXPECT_TRUE(comesTo(*presenter, 5));
    // The movie begins at second 20 of the scene, and the clock has only just started.
    EXPECT_FALSE(movie->ns());
    clock->seek(25'000);
    EXPECT_TRUE(comesTo(*presenter, 5));
    // At 25 seconds the movie is at its second 5, and 5 - 25 = -20.
    EXPECT_TRUE(comesTo(*movie, -20));

    doubleSpeed();
    EXPECT_TRUE(comesTo(*presenter, 5));
    EXPECT_EQ(presenter->streamName(), u"qbox/anna_x2"_s);
    // Back before the movie's beginning, so its stream has to go again.
    clock->seek(10'000);
    EXPECT_FALSE(movie->ns());
    // After second 30 the movie rests at its second 10, which is second 5 in the file of double
    // speed. Since it rests, its time can be compared directly instead of with standsAt().
    clock->seek(35'000);
    EXPECT_TRUE(waitFor([&] { return movie->ns()->isReady(); }));
    letPass(50);
    EXPECT_NEAR(movie->ns()->time(), 5, 0.1) << "it was paused at its second 10, half as far in this file";
}

TEST_F(PlayedStreamsTest, goToTheNewestPlaceOnceTheyBegin)
{
    enter();
    // Seeks as soon as the stream exists, without waiting until it is ready, so that the new place
    // overtakes the one it was opened for.
    ASSERT_TRUE(waitFor([&] { return presenter->ns() != nullptr; }));
    clock->seek(40'000);
    EXPECT_TRUE(comesTo(*presenter, 5));
    letPass(50);
    // Asked again a little later, in case the first place is still carried out after the newer
    // one.
    EXPECT_TRUE(standsAt(*presenter, 5));
}

TEST_F(PlayedStreamsTest, restWhenTheyOpenWhileTheClockRests)
{
    enter();
    // The clock is stopped before the stream is ready; the stream has to open all the same and
    // then stay where it is.
    clock->pause();
    ASSERT_TRUE(waitFor([&] { return presenter->ns() && presenter->ns()->isReady(); }));
    letPass(200);
    EXPECT_TRUE(standsAt(*presenter, 5)) << presenter->ns()->time();
}

TEST_F(PlayedStreamsTest, comeBackFromWhereverAServerLeavesThem)
{
    enter();
    ASSERT_TRUE(comesTo(*presenter, 5));
    // Moves the stream past its model, some 25 seconds away from where the clock wants it. The
    // clock has to go on while the stream is fetched back.
    presenter->ns()->seek(30);
    ASSERT_TRUE(waitFor([&] { return presenter->ns()->time() >= 30; }));
    EXPECT_TRUE(comesTo(*presenter, 5));
    EXPECT_TRUE(clock->isPlaying());
}

/// Else the viewer would hear of what he has not seen yet.
TEST_F(PlayedStreamsTest, areWaitedForOnTheLongWayFromTheLastKeyFrame)
{
    setOutOnALongWay();
    // The way takes about 15 seconds, so the stream is still under way after 10, and the clock may
    // have gained less than 2 seconds of them. After 18 it has arrived.
    letPass(10'000);
    EXPECT_LT(clock->currentTime(), 42'000);
    EXPECT_FALSE(presenter->ns()->isReady());
    letPass(8000);
    EXPECT_TRUE(standsAt(*presenter, 5));
    EXPECT_TRUE(clock->isPlaying());
}

/// It answers questions meanwhile.
TEST_F(PlayedStreamsTest, areWaitedForWhereTheirServerBeginsLate)
{
    constexpr int wantedMs = 20'000;
    enter();
    for (const int lateMs : {500, 1500, 2800, 3500}) {
        SCOPED_TRACE(lateMs);
        ASSERT_TRUE(comesTo(*presenter, clock->currentScene() == 0 ? 5 : 0));
        service.server().application("recordings").recordingCustoms.beginsAfterMs = lateMs;
        // Goes to and fro between scenes 0 and 1, so that each turn needs another file and the
        // server's delay counts anew.
        clock->changeScene(1 - clock->currentScene(), wantedMs);
        letPass(lateMs + 500);
        EXPECT_TRUE(presenter->ns()->isReady());
        // With 3500 ms of delay, 4000 have passed by now, and the clock may have moved by 1000 at
        // most: it must have stood for the other three seconds.
        EXPECT_LE(clock->currentTime(), wantedMs + 1000);
        letPass(3000);
        EXPECT_TRUE(standsAt(*presenter, clock->currentScene() == 0 ? 5 : 0));
    }
}

TEST_F(PlayedStreamsTest, showNothingFromTheLongWayWhenTheServerHangsUp)
{
    setOutOnALongWay();
    letPass(3000);
    // Held here because the presenter may be given another stream after the hang-up, while it is
    // the old one that must not show what it passed on its way.
    const auto stream = presenter->ns();
    const auto seenBefore = stream->pictures()->picture();
    service.play("the recordings hangs up");
    letPass(1000);
    // After 3 of about 15 seconds the stream holds film from before the wanted place. None of it
    // may become visible when the connection ends.
    EXPECT_EQ(stream->pictures()->picture(), seenBefore);
}

TEST_F(PlayedStreamsTest, showNothingFromTheLongWayInAnOutage)
{
    setOutOnALongWay();
    letPass(3000);
    const auto stream = presenter->ns();
    const auto seenBefore = stream->pictures()->picture();
    loseNetwork();
    // First the silence alone, then the hang-up on top of it: neither may bring up a picture from
    // the way.
    letPass(15'000);
    EXPECT_EQ(stream->pictures()->picture(), seenBefore);
    service.play("the recordings hangs up");
    letPass(1000);
    EXPECT_EQ(stream->pictures()->picture(), seenBefore);
}

/// Else they would be behind it at once, and be sent after it.
TEST_F(PlayedStreamsTest, beginTogetherWithTheClock)
{
    // The film needs 464'000 / 8 = 58'000 bytes per second, so the line hardly gains on it, and
    // whatever is behind at the start stays behind.
    constexpr double littleFasterThanItPlays = 60'000;
    enter();
    recordWithOneKeyFrame(u"anna"_s);
    ASSERT_TRUE(comesTo(*presenter, 5));
    client().link().setBytesPerSecond(littleFasterThanItPlays);
    // The last place of each row is the one that counts; those before it are left after 200 ms,
    // while the stream is still on its way to them.
    for (const auto& places : {std::vector{5'000}, {20'000, 3'000}, {30'000, 10'000, 4'000}}) {
        for (const int ms : places) {
            clock->seek(ms);
            letPass(200);
        }
        ASSERT_TRUE(waitFor([&] { return presenter->ns()->isReady(); }, 30'000));
        letPass(1000);
        // Narrower than the 2 seconds of standsAt(), because a stream that begins a second late
        // would pass there.
        EXPECT_NEAR(presenter->ns()->time(), clock->currentTime() / 1000.0 + 5, 0.5);
        letPass(4000);
    }
}

TEST_F(PlayedStreamsTest, waitForEachOther)
{
    recordWithOneKeyFrame(u"desktop"_s);
    enter();
    const auto desktop = make<OndemandDesktopSharingVideoComponentModel>();
    clock->changeScene(1);
    ASSERT_TRUE(comesTo(*presenter, 0) && comesTo(*desktop, 0));
    // The way to second 25 of the desktop's file is 25 seconds of film, more than 8 seconds on
    // this line even if it had the line to itself. The presenter's own file has no such way to go.
    client().link().setBytesPerSecond(threeTimesAsFastAsItPlays);
    clock->seek(25'000);
    letPass(3000);
    EXPECT_FALSE(desktop->ns()->isReady());
    ASSERT_TRUE(waitFor([&] { return desktop->ns()->isReady(); }, 20'000));
    letPass(1000);
    EXPECT_NEAR(presenter->ns()->time(), desktop->ns()->time(), 1);
    // The presenter was ready long before, and had he played on meanwhile he would be far beyond
    // 28 by now.
    EXPECT_LT(presenter->ns()->time(), 28);
    desktop->destroy();
}

TEST_F(PlayedStreamsTest, holdTheClockUpWhileTheNetworkFails)
{
    enter();
    slowDown();
    ASSERT_TRUE(comesTo(*presenter, 5));
    loseNetwork();
    ASSERT_TRUE(waitFor([&] { return clock->isWaiting(); }));
    EXPECT_FALSE(clock->isPlaying());
    const int stoppedAt = clock->currentTime();
    // The presenter is 5 seconds ahead: if his picture stops at second 12, the clock has to stand
    // near 7000.
    EXPECT_NEAR(stoppedAt, presenter->ns()->time() * 1000 - 5000, 700) << "where the picture stopped";
    letPass(200);
    EXPECT_EQ(clock->currentTime(), stoppedAt);

    // The hosts stay unreachable here, so it is the old connection that has to carry on.
    service.play("the recordings recovers");
    EXPECT_TRUE(waitFor([&] { return clock->isPlaying(); }));
    EXPECT_TRUE(comesTo(*presenter, 5));
    EXPECT_LT(clock->currentTime(), stoppedAt + 5000);

    constexpr int allIsPlayedMs = 12'000;  // of what is held
    loseNetwork();
    ASSERT_TRUE(waitFor([&] { return clock->isWaiting(); }, allIsPlayedMs));
    // The clock is already waiting when the viewer pauses it. The end of the wait must not undo
    // his pause.
    clock->pause();
    service.play("the recordings recovers");
    letPass(200);
    EXPECT_FALSE(clock->isPlaying()) << "the viewer has paused it";
}

/// Whatever becomes of the old connection: systems repeat lost bytes ever later, and servers drop who is away.
TEST_F(PlayedStreamsTest, goOnWhereTheyStoppedAsSoonAsTheNetworkIsBack)
{
    enter();
    slowDown();
    for (const bool isDropped : {false, true}) {
        SCOPED_TRACE(isDropped);
        ASSERT_TRUE(comesTo(*presenter, 5));
        loseNetwork();
        ASSERT_TRUE(waitFor([&] { return clock->isWaiting(); }, 30'000));
        const int stoppedAt = clock->currentTime();
        // Long enough that the old connection is no longer of use, whether or not the server drops
        // it.
        letPass(40'000);
        EXPECT_TRUE(clock->isWaiting());
        if (isDropped)
            service.play("the recordings hangs up");
        // Only the hosts come back, and the old connection is left silent. Playing within 4
        // seconds therefore takes a new one, also in the turn without a hang-up.
        hosts.areAllUnreachable = false;
        EXPECT_TRUE(waitFor([&] { return clock->isPlaying(); }, 4000));
        slowDown();
        letPass(1000);
        EXPECT_TRUE(standsAt(*presenter, 5));
        EXPECT_LT(clock->currentTime(), stoppedAt + 5000);
    }
}

TEST_F(PlayedStreamsTest, goOnWhereTheyWereWhenTheDeviceFellAsleep)
{
    enter();
    for (const bool isDropped : {false, true}) {
        SCOPED_TRACE(isDropped);
        ASSERT_TRUE(comesTo(*presenter, 5));
        if (isDropped)
            service.play("the recordings hangs up");
        const int stoppedAt = clock->currentTime();
        // These 30 seconds must not count for the clock: 5 seconds are played afterwards, and it
        // may have gained less than 7.
        sleep(30);
        letPass(5000);
        EXPECT_TRUE(clock->isPlaying());
        EXPECT_TRUE(standsAt(*presenter, 5));
        EXPECT_LT(clock->currentTime(), stoppedAt + 7000);
    }
}

/// It is enough for them on the average.
TEST_F(PlayedStreamsTest, playOnWhileALineSlumps)
{
    // What a 3G line carried each second in a train, in kbit/s, from Riiser, Vigmostad, Griwodz and Halvorsen,
    // "Commute path bandwidth traces from 3G networks", 2013
    constexpr int line[] = {1820, 2006, 1832, 1546, 1975, 1741, 1696, 1819, 1360, 1360, 1266, 1224, 1166, 1091,
                            1493, 1493, 1156, 917,  1232, 1232, 1196, 1143, 1231, 1260, 1309, 1309, 1095, 1163,
                            764,  764,  764,  536,  536,  536,  560,  560,  560,  573,  573,  502,  502,  502,
                            473,  473,  473,  474,  474,  474,  474,  474,  474,  321,  321,  321,  321,  390};
    watchAJourney();
    double silentMs = 0;
    // The film needs 800 kbit/s. The line carries about 950 on average over its 56 seconds, but
    // only about 500 in the last 28, so what comes early has to be kept for later. A kbit/s is 125
    // bytes per second.
    for (const int kbitPerSecond : line) {
        client().link().setBytesPerSecond(kbitPerSecond * 125);
        silentMs += silentMsIn(1000);
    }
    // The first scene ends after 40 of the 56 seconds, so the change falls into the slump, and the
    // stream can't afford to drop what it holds there.
    EXPECT_EQ(clock->currentScene(), 1);
    EXPECT_LT(silentMs, 1000);
}

/// He sees them up to two seconds behind the clock from then on.
TEST_F(PlayedStreamsTest, keepWhatTheyHoldForTheNextSceneAlsoAfterTheViewerHasSought)
{
    watchAJourney();
    clock->seek(9'990);
    ASSERT_TRUE(waitFor([&] { return clock->currentScene() == 1; }, 40'000));
    letPass(100);
    // Had the stream been opened anew or sent elsewhere at the change, it could hardly hold 30
    // seconds only 100 ms later.
    EXPECT_GT(presenter->ns()->bufferLength(), 30);
}

/// As a phone's page that doesn't show him.
TEST_F(PlayedStreamsTest, areHeardOnWhenNobodyLooksAnyMore)
{
    enterOnCdn();
    // That is 880 kbit/s.
    lineOfStreams().setBytesPerSecond(110'000);
    letPass(15'000);
    for (int turn = 0; turn < 3; ++turn) {
        presenter->setStaticReceiveVideo(false);
        // Going away must not cost a single step of sound, even though the stream changes to the
        // lower resolution. On the way back a gap of under a second is allowed.
        EXPECT_EQ(silentMsIn(10'000), 0) << "away";
        EXPECT_EQ(presenter->currentResolution(), 240);
        presenter->setStaticReceiveVideo(true);
        EXPECT_LT(silentMsIn(10'000), 1000) << "back";
    }
}

TEST_F(PlayedStreamsTest, areSeenAsWellAsBeforeByWhoTurnsBackToThem)
{
    // Measures the picture that is really shown, since the chosen resolution may already be
    // another while the old picture still stands.
    const auto height = [this] { return presenter->ns()->pictures()->picture()->size().height(); };
    enterOnCdn();
    letPass(20'000);
    ASSERT_EQ(height(), 360);
    presenter->setStaticReceiveVideo(false);
    letPass(10'000);
    presenter->setStaticReceiveVideo(true);
    letPass(2000);
    // Only 2 seconds after his return: the viewer must not have to climb from 240 to 360 once
    // more.
    EXPECT_EQ(height(), 360);
}

TEST_F(PlayedStreamsTest, areThereAtOnceWhenTheirPictureIsSwitchedOnInAnotherResolution)
{
    enterOnCdn();
    presenter->switchToStreamResolution(360);
    lineOfStreams().setBytesPerSecond(180'000);
    letPass(20'000);
    presenter->setStaticReceiveVideo(false);
    letPass(10'000);
    presenter->setStaticReceiveVideo(true);
    // Follows at once, so that the picture is switched on and the file is changed in the same
    // moment. Both together may cost less than 500 ms of sound.
    presenter->switchToStreamResolution(240);
    EXPECT_LT(silentMsIn(3000), 500);
    EXPECT_TRUE(standsAt(*presenter, 0));
    EXPECT_EQ(presenter->ns()->pictures()->picture()->size().height(), 240);
}

/// Without a connection there is no stream of another file.
TEST_F(PlayedStreamsTest, areWaitedForWhereverTheViewerGoesWithoutNetwork)
{
    struct Case {
        const char* what;
        std::function<void()> go;
        double ahead;
    };
    // Each case starts where the one before has ended, so their order counts. The first goes to
    // scene 1, where nothing is ahead; the second stays there; the third returns to scene 0 with
    // its 5 seconds, still at double speed.
    const Case cases[] = {
        {"to another chapter", [this] { clock->changeScene(1, 3000); }, 0},
        {"faster", [this] { doubleSpeed(); }, 0},
        {"back", [this] { clock->changeScene(0, 25'000); }, 5},
    };
    enter();
    ASSERT_TRUE(comesTo(*presenter, 5));
    for (const auto& [what, go, ahead] : cases) {
        SCOPED_TRACE(what);
        loseNetwork();
        ASSERT_TRUE(waitFor([&] { return clock->isWaiting(); }));
        // Now the connection is gone for good and can't be replaced, so the stream that go() asks
        // for can't be opened.
        service.play("the recordings hangs up");
        letPass(1000);
        go();
        // A move ends the wait at first; the clock then has to find out again that nothing comes,
        // and may gain less than a second until it does.
        ASSERT_TRUE(clock->isPlaying());
        const int wentTo = clock->currentTime();
        letPass(10'000);
        EXPECT_TRUE(clock->isWaiting());
        EXPECT_LT(clock->currentTime(), wentTo + 1000);
        hosts.areAllUnreachable = false;
        EXPECT_TRUE(waitFor([&] { return clock->isPlaying(); }));
        EXPECT_TRUE(comesTo(*presenter, ahead));
        EXPECT_LT(clock->currentTime(), wentTo + 15'000);
    }
}

/// It is over before anybody knows of it, but nothing is held yet of another file.
TEST_F(PlayedStreamsTest, beginWhereTheViewerWentThoughTheNetworkWasAwayForAMoment)
{
    enter();
    ASSERT_TRUE(comesTo(*presenter, 5));
    for (const bool isFaster : {true, false}) {
        SCOPED_TRACE(isFaster);
        // Only this connection goes quiet. The hosts stay reachable, and it speaks again after 6
        // seconds.
        client().link().fallSilent();
        if (isFaster)
            doubleSpeed();
        else
            clock->changeScene(1, 3000);
        const int wentTo = clock->currentTime();
        letPass(6000);
        EXPECT_LT(clock->currentTime(), wentTo + 3500);
        client().link().speakAgain();
        // The first turn stays in scene 0 and the second goes to scene 1, hence 5 and 0.
        EXPECT_TRUE(comesTo(*presenter, isFaster ? 5 : 0));
        EXPECT_LT(clock->currentTime(), wentTo + 6000);
        EXPECT_TRUE(clock->isPlaying());
    }
}

/// What the server had sent before the outage comes first.
TEST_F(PlayedStreamsTest, areWaitedForAlsoWhereTheAnswerComesLongAfterTheNetworkIsBack)
{
    // Just above the 58'000 bytes per second that the film needs, so that what is already on its
    // way takes long to come through.
    constexpr double littleFasterThanItPlays = 60'000;
    recordWithOneKeyFrame(u"anna"_s);
    enter();
    ASSERT_TRUE(comesTo(*presenter, 5));
    client().link().setBytesPerSecond(littleFasterThanItPlays);
    letPass(3000);
    loseNetwork();
    letPass(1000);
    doubleSpeed();
    const int wentTo = clock->currentTime();
    letPass(14'000);
    hosts.areAllUnreachable = false;
    // The old connection goes on as well and delivers first what had piled up in it; the answer
    // about the other file comes behind that.
    client().link().speakAgain();
    ASSERT_TRUE(waitFor([&] { return presenter->ns()->isReady(); }, 20'000));
    // Measured from the change of speed over the outage and the late answer: in more than 14
    // seconds the clock may gain less than one.
    EXPECT_LT(clock->currentTime(), wentTo + 1000);
}

/// Though what is held of the old place could be played on.
TEST_F(PlayedStreamsTest, areWaitedForAtThePlaceThatTheViewerWantsToSee)
{
    enter();
    ASSERT_TRUE(comesTo(*presenter, 5));
    // Lets the stream gather some film of the old place, which has to be ignored after the seek.
    letPass(2000);
    loseNetwork();
    clock->seek(10'000);
    letPass(20'000);
    EXPECT_TRUE(clock->isWaiting());
    // The clock belongs near the place that was sought, a little later at most, and not where the
    // old film would have taken it.
    EXPECT_NEAR(clock->currentTime(), 11'000, 1500);
}

/// Who can't be reached is tried again; who says no is not.
TEST_F(PlayedStreamsTest, endWhenTheServerTurnsTheViewerDownAfterAnOutage)
{
    using Failed = ConnectOndemandErrorEvent;
    testing::Heard told(*OndemandCore::getInstance(),
                        {Failed::DID_PROTOCOL_ERROR_ON_CENTER_SERVER, Failed::DID_CONNECT_ERROR_ON_STREAMING_SERVER,
                         OndemandCoreEvent::DID_ILLEGAL_DISCONNECT_FROM_STREAMING_SERVER});
    auto& server = service.server().application("recordings");
    enter();
    for (const char* code : {"NetConnection.Connect.Rejected", "NetConnection.Connect.InvalidApp",
                             "NetConnection.Connect.AppShutdown", "NetConnection.Connect.Unheard"}) {
        SCOPED_TRACE(code);
        ASSERT_TRUE(comesTo(*presenter, 5));
        loseNetwork();
        letPass(10'000);
        // First the server can be reached but hangs up without an answer. That isn't a refusal, so
        // it has to be tried on and nothing may be told.
        service.play("the recordings hangs up\nthe recordings hangs up at connect");
        hosts.areAllUnreachable = false;
        letPass(5000);
        EXPECT_EQ(told, QStringList());
        service.play("the recordings recovers");
        // Now it answers, and with a no. Each of the codes has to end the attempts, also one that
        // the player doesn't know.
        server.admit = [&](const auto&) { throw service::Refusal{Value::record({{"code", code}})}; };
        ASSERT_TRUE(waitFor([&] { return !told.isEmpty(); }));
        server.admit = {};
        // Time enough for a further attempt or a second message, if there were any; exactly one
        // message is expected.
        letPass(11'000);
        EXPECT_EQ(told.take(), QStringList(Failed::DID_CONNECT_ERROR_ON_STREAMING_SERVER));
        EXPECT_EQ(connectedClients(), 0) << "it tries on";
        // The visit is over, so the next turn enters anew. The server has to admit again before
        // that, which is why admit was emptied above.
        presenter->destroy();
        movie->destroy();
        watch();
    }
}

/// Also one that has once left an order unanswered.
TEST_F(PlayedStreamsTest, endWhenTheServerWishesSo)
{
    testing::Heard told(*OndemandCore::getInstance(),
                        {OndemandCoreEvent::DID_ILLEGAL_DISCONNECT_FROM_STREAMING_SERVER});
    enter();
    ASSERT_TRUE(comesTo(*presenter, 5));
    auto& recordings = service.server().application("recordings");
    // Refuses one seek and then removes itself, so that a repeated one gets through.
    recordings.onCommand = [&](auto&, const QString& command) {
        if (command != u"seek")
            return;
        recordings.onCommand = {};
        throw service::Refusal{};
    };
    clock->seek(15'000);
    letPass(20'000);
    ASSERT_TRUE(standsAt(*presenter, 5));
    // The line is in order this time and the stream plays, so the hang-up is the server's own wish
    // and has to be told once. After an outage it would be taken as a reason to connect again.
    service.play("the recordings hangs up");
    letPass(1000);
    EXPECT_EQ(told.take().size(), 1);
}

/// Servers hang up on who asks for something while all that they have sent is stuck: he hears of it behind all that.
TEST_F(PlayedStreamsTest, goOnAfterAnOutageInWhichTheViewerPaused)
{
    const testing::Heard told(*OndemandCore::getInstance(),
                              {OndemandCoreEvent::DID_ILLEGAL_DISCONNECT_FROM_STREAMING_SERVER});
    recordWithOneKeyFrame(u"anna"_s);
    enter();
    for (const bool playsOnMeanwhile : {true, false}) {
        SCOPED_TRACE(playsOnMeanwhile);
        // Both turns begin at the same place, second 10 of the file, whatever the turn before has
        // left.
        clock->seek(5000);
        ASSERT_TRUE(comesTo(*presenter, 5));
        client().link().setBytesPerSecond(threeTimesAsFastAsItPlays);
        letPass(3000);
        loseNetwork();
        letPass(4000);
        // The order goes into a line that carries nothing, behind all that is stuck there.
        clock->pause();
        letPass(1000);
        if (playsOnMeanwhile)
            clock->start();
        letPass(8000);
        hosts.areAllUnreachable = false;
        client().link().speakAgain();
        letPass(15'000);
        EXPECT_EQ(told, QStringList());
        // In the first turn the clock has been started before; starting it again must change
        // nothing.
        clock->start();
        EXPECT_TRUE(comesTo(*presenter, 5));
        EXPECT_TRUE(clock->isPlaying());
    }
}

TEST_F(PlayedStreamsTest, holdNobodyUpWhenTheyHaveNothingToSend)
{
    enter();
    ASSERT_TRUE(comesTo(*presenter, 5));
    testing::Heard heard(*clock, {OndemandTimelineManagerEvent::DID_PAUSE_TIMELINE});
    // The server ends the streams but keeps the connection, so silence here doesn't mean an
    // outage.
    for (const auto& stream : client().streams())
        stream->close();
    ASSERT_TRUE(waitFor([&] { return presenter->ns()->secondsOfSilence() > 10; }, 11'000));
    // Over 10 seconds of silence the clock must not have paused even once.
    EXPECT_EQ(heard, QStringList());
}

/// Also while it would rest.
TEST_F(PlayedStreamsTest, holdNobodyUpForLongWhenTheOnlyFileIsMissing)
{
    service::RecordedSeminar seminar;
    seminar.movie = {{"movie", 40}};
    seminar.scene(50).movie(0, service::RecordedScene::Plays);
    seminar.scene(50).movie(0, service::RecordedScene::Paused, 5);
    // The movie is listed, but makeStreams() is not called, so the server has no file for it.
    // Scene 0 would play it and scene 1 would let it rest at its second 5.
    service.library().add(u"streams"_s, seminar);
    ASSERT_TRUE(logsIn(u"streams"_s));
    watch();
    for (const int scene : {0, 1}) {
        SCOPED_TRACE(scene);
        clock->changeScene(scene);
        letPass(12'000);
        EXPECT_GT(clock->currentTime(), 2000);
        const auto questions = client().calls(u"createStream"_s).size();
        letPass(4000);
        // One more attempt in 4 seconds is accepted, but not a steady row of them.
        EXPECT_LE(client().calls(u"createStream"_s).size(), questions + 1) << "it is asked for ever";
    }
}

/// However little has come by then.
TEST_F(PlayedStreamsTest, leaveTheirServerInPeaceWhileTheViewerPauses)
{
    enter();
    ASSERT_TRUE(comesTo(*presenter, 5));
    slowDown(700);
    clock->seek(20'000);
    clock->pause();
    letPass(10'000);
    // Makes sure of the case that is meant: so little is held that a playing clock might well have
    // reason to wait.
    ASSERT_LT(presenter->ns()->bufferLength(), 3);
    const auto questions = client().calls(u"createStream"_s).size();
    letPass(60'000);
    // A pause looks like silence too, but in a whole minute it may lead to two new streams at
    // most.
    EXPECT_LE(client().calls(u"createStream"_s).size(), questions + 2);
}

/// As a shared desktop is on which nothing moves, or whose picture nobody looks at.
TEST_F(PlayedStreamsTest, areWaitedForWhereTheNetworkWentThoughOneHasLongBeenQuiet)
{
    enter();
    recordWithOneKeyFrame(u"ben"_s);
    // The presenter's file needs 464 kbit/s, so this line lets little pile up, and an outage is
    // felt soon.
    slowDown(600);
    const auto desktop = make<OndemandDesktopSharingVideoComponentModel>();
    clock->changeScene(1);
    ASSERT_TRUE(comesTo(*presenter, 0) && comesTo(*desktop, 0));
    // Only the desktop goes quiet, and for good; the presenter plays on over the same connection.
    for (const auto& stream : client().streams()) {
        if (stream->name() == u"qbox/desktop")
            stream->close();
    }
    letPass(10'000);
    // A short outage comes first and passes. The desktop stays silent after it as well, which must
    // not hide the real outage that follows.
    client().link().fallSilent();
    letPass(6000);
    client().link().speakAgain();
    slowDown(600);
    letPass(8000);
    EXPECT_TRUE(clock->isPlaying());
    const int lostAt = clock->currentTime();
    loseNetwork();
    EXPECT_TRUE(waitFor([&] { return clock->isWaiting(); }, 20'000));
    // Waiting must not throw the clock back by more than a second either.
    EXPECT_GT(clock->currentTime(), lostAt - 1000);
    desktop->destroy();
}

/// A still desktop lacks nothing in an outage that the others can bridge.
TEST_F(PlayedStreamsTest, playOnWhatTheyHoldInAnOutageWhereNothingMoves)
{
    enter();
    slowDown();
    recordDesktop(u"lt(t,10)+gt(t,45)"_s);
    const auto desktop = make<OndemandDesktopSharingVideoComponentModel>();
    clock->changeScene(1);
    // Lies in the gap from 10 to 45, where the desktop has no frames to send.
    clock->seek(15'000);
    ASSERT_TRUE(comesTo(*presenter, 0));
    letPass(5000);
    const int lostAt = clock->currentTime();
    loseNetwork();
    letPass(8000);
    // The presenter's film lasts for these 8 seconds, so the clock has to run through them in
    // full, and only then wait where he stops.
    EXPECT_NEAR(clock->currentTime(), lostAt + 8000, 500);
    EXPECT_TRUE(waitFor([&] { return clock->isWaiting(); }, 20'000));
    EXPECT_NEAR(clock->currentTime(), presenter->ns()->time() * 1000, 700) << "where the picture stopped";
    desktop->destroy();
}

/// As a shared desktop is most of the time.
TEST_F(PlayedStreamsTest, holdNobodyUpWhereNothingMovesAndShowWhatWasSeenLast)
{
    struct Place {
        int ms;
        int seenMs;
    };
    constexpr int none = -1;
    // Each place pairs a seek with the time of the frame that has to be seen soon after it. With
    // frames up to 9.8 s, a seek to 25'000 shows 9800. With every 20th frame, one each 4 seconds,
    // a seek to 26'000 shows 24'000. Before the first frame nothing is to be seen, also after a
    // later place has been shown.
    const struct {
        const char* name;
        QString moves;
        std::vector<Place> places;
    } films[] = {
        {"moves at first and at the end",
         u"lt(t,10)+gt(t,45)"_s,
         {{25'000, 9800}, {5000, 6600}, {30'000, 9800}, {12'000, 9800}}},
        {"moves now and then", u"not(mod(n,20))"_s, {{26'000, 24'000}, {7000, 4000}, {39'000, 36'000}}},
        {"begins late", u"gt(t,15)"_s, {{5000, none}, {20'000, 21'600}, {8000, none}}},
    };
    enter();
    for (const auto& [name, moves, places] : films) {
        SCOPED_TRACE(name);
        recordDesktop(moves);
        const auto desktop = make<OndemandDesktopSharingVideoComponentModel>();
        clock->changeScene(1);
        for (const auto& [ms, seenMs] : places) {
            SCOPED_TRACE(ms);
            letPass(3000);
            clock->seek(ms);
            letPass(1200);
            // Of 1200 ms more than 200 must have been played, so the clock may stand for a second
            // at most.
            EXPECT_GT(clock->currentTime(), ms + 200) << "it stood still for longer than a second";
            const auto sees = [&, seenMs = seenMs] {
                // The frame's timestamp tells which one is shown, in milliseconds of the file.
                const auto picture = desktop->ns()->pictures()->picture();
                return (picture ? picture->frame().best_effort_timestamp : none) == seenMs;
            };
            EXPECT_TRUE(waitFor(sees, 1000));
            clock->pause();
            letPass(1000);
            clock->start();
            letPass(1000);
            // The clock had already gained 200 ms, and the second after the pause has to count
            // almost in full.
            EXPECT_GT(clock->currentTime(), ms + 1150) << "likewise when it is played on";
            EXPECT_TRUE(standsAt(*presenter, 0));
        }
        desktop->destroy();
    }
}

/// After an outage it may be another one.
TEST_F(PlayedStreamsTest, holdNobodyUpWhereNothingMovesAlsoOnceTheirServerLeavesPingsUnanswered)
{
    enter();
    recordDesktop(u"lt(t,10)+gt(t,45)"_s);
    const auto desktop = make<OndemandDesktopSharingVideoComponentModel>();
    clock->changeScene(1);
    const auto expectNoStand = [this] {
        // Both places lie between 10 and 45, where the desktop is still. Of 2 seconds the clock
        // has to play more than one.
        for (const int ms : {25'000, 15'000}) {
            SCOPED_TRACE(ms);
            letPass(3000);
            clock->seek(ms);
            letPass(2000);
            EXPECT_GT(clock->currentTime(), ms + 1000);
        }
    };
    expectNoStand();
    loseNetwork();
    clock->seek(25'000);
    ASSERT_TRUE(waitFor([&] { return clock->isWaiting(); }));
    // Set while there is no network, so the server that is found afterwards behaves differently
    // from the one before. Silence can then no longer be explained by asking it.
    service.server().application("recordings").recordingCustoms.ignoresPing = true;
    hosts.areAllUnreachable = false;
    ASSERT_TRUE(comesTo(*presenter, 0));
    expectNoStand();
    desktop->destroy();
}

/// Each time it would be waited for.
TEST_F(PlayedStreamsTest, areNotSentAfterTheClockWhereNothingMovesToTheirEnd)
{
    enter();
    // The film ends at 60, so the second condition is never met and the frame at 9.8 s remains the
    // last.
    recordDesktop(u"lt(t,10)+gt(t,60)"_s);
    const auto desktop = make<OndemandDesktopSharingVideoComponentModel>();
    clock->changeScene(1);
    // From 5000 the clock runs over the last frame into the stillness; from 20'000 it starts
    // within it.
    for (const int ms : {5000, 20'000}) {
        SCOPED_TRACE(ms);
        clock->seek(ms);
        letPass(1000);
        // Listens only a second after the seek, so that its own notice isn't counted. Any later
        // one would mean that the stream was sent after the clock.
        testing::Heard heard;
        heard.listenTo<StatusEvent>(*desktop->ns(), {StatusEvent::netStatus}, &StatusEvent::code);
        letPass(14'000);
        EXPECT_FALSE(heard.contains(u"NetStream.Seek.Notify"_s));
        EXPECT_EQ(desktop->ns()->pictures()->picture()->frame().best_effort_timestamp, 9800);
    }
    desktop->destroy();
}

}  // namespace
}  // namespace aulivo

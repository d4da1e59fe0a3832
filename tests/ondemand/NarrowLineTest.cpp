#include <QTemporaryDir>

#include "ondemand/PlayedRecordingTest.h"
#include "ondemand/timeline/OndemandTimelineManager.h"
#include "ondemand/video/OndemandDesktopSharingVideoComponentModel.h"
#include "ondemand/video/OndemandPresenterVideoComponentModel.h"
#include "runtime/media/streams/PlayStream.h"
#include "runtime/rtmp/StatusEvent.h"
#include "service/media/TestMovie.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::waitFor;

/// Somebody who watches a recording over a line that is slower than its presenter and the camera beside him.
class NarrowLineTest : public PlayedRecordingTest {
protected:
    static constexpr int kbitPerSecond = 600;

    void record(const QString& name, int kbit, int appearsAt = 0)
    {
        const QString file = folder.filePath(name);
        const service::TestMovie film{.width = 160,
                                      .height = 120,
                                      .framesPerSecond = 10,
                                      .seconds = 120,
                                      .audioCodec = {},
                                      .options = {u"-g"_s, u"50"_s, u"-output_ts_offset"_s, QString::number(appearsAt)},
                                      .kbitPerSecond = kbit};
        film.save(file);
        service.server().application("recordings").setRecording(u"qbox/"_s + name, file);
    }
    void enter(int lineKbit, int cameraJoinsAt = 0)
    {
        record(u"anna"_s, kbitPerSecond * 2 / 3, presenterAppearsAt);
        if (isCameraThere)
            record(u"camera"_s, kbitPerSecond / 3);
        service::RecordedSeminar seminar;
        seminar.presenter = {{"anna", 120}};
        seminar.sharing = {{"camera", 120}};
        auto& scene = seminar.scene(120);
        scene.presents(0, u"Anna"_s);
        scene.sharesDesktop(cameraJoinsAt, true);
        service.library().add(u"streams"_s, seminar);
        ASSERT_TRUE(logsIn(u"streams"_s));
        ASSERT_EQ(entering(), OndemandCoreEvent::DID_COMPLETE_ONDEMAND);
        service.play(u"the network slows down to %1 kbit/s"_s.arg(lineKbit));
        presenter = make<OndemandPresenterVideoComponentModel>();
        camera = make<OndemandDesktopSharingVideoComponentModel>();
        OndemandCore::getInstance()->playStart();
    }

    /// For how long the clock stood still at once.
    double longestStandWithin(double ms)
    {
        constexpr double lookEachMs = 100;
        double standsMs = 0;
        double longestMs = 0;
        for (double left = ms; left > 0; left -= lookEachMs) {
            const int before = clock->currentTime();
            letPass(lookEachMs);
            standsMs = clock->currentTime() == before ? standsMs + lookEachMs : 0;
            longestMs = std::max(longestMs, standsMs);
        }
        return longestMs;
    }

    void expectToBeWaitedFor()
    {
        enter(kbitPerSecond * 3 / 4);
        const auto connections = server.clients().size();
        EXPECT_LE(longestStandWithin(60'000), 3000);
        EXPECT_EQ(server.clients().size(), connections);
        EXPECT_GT(clock->currentTime(), 30'000);
        EXPECT_NEAR(presenter->ns()->time(), clock->currentTime() / 1000.0, 1);
        EXPECT_NEAR(camera->ns()->time(), clock->currentTime() / 1000.0, 1);
    }

    bool isCameraThere = true;
    int presenterAppearsAt = 0;
    QTemporaryDir folder;
    service::RtmpApplication& server = service.server().application("recordings");
    std::shared_ptr<OndemandTimelineManager> clock = OndemandTimelineManager::getInstance();
    std::shared_ptr<OndemandPresenterVideoComponentModel> presenter;
    std::shared_ptr<OndemandDesktopSharingVideoComponentModel> camera;
};

/// Servers hang up on who asks for something else while much is on its way.
TEST_F(NarrowLineTest, isWaitedForAndNothingElseIsAskedFor)
{
    expectToBeWaitedFor();
}

TEST_F(NarrowLineTest, isWaitedForAlsoBesideAServerThatLeavesPingsUnanswered)
{
    server.recordingCustoms.ignoresPing = true;
    expectToBeWaitedFor();
}

/// Its system sends little at first, and twice as much each time that it has had an answer. Who played the first bit at
/// once would have nothing more for a while.
TEST_F(NarrowLineTest, isPlayedThroughOnceItBeginsWhereItsServerIsFarAway)
{
    constexpr int wayMs = 400;
    constexpr int firstKbit = 300;
    service.server().line().setLength(wayMs);
    enter(firstKbit);
    ASSERT_TRUE(waitFor([&] { return presenter->ns() && presenter->ns()->hasBegun(); }));
    testing::Heard heard;
    heard.listenTo<StatusEvent>(*presenter->ns(), {StatusEvent::netStatus}, &StatusEvent::code);
    for (int kbit = firstKbit; kbit < 10'000; kbit *= 2) {
        service.play(u"the network slows down to %1 kbit/s"_s.arg(kbit));
        letPass(2 * wayMs);
    }
    EXPECT_FALSE(heard.contains(u"NetStream.Buffer.Empty"_s));
    EXPECT_GT(clock->currentTime(), 2000);
}

/// He isn't ahead of slides and chat, though nobody can be sent after the clock while the line is busy.
TEST_F(NarrowLineTest, waitsForAPresenterWhoAppearsLater)
{
    presenterAppearsAt = 8;
    enter(kbitPerSecond / 3);
    camera->destroy();
    EXPECT_TRUE(waitFor([&] { return clock->currentTime() > 0; }, 4000));
    for (const double atMs : {5000, 20'000}) {
        letPass(atMs);
        EXPECT_NEAR(presenter->ns()->time(), clock->currentTime() / 1000.0, 0.5);
    }
}

/// The first answer about him waits behind what is underway of the presenter.
TEST_F(NarrowLineTest, playsOnWhenSomebodyJoinsThePresenter)
{
    constexpr int joinsAt = 6;
    enter(kbitPerSecond * 11 / 10, joinsAt);
    EXPECT_LE(longestStandWithin(30'000), 300);
    EXPECT_NEAR(camera->ns()->time(), clock->currentTime() / 1000.0 - joinsAt, 0.3);
}

/// The answer waits behind all that is on its way. Who asked again would hear it, and behind it that the server hangs
/// up.
TEST_F(NarrowLineTest, letsTheViewerSeekOnceItsAnswerHasCome)
{
    const testing::Heard told(*OndemandCore::getInstance(),
                              {OndemandCoreEvent::DID_ILLEGAL_DISCONNECT_FROM_STREAMING_SERVER});
    enter(kbitPerSecond / 5);
    camera->destroy();
    letPass(6000);
    clock->seek(30'000);
    letPass(60'000);
    EXPECT_EQ(told, QStringList());
    EXPECT_GT(clock->currentTime(), 31'000);
    EXPECT_NEAR(presenter->ns()->time(), clock->currentTime() / 1000.0, 1);
}

/// Its server counts from the first picture on. Who took it to have counted from the beginning would have the length of
/// the silence sent, too, and be thrown out.
TEST_F(NarrowLineTest, letsTheViewerSeekInTheSilenceBeforeThePresenterAppears)
{
    server.recordingCustoms.beginsAtNextKeyFrame = true;
    presenterAppearsAt = 12;
    enter(kbitPerSecond * 2);
    camera->destroy();
    const auto connections = server.clients().size();
    letPass(3000);
    clock->seek(30'000);
    EXPECT_LE(longestStandWithin(10'000), 2000);
    EXPECT_EQ(server.clients().size(), connections);
}

/// As some do whose answer finds no room behind all that is to be sent.
TEST_F(NarrowLineTest, goesOnWhereItsServerHangsUpOnWhoAsksWhetherItIsThere)
{
    constexpr qint64 mostBytesToSend = 200'000;
    const testing::Heard told(*OndemandCore::getInstance(),
                              {OndemandCoreEvent::DID_ILLEGAL_DISCONNECT_FROM_STREAMING_SERVER});
    int timesHungUp = 0;
    server.onCommand = [&](service::RtmpPeer& client, const QString& command) {
        if (command != u"createStream" || client.link().bytesToSend() < mostBytesToSend)
            return;
        ++timesHungUp;
        client.close();
    };
    enter(kbitPerSecond / 3);
    camera->destroy();
    letPass(60'000);
    EXPECT_GT(timesHungUp, 0);
    EXPECT_EQ(told, QStringList());
    EXPECT_GT(clock->currentTime(), 15'000);
}

/// Nothing is sent of the places in between.
TEST_F(NarrowLineTest, isSoonWhereTheViewerWantsToBeInTheEnd)
{
    enter(kbitPerSecond / 2);
    camera->destroy();
    letPass(12'000);
    for (const int second : {79, 90, 100, 12, 23}) {
        SCOPED_TRACE(second);
        for (const int place : {5, 42, second}) {
            clock->seek(place * 1000);
            letPass(1300);
        }
        const int from = clock->currentTime();
        EXPECT_TRUE(waitFor([&] { return clock->currentTime() > from; }, 12'000));
        letPass(8000);
    }

    for (const int place : {42, 5, 79}) {
        clock->seek(place * 1000);
        letPass(1300);
    }
    clock->pause();
    letPass(20'000);
    EXPECT_NEAR(presenter->ns()->time(), 79, 0.5) << "where it was paused";
}

/// While more than it needs is fetched, answers are late. That tells nothing of what isn't there.
TEST_F(NarrowLineTest, holdsNobodyUpForAFileThatIsMissing)
{
    isCameraThere = false;
    enter(kbitPerSecond * 4 / 5);
    EXPECT_LE(longestStandWithin(20'000), 1500);
    clock->seek(30'000);
    EXPECT_LE(longestStandWithin(20'000), 5000);
}

TEST_F(NarrowLineTest, hasStreamsComeBackFromWhereverAServerLeavesThem)
{
    enter(kbitPerSecond * 5 / 4);
    letPass(20'000);
    presenter->ns()->seek(100);
    letPass(20'000);
    EXPECT_NEAR(presenter->ns()->time(), clock->currentTime() / 1000.0, 2);
}

}  // namespace
}  // namespace aulivo

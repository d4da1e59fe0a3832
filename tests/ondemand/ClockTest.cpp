/*
 * Checks the playback clock by the events it sends. The fixture loads two scenes of 10 and 20
 * seconds and writes each event with the scene and time that the clock has at that moment. The
 * tests then start, pause, seek, change scenes or let time pass, and compare the list, so the
 * order of events counts as much as their presence.
 */
#include "data/recording/OndemandStartPositionData.h"
#include "ondemand/LoadedRecording.h"
#include "ondemand/loading/OndemandData.h"
#include "runtime/time/Schedule.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;

class ClockTest : public LoadedRecording {
protected:
    ClockTest()
    {
        service::RecordedSeminar seminar;
        seminar.scene(10);
        seminar.scene(20);
        load(seminar);
        // Listening begins after loading, so events from loading don't get into the lists.
        heard.listenTo<Clock>(
            *clock(),
            {Clock::DID_CHANGE_TIMELINE, Clock::WILL_CHANGE_SCENE, Clock::DID_CHANGE_SCENE, Clock::WILL_SEEK_TIMELINE,
             Clock::DID_SEEK_NEXT_TIMELINE, Clock::DID_SEEK_PREV_TIMELINE, Clock::DID_START_TIMELINE,
             Clock::DID_PAUSE_TIMELINE, Clock::DID_CHANGE_SPEED_PLAYBACK, Clock::DID_COMPLETE_PLAY_SCENE,
             Clock::DID_ERROR_CHANGE_SCENE, Clock::DID_ERROR_SEEK_TIMELINE},
            [](Clock& event) { return u"%1 %2:%3"_s.arg(event.type()).arg(event.scene()).arg(event.time()); });
    }

    testing::Heard heard;
};

TEST_F(ClockTest, tellsWhatWasAskedOfIt)
{
    clock()->start(OndemandStartPositionData());
    EXPECT_EQ(heard.take(), QStringList({"didChangeTimeline 0:0", "didStartTimeline 0:0"}));
    clock()->pause();
    clock()->pause();
    EXPECT_EQ(heard.take(), QStringList({"didPauseTimeline 0:0", "didPauseTimeline 0:0"}));
    // A seek pauses first, even when the clock is paused already, and starts it again at the end.
    // The event before the jump still tells the old time, the one after it the new time, and its
    // type says whether the jump went forth or back.
    clock()->seek(4000);
    EXPECT_EQ(heard.take(), QStringList({"didPauseTimeline 0:0", "willSeekTimeline 0:0", "didSeekNextTimeline 0:4000",
                                         "didStartTimeline 0:4000"}));
    clock()->seek(3000);
    EXPECT_EQ(heard.take(), QStringList({"didPauseTimeline 0:4000", "willSeekTimeline 0:4000",
                                         "didSeekPrevTimeline 0:3000", "didStartTimeline 0:3000"}));
    clock()->changeScene(1, 5000);
    EXPECT_EQ(heard.take(), QStringList({"didPauseTimeline 0:3000", "willChangeScene 0:3000", "didChangeScene 1:5000",
                                         "didChangeTimeline 1:5000", "didStartTimeline 1:5000"}));
    // The current moment, a negative time and one millisecond past the 20 seconds are all refused.
    // The pause has happened by then and no start follows, so the clock stays where it was,
    // paused.
    for (const int nowhere : {5000, -1, 20'001}) {
        clock()->seek(nowhere);
        EXPECT_EQ(heard.take(), QStringList({"didPauseTimeline 1:5000", "didErrorSeekTimeline 1:5000"})) << nowhere;
    }
    // Scenes count from 0, so with two of them 2 doesn't exist.
    clock()->changeScene(2);
    EXPECT_EQ(heard.take(), QStringList({"didPauseTimeline 1:5000", "didErrorChangeScene 1:5000"}));
    EXPECT_FALSE(clock()->isPlaying());
}

TEST_F(ClockTest, endsEachSceneOnce)
{
    clock()->start(OndemandStartPositionData());
    // Stops one millisecond short of the end, so that clear() removes the start and the next step
    // contains the end alone.
    letPass(9999);
    heard.clear();
    letPass(1000);
    EXPECT_EQ(heard.take(),
              QStringList({"didCompletePlayScene 0:10000", "didPauseTimeline 0:10000", "didChangeTimeline 0:10000"}));
    clock()->start();  // the play button at the end of a scene
    letPass(1000);
    EXPECT_EQ(heard.take(),
              QStringList({"didCompletePlayScene 0:10000", "didPauseTimeline 0:10000", "didChangeTimeline 0:10000"}));
}

TEST_F(ClockTest, keepsPaceAtEverySpeed)
{
    service::RecordedSeminar seminar;
    // Replaces the recording of the fixture with an hour, because 600'000 ms at 1.5 times the
    // speed need 900'000 ms of scene.
    seminar.scene(3600);
    load(seminar);
    letPass(30.0 * 24 * 3600 * 1000);  // the client has been open for a month
    clock()->start(OndemandStartPositionData());
    clock()->setPlayScale(1.5);
    letPass(600'000);
    EXPECT_NEAR(clock()->currentTime(), 900'000, 30) << "a frame or two, however many there were";
}

TEST_F(ClockTest, aSecondTickOfTheSameMomentLeavesTheTime)
{
    clock()->start(OndemandStartPositionData());
    clock()->setPlayScale(2);
    letPass(3000);
    for (int i = 0; i < 2; ++i) {
        // A frame without any time passing since the last one. 3000 ms at double speed made 6000,
        // and both extra frames must add nothing.
        Schedule::instance().dispatchEvent(Schedule::enterFrame);
        EXPECT_EQ(clock()->currentTime(), 6000);
    }
}

TEST_F(ClockTest, seeksBeforeItsFirstStartInALoadedRecordingOnly)
{
    // Before the first start there is no pause to report, and the seek itself sets the clock
    // going.
    clock()->seek(1000);
    EXPECT_EQ(heard.take(),
              QStringList({"willSeekTimeline 0:0", "didSeekNextTimeline 0:1000", "didStartTimeline 0:1000"}));
    // Resets the clock and empties the recording, so the same seek that worked above now fails and
    // leaves the clock paused.
    clock()->init();
    OndemandData::getInstance()->init();
    clock()->seek(1000);
    EXPECT_EQ(heard.take(), QStringList({"didPauseTimeline 0:0", "didErrorSeekTimeline 0:0"}));
    EXPECT_FALSE(clock()->isPlaying());
}

}  // namespace
}  // namespace aulivo

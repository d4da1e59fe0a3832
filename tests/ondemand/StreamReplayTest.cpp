#include <random>

#include "data/recording/OndemandRecDataConfiguration.h"
#include "data/recording/OndemandStartPositionData.h"
#include "data/recording/SpeedPlaybackModel.h"
#include "ondemand/LoadedRecording.h"
#include "ondemand/video/OndemandPresenterVideoComponentModel.h"
#include "ondemand/video/OndemandVideoAvatarComponentModel.h"
#include "ondemand/video/OndemandVideoDataManager.h"
#include "runtime/encoding/Json.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;

using Recorded = OndemandVideoDataManagerEvent;

// Holds the manager and the notes of its events, both of which stay empty until a test calls
// follow().
class StreamReplayTest : public LoadedRecording {
protected:
    // The tests call this after load() and before the clock enters a scene, so that the first
    // update is heard too.
    void follow()
    {
        manager = OndemandVideoDataManager::getInstance();
        heard.listenTo<Recorded>(
            *manager,
            {Recorded::DID_UPDATE_PRESENTER_STREAM, Recorded::DID_SEEK_PRESENTER_STREAM,
             Recorded::DID_UPDATE_SPEAKER_STREAM, Recorded::DID_SEEK_SPEAKER_STREAM,
             Recorded::DID_UPDATE_SHARING_STREAM, Recorded::DID_SEEK_SHARING_STREAM, Recorded::DID_UPDATE_MOVIE_STREAM,
             Recorded::DID_SEEK_MOVIE_STREAM, Recorded::DID_PAUSE_MOVIE_STREAM, Recorded::DID_UPDATE_PRESENTER_UID},
            [this](Recorded& event) {
                // Read while the event is being sent, so it shows what a listener would get at
                // that moment. A position of 0 is left out of the text: an update without a number
                // means that the stream has ended, or stands at its very beginning.
                const double second = secondOf(event.type());
                return second == 0 ? event.type() : u"%1 %2"_s.arg(event.type()).arg(second);
            });
    }

    /// Where the stream that an event is about stands in its file.
    [[nodiscard]] double secondOf(const QString& type) const
    {
        // The end of the event's name decides which position is asked for. Pauses and changes of
        // uid have none, and whatever remains is about the movie.
        const int now = clock()->currentTime();
        if (type.endsWith(u"PresenterStream"))
            return manager->getSeekPresenterSec(now);
        if (type.endsWith(u"SpeakerStream"))
            return manager->getSeekSpeakerSec(now);
        if (type.endsWith(u"SharingStream"))
            return manager->getSeekSharingSec(now);
        return type.contains(u"Pause") || type.endsWith(u"Uid") ? 0 : manager->getSeekMovieSec(now);
    }

    static service::RecordedSeminar seminar()
    {
        service::RecordedSeminar seminar;
        // The place in the list is the stream number: 0 is anna, 1 is ben. Each file lasts 600 s,
        // well beyond the scenes of 100 s.
        seminar.presenter = {{"anna", 600}, {"ben", 600}};
        seminar.audience = {{"carla", 600}};
        seminar.sharing = {{"desktop", 600}};
        seminar.movie = {{"the_movie", 600}};
        seminar.speeds = {1, 2};
        return seminar;
    }

    std::shared_ptr<OndemandVideoDataManager> manager;
    testing::Heard heard;
};

TEST_F(StreamReplayTest, namesEachStreamAndItsSecond)
{
    auto recorded = seminar();
    auto& scene = recorded.scene(100);
    // The last number is the second of the file at which the stream sets in, so 10 s into the
    // scene the file stands at 12.
    scene.presents(0, u"Anna"_s, 0, 2);
    scene.speaks(20, u"Carla"_s);
    scene.sharesDesktop(30);
    scene.closesDesktop(40);
    scene.movie(50, service::RecordedScene::Plays, 5);
    scene.movie(60, service::RecordedScene::Paused, 15);
    scene.stopsSpeaking(70);
    // Anna's stream has reached 2 + 80 = 82 by then, so the picture runs on without a break and
    // only the uid changes.
    scene.presents(80, u"Ben"_s, 0, 82);  // on the same stream
    scene.stopsPresenting(90);
    load(recorded);
    follow();
    clock()->changeScene(0);
    EXPECT_EQ(heard.take(), QStringList({"didUpdatePresenterStream 2"}));
    clock()->seek(10'000);
    EXPECT_EQ(heard.take(), QStringList({"didSeekPresenterStream 12"}));
    // Desktop 35 - 30 = 5, presenter 2 + 35 = 37, speaker 35 - 20 = 15. The presenter was there
    // before, so that is a seek and the other two are updates.
    clock()->seek(35'000);
    EXPECT_EQ(heard.take(),
              QStringList({"didUpdateSharingStream 5", "didSeekPresenterStream 37", "didUpdateSpeakerStream 15"}));
    // The movie started at its second 5, five seconds ago, hence 10. The desktop closed at 40 s,
    // so its update has no number.
    clock()->seek(55'000);
    EXPECT_EQ(heard.take(), QStringList({"didUpdateMovieStream 10", "didUpdateSharingStream",
                                         "didSeekPresenterStream 57", "didSeekSpeakerStream 35"}));
    // Paused at 15, the movie stays there however far the clock goes, and each jump repeats both
    // the seek and the pause.
    clock()->seek(65'000);
    EXPECT_EQ(heard.take(), QStringList({"didSeekMovieStream 15", "didPauseMovieStream", "didSeekPresenterStream 67",
                                         "didSeekSpeakerStream 45"}));
    clock()->seek(85'000);
    EXPECT_EQ(heard.take(), QStringList({"didSeekMovieStream 15", "didPauseMovieStream", "didUpdatePresenterUid",
                                         "didSeekPresenterStream 87", "didUpdateSpeakerStream"}));
    EXPECT_EQ(manager->presenterUserData()->uid, u"Ben"_s);
    clock()->seek(95'000);
    EXPECT_EQ(heard.take(), QStringList({"didSeekMovieStream 15", "didPauseMovieStream", "didUpdatePresenterStream"}));
    EXPECT_TRUE(manager->presenterUserData()->pid.isEmpty());
}

/// Else whoever made room for it would never come back.
TEST_F(StreamReplayTest, tellsOfTheEndOfAMovieWhoseFileIsMissing)
{
    auto recorded = seminar();
    // The events of the movie stay in the recording; only its file is gone. Its start is still
    // told, at second 5, and so is its end.
    recorded.movie.clear();
    auto& scene = recorded.scene(100);
    scene.presents(0, u"Anna"_s);
    scene.movie(10, service::RecordedScene::Plays);
    scene.movie(20, service::RecordedScene::Gone);
    load(recorded);
    follow();
    clock()->changeScene(0, 15'000);
    EXPECT_EQ(heard.take(), QStringList({"didUpdateMovieStream 5", "didUpdatePresenterStream 15"}));
    clock()->seek(25'000);
    EXPECT_EQ(heard.take(), QStringList({"didUpdateMovieStream", "didSeekPresenterStream 25"}));
}

TEST_F(StreamReplayTest, takesTheFilesOfAnotherSpeedAtTheSameMoment)
{
    auto recorded = seminar();
    auto& scene = recorded.scene(100);
    scene.presents(0, u"Anna"_s);
    // Switches the picture off at 5 s; the new files must not switch it on again.
    scene.hides(5, u"presenter_0"_s);
    load(recorded);
    const auto model = make<OndemandPresenterVideoComponentModel>();
    follow();
    clock()->changeScene(0, 40'000);
    clock()->pause();
    EXPECT_EQ(manager->presenterUserData()->pid, u"qbox/anna"_s);
    // Drops what the start and the pause have told, so that only the change of speed is checked.
    heard.clear();
    const auto speeds = SpeedPlaybackModel::getInstance();
    // The files are exchanged before the clock changes its pace. Both steps together may cause
    // just one update.
    model->switchSpeedStream(speeds->getSpeedPlaybackData(1)->presenterStreamDatas,
                             speeds->getSpeedPlaybackData(2)->presenterStreamDatas);
    clock()->setPlayScale(2);
    // Still 40, not 20: positions are in seconds of the recording, not of the faster file.
    EXPECT_EQ(heard.take(), QStringList({"didUpdatePresenterStream 40"}));
    EXPECT_EQ(manager->presenterUserData()->pid, u"qbox/anna_x2"_s);
    EXPECT_TRUE(manager->presenterUserData()->isVideoOffMode());
    // The clock was paused before the change and runs again after it.
    EXPECT_TRUE(clock()->isPlaying());
    model->destroy();
}

/// Against the plainest reading of the events: what was said last until then holds.
TEST_F(StreamReplayTest, knowsAfterAnyJumpWhoIsSeen)
{
    std::mt19937 random(3);  // failures must come back
    // Both ends are included: upTo(2) gives 0, 1 or 2.
    const auto upTo = [&](int most) { return std::uniform_int_distribution(0, most)(random); };
    struct Change {
        int atMs;
        int stream;  // -1: nobody
    };
    // Mirrors the first event below. As there is a change at 0, each moment has one that came
    // before it.
    std::vector<Change> changes = {{0, 0}};
    auto recorded = seminar();
    auto& scene = recorded.scene(100);
    scene.presents(0, u"0"_s, 0);
    // Steps of 1 to 9 s keep the changes in rising order with no two at the same time, which the
    // search below relies on.
    for (int at = 1 + upTo(4); at < 100; at += 1 + upTo(8)) {
        // The same stream may come twice in a row; its file then begins anew at 0.
        const int stream = upTo(2) - 1;
        changes.push_back({at * 1000, stream});
        if (stream < 0)
            scene.stopsPresenting(at);
        else
            scene.presents(at, QString::number(stream), stream);
    }
    load(recorded);
    follow();
    clock()->changeScene(0);
    for (int round = 0; round < 300; ++round) {
        const int ms = 1 + upTo(99'998);
        clock()->seek(ms);
        // Lets up to 1.5 s pass, so changes are also met while playing and not just by a jump.
        letPass(upTo(3) * 500);
        // Time that passes near the end can lead beyond the 100 s of the scene.
        const int now = std::min(clock()->currentTime(), 100'000);
        // The first change still to come; the one before it holds. A change at exactly this moment
        // has already happened. If none is left, the search gives the end, and the step back finds
        // the last change.
        const auto next = std::ranges::find_if(changes, [&](const Change& change) { return change.atMs > now; });
        const auto& holds = *std::prev(next);
        const QString pid = holds.stream < 0 ? QString() : holds.stream == 0 ? u"qbox/anna"_s : u"qbox/ben"_s;
        ASSERT_EQ(manager->presenterUserData()->pid, pid) << now;
        // With a change at 7 s and the clock at 9.5 s, the file stands at 2.5. Without a presenter
        // it is 0.
        ASSERT_EQ(manager->getSeekPresenterSec(now), pid.isEmpty() ? 0 : (now - holds.atMs) / 1000.0) << now;
    }
}

TEST_F(StreamReplayTest, knowsWhoStandsInForThePresenterInTheFirstSceneThatIsPlayed)
{
    auto recorded = seminar();
    recorded.scene(10).standsInAs(0, 2);
    recorded.scene(10).standsInAs(0, 3);
    recorded.scene(10);
    load(recorded);
    for (const auto& [scene, type] : {std::pair(0, 2), {1, 3}, {2, 1}}) {
        clock()->init();
        // Taken before the clock starts, so the model is there when the first scene comes.
        const auto avatar = OndemandVideoAvatarComponentModel::getInstance();
        clock()->start(OndemandStartPositionData(scene, 1000, OndemandStartPositionType::RESUME));
        EXPECT_EQ(avatar->presenterAvatarData()->type, type) << "scene " << scene;
        avatar->destroy();
    }
}

TEST_F(StreamReplayTest, readsFilesWithTheirContainers)
{
    // Sets the file lists directly, with no recording loaded. The entries below refer to them by
    // number or by name.
    OndemandDefine::createWithObject(
        json::parse(uR"({"stretchCoefficient": 1, "fsoPath": {}, "flvPath": {
            "presenter": [{"file": "a", "codec": "h264"}], "sharing": [{"file": "d", "codec": "h264"}],
            "movie": [{"file": "intro_10", "codec": "h264"}, {"file": "intro_1", "codec": "h264"},
                      {"file": "outro.flv"}]}})"_s));
    const auto event = [](const char* text) { return json::parse(QString::fromLatin1(text)); };
    EXPECT_EQ(OndemandVideoData(event("[101, 0, \"A\", \"presenter_0\"]")).streamName(), u"mp4:qbox/a.f4v"_s);
    // Numbers past the end of the list or below 0 give no name instead of reading outside it.
    EXPECT_EQ(OndemandVideoData(event("[101, 0, \"A\", \"presenter_1\"]")).streamName(), QString());
    EXPECT_EQ(OndemandVideoData(event("[101, 0, \"A\", \"presenter_-1\"]")).streamName(), QString());
    const OndemandDesktopSharingStatusData desktop(event("[107,0,\"D\",\"x\",1,1,0,0,1,1,\"1\",1,250]"));
    // Unlike presenters and movies, the desktop has no mp4: before its name, though the container
    // is the same.
    EXPECT_EQ(desktop.streamName(), u"qbox/d.f4v"_s);
    EXPECT_TRUE(desktop.useAsMultiCamera && desktop.activation);
    // The entry begins at 250 ms of the file, and one second later that makes 1.25 s.
    EXPECT_EQ(desktop.getSeekPointSec(1000), 1.25);
    // An exact name wins over an earlier partial one: intro_1 is found although intro_10 comes
    // first and contains it. An ending in the event makes no difference, and a file without a
    // codec keeps its own ending.
    for (const auto& [file, stream] : {std::pair("intro_1", "mp4:qbox/intro_1.f4v"),
                                       {"intro_1.f4v", "mp4:qbox/intro_1.f4v"},
                                       {"outro", "qbox/outro.flv"},
                                       {"intro", "mp4:qbox/intro_10.f4v"},  // the first that has it in its name
                                       {"none", ""}}) {
        const auto entry = Value::list({109, 0, file, 16, 2000});
        EXPECT_EQ(OndemandMovieEventData(entry).streamName(), QString::fromLatin1(stream)) << file;
    }
    // A sixth field of 1 keeps the presenter in view beside the movie.
    EXPECT_TRUE(OndemandMovieEventData(event("[109, 0, \"intro\", 16, 2000, 1]")).withPresenterVideo);
    EXPECT_TRUE(OndemandMovieEventData(event("[109, 0, \"none\", -1, 20.5]")).isNeutral());
}

}  // namespace
}  // namespace aulivo

#include "data/recording/SpeedPlaybackModel.h"
#include "ondemand/PlayedRecordingTest.h"
#include "ondemand/timeline/OndemandTimelineManager.h"
#include "ondemand/video/OndemandMovieVideoComponentModel.h"
#include "ondemand/video/OndemandPresenterVideoComponentModel.h"
#include "runtime/media/PlayStream.h"

namespace aulivo {
namespace {

using testing::waitFor;

/// A recording whose presenter and movie are there to be seen.
class PlayedStreamsTest : public PlayedRecordingTest {
protected:
    void enter()
    {
        service::RecordedSeminar seminar;
        seminar.presenter = {{"anna", 60}};
        seminar.movie = {{"movie", 40}};
        seminar.speeds = {1, 2};
        auto& scene = seminar.scene(50);
        scene.presents(0, u"Anna"_s, 0, 5);
        scene.movie(20, service::RecordedScene::Plays);
        scene.movie(30, service::RecordedScene::Paused, 10);
        service.library().add(u"streams"_s, seminar);
        service.library().makeStreams(seminar);
        ASSERT_TRUE(waitFor([this] { return service.library().areStreamsReady(); }, 60'000));
        ASSERT_TRUE(logsIn(u"streams"_s));
        ASSERT_EQ(entering(), OndemandCoreEvent::DID_COMPLETE_ONDEMAND);
        presenter = make<OndemandPresenterVideoComponentModel>();
        movie = make<OndemandMovieVideoComponentModel>();
        OndemandCore::getInstance()->playStart();
    }

    /// Plays on from that second of its file; a busy machine may take its time.
    static bool goesOnFrom(const VideoComponentModel& model, double second)
    {
        return waitFor(
            [&] { return model.ns() && model.ns()->time() > second - 1 && model.ns()->time() < second + 8; });
    }

    std::shared_ptr<OndemandTimelineManager> clock = OndemandTimelineManager::getInstance();
    std::shared_ptr<OndemandPresenterVideoComponentModel> presenter;
    std::shared_ptr<OndemandMovieVideoComponentModel> movie;
};

TEST_F(PlayedStreamsTest, standWhereTheClockIsAtEverySpeed)
{
    enter();
    EXPECT_TRUE(goesOnFrom(*presenter, 5));
    EXPECT_FALSE(movie->ns());
    clock->seek(25'000);
    EXPECT_TRUE(goesOnFrom(*presenter, 30));
    EXPECT_TRUE(goesOnFrom(*movie, 5));

    const auto speeds = SpeedPlaybackModel::getInstance();
    const auto& normal = *speeds->getSpeedPlaybackData(1);
    const auto& fast = *speeds->getSpeedPlaybackData(2);
    presenter->switchSpeedStream(normal.presenterStreamDatas, fast.presenterStreamDatas);
    movie->switchSpeedStream(normal.movieStreamDatas, fast.movieStreamDatas);
    clock->setPlayScale(2);
    EXPECT_TRUE(goesOnFrom(*presenter, 15));
    EXPECT_EQ(presenter->streamName(), u"qbox/anna_x2"_s);
}

TEST_F(PlayedStreamsTest, goOnTogetherAfterRefusedSeeks)
{
    enter();
    ASSERT_TRUE(goesOnFrom(*presenter, 5));
    testing::Heard heard(*clock, {OndemandTimelineManagerEvent::WILL_SEEK_TIMELINE});
    const auto& client = service.server().application("recordings").clients().front();
    const auto stream = client->streams().back();
    ASSERT_EQ(stream->name(), u"qbox/anna"_s);
    stream->sendStatus("NetStream.InvalidArg");
    stream->sendStatus("NetStream.InvalidArg");
    EXPECT_TRUE(waitFor([&] { return heard.size() == 1; }));
    EXPECT_TRUE(clock->isPlaying());

    clock->pause();
    testing::letPass(200);
    stream->sendStatus("NetStream.InvalidArg");
    testing::letPass(300);
    EXPECT_FALSE(clock->isPlaying()) << "the viewer has paused it";
}

}  // namespace
}  // namespace aulivo

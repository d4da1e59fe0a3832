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
        seminar.movie = {{"film", 40}};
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

    /// Streams are sent to whole seconds.
    static bool comesTo(const VideoComponentModel& model, const std::function<double()>& second)
    {
        return waitFor(
            [&] { return model.ns() && model.ns()->time() > 0 && std::abs(model.ns()->time() - second()) < 1.2; });
    }
    [[nodiscard]] double now() const { return clock->currentTime() / 1000.0; }

    std::shared_ptr<OndemandTimelineManager> clock = OndemandTimelineManager::getInstance();
    std::shared_ptr<OndemandPresenterVideoComponentModel> presenter;
    std::shared_ptr<OndemandMovieVideoComponentModel> movie;
};

TEST_F(PlayedStreamsTest, standWhereTheClockIsAtEverySpeed)
{
    enter();
    const auto presenterFile = [&] { return (now() + 5) / clock->playScale(); };
    const auto movieFile = [&] { return std::min(now() - 20, 10.0) / clock->playScale(); };
    EXPECT_TRUE(comesTo(*presenter, presenterFile));
    EXPECT_FALSE(movie->ns());
    clock->seek(25'000);
    EXPECT_TRUE(comesTo(*presenter, presenterFile));
    EXPECT_TRUE(comesTo(*movie, movieFile));

    const auto speeds = SpeedPlaybackModel::getInstance();
    const auto& normal = *speeds->getSpeedPlaybackData(1);
    const auto& fast = *speeds->getSpeedPlaybackData(2);
    presenter->switchSpeedStream(normal.presenterStreamDatas, fast.presenterStreamDatas);
    movie->switchSpeedStream(normal.movieStreamDatas, fast.movieStreamDatas);
    clock->setPlayScale(2);
    EXPECT_TRUE(waitFor([&] { return presenter->streamName() == u"qbox/anna_x2"_s; }));
    EXPECT_TRUE(comesTo(*presenter, presenterFile));
    EXPECT_TRUE(comesTo(*movie, movieFile));

    clock->seek(40'000);
    EXPECT_TRUE(comesTo(*movie, movieFile));
    testing::letPass(1500);
    EXPECT_NEAR(movie->ns()->time(), 5, 0.5) << "it was paused then";
    EXPECT_TRUE(comesTo(*presenter, presenterFile));
}

TEST_F(PlayedStreamsTest, goOnTogetherAfterRefusedSeeks)
{
    enter();
    ASSERT_TRUE(comesTo(*presenter, [&] { return now() + 5; }));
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

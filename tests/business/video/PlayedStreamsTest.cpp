#include <gtest/gtest.h>

#include <QElapsedTimer>

#include "business/video/LivePresenterVideoComponentModel.h"
#include "business/video/LiveSpeakerVideoComponentModel.h"
#include "business/video/VideoPlayModeManager.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "member/Member.h"
#include "runtime/media/PictureFeed.h"
#include "runtime/media/PlayStream.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::waitFor;
using Told = VideoComponentModelEvent;

/// Sees what a seat shows.
class Watcher final : public Object {
public:
    explicit Watcher(std::shared_ptr<VideoComponentModel> seat) : _seat(std::move(seat)) {}

    int pictures = 0;
    qint64 longestGapMs = 0;  ///< between two pictures

protected:
    void initialize() override
    {
        _seat->addEventListener(Told::DID_UPDATE_NET_STREAM, {this, &Watcher::turn});
        turn();
    }

private:
    void turn()
    {
        if (const auto stream = _seat->ns())
            stream->pictures()->addEventListener(PictureFeed::pictureChanged, {this, &Watcher::see});
    }
    void see(Event& event)
    {
        if (!_seat->ns() || event.target() != _seat->ns()->pictures())
            return;
        if (_sinceLast.isValid())
            longestGapMs = std::max(longestGapMs, _sinceLast.elapsed());
        _sinceLast.start();
        ++pictures;
    }

    std::shared_ptr<VideoComponentModel> _seat;
    QElapsedTimer _sinceLast;
};

class PlayedStreamsTest : public ::testing::Test {
protected:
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
    testing::letPass(300);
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
    ASSERT_TRUE(waitFor([&] { return presenter->pictures > 10 && speaker->pictures > 10; }, 20'000));
    LiveRemoteEventDispatcher::getInstance()->setStreamDelays(
        [] { return LiveRemoteEventDispatcher::StreamDelays{2800, 2800}; });
    presenter->longestGapMs = speaker->longestGapMs = 0;
    seminar.play(R"(
        Carla gets ready to present
        Dora gets ready to speak
        at 3 s: Carla presents
        at 3 s: Dora speaks
    )");
    testing::letPass(7'500);
    EXPECT_LE(presenter->longestGapMs, 200);
    EXPECT_LE(speaker->longestGapMs, 200);
}

}  // namespace
}  // namespace aulivo

#include <gtest/gtest.h>

#include "business/video/VideoComponentModel.h"
#include "business/video/VideoPlayModeManager.h"
#include "foundation/video/LiveStreamObserverManager.h"
#include "runtime/media/streams/PlayStream.h"
#include "service/rtmp/LiveStream.h"
#include "skins/SkinConst.h"
#include "support/waitFor.h"
#include "walk/Guest.h"

namespace aulivo::testing {
namespace {

/// A room in which a presenter is heard, and mostly seen.
class WatchedPresenter : public ::testing::Test {
protected:
    static std::shared_ptr<PlayStream> stream() { return VideoPlayModeManager::presenterVideoModel()->ns(); }
    static bool isHeard()
    {
        return stream() && stream()->state() == PlayStream::State::There && stream()->volume() > 0;
    }

    /// The longest time without sound while so much time passes.
    static double longestSilence(double forSeconds)
    {
        constexpr double stepMs = 100;
        double longest = 0;
        double present = 0;
        for (double passedMs = 0; passedMs < forSeconds * 1000; passedMs += stepMs) {
            letPass(stepMs);
            present = isHeard() ? 0 : present + stepMs / 1000;
            longest = std::max(longest, present);
        }
        return longest;
    }

    [[nodiscard]] service::LiveStream& sentByAnna()
    {
        const QString name = client.seminar.center().person("Anna").publishId;
        return client.seminar.server().application("relay").stream(name);
    }

    Guest client;
};

TEST_F(WatchedPresenter, isHeardWhileTheUserReloadsOnASlowLine)
{
    client.play("Anna presents");
    client.enterRoom();
    client.showPeople();
    client.play("the relay slows down to 500 kbit/s");
    letPass(15'000);
    for (const int taps : {1, 2, 5}) {
        SCOPED_TRACE(taps);
        const auto before = stream();
        for (int tap = 0; tap < taps; ++tap) {
            client.tap(SkinConst::ReloadButtonSkin());
            letPass(200);
        }
        EXPECT_LE(longestSilence(20), 1.5);
        EXPECT_NE(stream(), before);
        EXPECT_EQ(sentByAnna().players().size(), 1) << "the old one has gone";
    }
    EXPECT_EQ(LiveStreamObserverManager::ownEdgeBlackList(), QStringList());
}

}  // namespace
}  // namespace aulivo::testing

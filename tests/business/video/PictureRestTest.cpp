#include <gtest/gtest.h>

#include "business/video/LivePresenterVideoComponentModel.h"
#include "foundation/PlayedSeminarTest.h"
#include "runtime/media/pictures/PictureFeed.h"
#include "runtime/media/streams/PlayStream.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::waitFor;

/// A speaker who hears the presenter.
class PictureRestTest : public testing::PlayedSeminarTest {
protected:
    void speaks()
    {
        ASSERT_TRUE(joins());
        seat = make<LivePresenterVideoComponentModel>();
        seminar.play("Me speaks");
        secondsLate(10);
    }

    /// By how much the presenter is heard later than at best, on the average.
    double secondsLate(int seconds)
    {
        constexpr int stepMs = 50;
        double sum = 0;
        for (int ms = 0; ms < 1000 * seconds; ms += stepMs) {
            letPass(stepMs);
            const double behind = Schedule::instance().now() / 1000 - seat->ns()->time();
            _least = std::min(_least, behind);
            sum += (behind - _least) * stepMs / 1000;
        }
        return sum / seconds;
    }

    [[nodiscard]] bool isSent() const { return seat->ns()->wantsPicture(); }

    std::shared_ptr<LivePresenterVideoComponentModel> seat;

private:
    double _least = INFINITY;
};

/// The parameter: what his line carries for a while, in kbit/s.
class SlowLinePictureRestTest : public PictureRestTest, public ::testing::WithParamInterface<int> {};

TEST_P(SlowLinePictureRestTest, letsASpeakerHearThePresenterInTime)
{
    speaks();
    seminar.play("the network slows down to 0 kbit/s");
    letPass(2000);
    seminar.play("the network recovers");
    for (int second = 0; second < 5; ++second) {
        letPass(1000);
        EXPECT_TRUE(isSent()) << "after a stall all soon comes";
    }

    seminar.play(u"the network slows down to %1 kbit/s"_s.arg(GetParam()));
    EXPECT_LT(secondsLate(60), 0.9);
    EXPECT_TRUE(seat->ns()->pictures()->picture()) << "the last one stays";
    ASSERT_TRUE(waitFor([this] { return !isSent(); }));
    seat->setStaticReceiveVideo(false);
    EXPECT_FALSE(waitFor([this] { return isSent(); }, 40'000)) << "the user doesn't want any";
    seat->setStaticReceiveVideo(true);
    ASSERT_TRUE(waitFor([this] { return !isSent(); }));

    seminar.play("the network recovers");
    EXPECT_TRUE(waitFor([this] { return isSent(); }, 30'000));
    EXPECT_FALSE(waitFor([this] { return !isSent(); }, 10'000));
}

INSTANTIATE_TEST_SUITE_P(Lines, SlowLinePictureRestTest, ::testing::Values(400, 700));

/// It fills the queue of a router little by little, until something gets lost: then it is slower for a moment. Whatever
/// else comes stands in that queue, too.
TEST_F(PictureRestTest, letsASpeakerSeeThePresenterBesideADownload)
{
    constexpr int longestMs = 700;
    constexpr int moreEachSecondMs = 60;
    speaks();
    seminar.play("the network slows down to 5000 kbit/s");
    int secondsSeen = 0;
    for (int second = 0, queueMs = 0; second < 60; ++second) {
        queueMs = queueMs < longestMs ? queueMs + moreEachSecondMs : longestMs * 2 / 3;
        seminar.server().line().setLength(queueMs);
        letPass(1000);
        secondsSeen += isSent();
    }
    EXPECT_GT(secondsSeen, 50);
}

}  // namespace
}  // namespace aulivo

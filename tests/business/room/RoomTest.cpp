/*
 * Checks three things that a room shows: the time elapsed, the size of the audience and the areas
 * offered beside the seminar. The first two run on played time, which letPass moves forward, so
 * minutes cost nothing and the counts can be exact. The areas are worked out from the settings
 * alone and need no seminar.
 */
#include "business/room/CustomAreaUtil.h"
#include "business/room/LiveAudienceLengthUpdater.h"
#include "business/room/LiveElapsedTimeManager.h"
#include "business/room/LiveElapsedTimeManagerEvent.h"
#include "foundation/LiveRoomDataManager.h"
#include "foundation/PlayedSeminarTest.h"
#include "support/PlayedTime.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::Heard;
using testing::letPass;
using testing::waitFor;

class RoomTest : public testing::PlayedSeminarTest {};

TEST_F(RoomTest, countsTheTimeWhileThePresenterIsOnAir)
{
    ASSERT_TRUE(joins());
    const auto elapsed = LiveElapsedTimeManager::getInstance();
    const Heard ticks(*elapsed, {LiveElapsedTimeManagerEvent::DID_UPDATE_TIME});
    // Measures how far the counter moves during the given time, so the checks don't depend on
    // where it stood before.
    const auto passed = [&](int ms) {
        const double before = elapsed->timeMiliseconds;
        letPass(ms);
        return elapsed->timeMiliseconds - before;
    };
    // Starting between two ticks keeps the measured spans clear of the edge, where one tick more
    // or less could be counted.
    letPass(950);  // to the middle between two ticks
    EXPECT_EQ(passed(10'000), 10'000);
    // The wall clock is set to one time and then to a much earlier one. Neither jump may show in
    // the counter, which has to follow the time that passes and not the difference between two
    // dates.
    for (const double epochMs : {1'900'000'000'000.0, 1'000'000'000'000.0}) {
        testing::PlayedTime::current()->setWallClock(epochMs);
        EXPECT_EQ(passed(10'000), 10'000) << "whatever the clock on the wall says";
    }
    // The center's time replaces the one counted so far, and counting goes on from there:
    // 3,600,000 and then 2,000 more.
    seminar.play("the center calls setMeetingTime with 3600000");
    ASSERT_TRUE(waitFor([&] { return elapsed->timeMiliseconds == 3'600'000; }));
    EXPECT_EQ(passed(2000), 2000);

    // Ends the publishing without leaving, which must halt the counter but not reset it; the reset
    // comes with leaving.
    LiveRoomDataManager::getInstance()->publishing.set(false);
    EXPECT_EQ(passed(5000), 0);
    EXPECT_GE(elapsed->timeMiliseconds, 3'602'000) << "it stands still, but stays";
    EXPECT_TRUE(testing::Member::leave());
    EXPECT_EQ(LiveElapsedTimeManager::getInstance()->timeMiliseconds, 0);
}

TEST_F(RoomTest, keepsTheNumberOfTheAudienceFreshWhileItIsShown)
{
    ASSERT_TRUE(joins());
    const auto asked = [this] { return server("center").calls("getAudienceUsersLength").size(); };
    const auto room = LiveRoomDataManager::getInstance();
    ASSERT_TRUE(waitFor([&] { return room->audienceLength() == 1; }));
    seminar.play("Ben joins");
    // Taken after Ben has joined, so the questions asked while entering don't count.
    const auto before = asked();
    letPass(10'000);
    EXPECT_EQ(room->audienceLength(), 2);
    // Ten seconds bring exactly one question, and its answer is how the second person gets into
    // the number.
    EXPECT_EQ(asked(), before + 1);

    room->isPerticipantsLengthOpened.set(false);
    // Six times as long as the span that brought a question before, yet none is asked while the
    // number is hidden.
    letPass(60'000);
    EXPECT_EQ(asked(), before + 1);
    room->isPerticipantsLengthOpened.set(true);
    // No time passes here, so the new question comes from showing the number again and not from
    // the regular round.
    letPass(0);
    EXPECT_EQ(asked(), before + 2) << "at once";
    EXPECT_TRUE(testing::Member::leave());
}

TEST(CustomAreaUtil, takesTheChatForWhatTheSettingsGetWrong)
{
    using Areas = std::vector<std::uint32_t>;
    // Each case gives the list and active type from the settings, then the areas and first type
    // expected. With {1, 3} and 3, the unknown 3 is dropped from the list and the start falls back
    // to 1. An empty or null list gives {1}. In the last case the type stays 1 although the list
    // has just 2, so the two values are judged apart from each other.
    const struct {
        Value list;
        Value active;
        Areas areas;
        std::uint32_t first;
    } cases[] = {
        {Value::list({2, 1}), 2, {2, 1}, 2}, {Value::list({1, 3}), 3, {1}, 1}, {Value::list(), 0, {1}, 1},
        {nullptr, nullptr, {1}, 1},          {Value::list({2}), 1, {2}, 1},
    };
    // Has to come before the loop, which creates the settings.
    EXPECT_EQ(LiveCustomAreaUtil::areaList(), Areas{1}) << "without settings";
    for (const auto& [list, active, areas, first] : cases) {
        LiveDefine::createWithObject(Value::record({{"customAreaList", list}, {"customAreaAcitveType", active}}));
        EXPECT_EQ(LiveCustomAreaUtil::areaList(), areas);
        EXPECT_EQ(LiveCustomAreaUtil::initActiveType(), first);
    }
}

}  // namespace
}  // namespace aulivo

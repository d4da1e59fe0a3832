/*
 * Checks the position at which a recording starts and the list of saved positions, which holds at
 * most a hundred recordings.
 */
#include <gtest/gtest.h>

#include "data/recording/OndemandResumePlayUtil.h"

namespace aulivo {
namespace {

TEST(OndemandStartPositionData, hasNoPlaceWithoutAValidType)
{
    OndemandStartPositionData position(2, 5000, OndemandStartPositionType::RESUME);
    // A -1 leaves a value alone: the scene becomes 3, while the 5000 ms and the type stay.
    position.update(3, -1, -1);
    EXPECT_EQ(position.sceneIndex(), 3);
    EXPECT_EQ(position.msecTime(), 5000);
    EXPECT_TRUE(position.isResumeMode());
    // 7 is no known type, so the position reads as 0 and 0 from now on.
    position.setType(7);
    EXPECT_TRUE(position.isInvalidMode());
    EXPECT_EQ(position.sceneIndex(), 0);
    EXPECT_EQ(position.msecTime(), 0);
}

TEST(OndemandResumePlayUtil, keepsTheHundredSavedLast)
{
    Value list;
    for (int i = 0; i < 100; ++i)
        list = OndemandResumePlayUtil::getSaveData(list, QString::number(i), 0, i);
    list = OndemandResumePlayUtil::getSaveData(list, "0", 4, 40);  // moves to the end
    EXPECT_EQ(list.size(), 100);
    // Saving "0" again had made "1" the oldest entry, so it's the one that makes room.
    list = OndemandResumePlayUtil::getSaveData(list, "new", 0, 0);
    EXPECT_EQ(list.size(), 100);
    EXPECT_TRUE(OndemandResumePlayUtil::getResumeDataFromPublicKey(list, "1").isInvalidMode());
    const auto kept = OndemandResumePlayUtil::getResumeDataFromPublicKey(list, "0");
    EXPECT_EQ(kept.sceneIndex(), 4);
    // Saved as 40 seconds, handed back in milliseconds.
    EXPECT_EQ(kept.msecTime(), 40'000);
}

}  // namespace
}  // namespace aulivo

/*
 * Loads a composed recording and moves the shared clock, by jumps or by letting time pass, to
 * check what the chapter list and the player controller announce. Events are noted as short texts
 * in the order they come, so a check covers both their content and their order. Each test destroys
 * its model before it returns.
 */
#include "ondemand/LoadedRecording.h"
#include "ondemand/player/OndemandChapterListComponentModel.h"
#include "ondemand/player/PlayerControllerComponentModel.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;

using PlayerTest = LoadedRecording;
using Told = PlayerControllerComponentModelEvent;

TEST_F(PlayerTest, tellsEachChangeOfChapterOnce)
{
    service::RecordedSeminar seminar;
    auto& scene = seminar.scene(60);
    // The list keeps this order, so index 1 begins at 50 s and index 2 already at 40 s.
    for (const int second : {30, 50, 40})
        scene.chapter(second, {});
    seminar.scene(60);
    load(seminar);
    const auto chapters = make<OndemandChapterListComponentModel>();
    testing::Heard heard;
    heard.listenTo(*chapters, {Told::DID_UPDATE_CHAPTER_INFO_DATA},
                   [&](Event&) { return u"%1:%2"_s.arg(chapters->sceneIndex()).arg(chapters->chapterIndex()); });

    clock()->changeScene(0, 29'999);
    EXPECT_EQ(heard.take(), QStringList("0:-1"));
    clock()->changeScene(0, 30'000);
    EXPECT_EQ(heard.take(), QStringList("0:0"));
    // At 45 s index 2 has begun but index 1 has not, so the index stays 0. At 50.1 s both have
    // begun and it leaps to 2.
    letPass(15'000);
    EXPECT_EQ(heard.take(), QStringList()) << "a chapter waits for those that are listed before it";
    letPass(5100);
    EXPECT_EQ(heard.take(), QStringList("0:2"));
    clock()->changeScene(1);
    EXPECT_EQ(heard.take(), QStringList("1:-1"));
    chapters->seek(0, 40'000);
    EXPECT_EQ(heard.take(), QStringList("0:0"));
    chapters->destroy();
    // A model that still listened would tell of 1:-1 here.
    clock()->changeScene(1);
    EXPECT_EQ(heard, QStringList());
}

TEST_F(PlayerTest, showsWhatTheClockMakesOfEachWish)
{
    service::RecordedSeminar seminar;
    seminar.scene(60, u"Opening"_s);
    seminar.scene(90.5, u"The end"_s);
    load(seminar);
    clock()->changeScene(1, 1000);
    const auto player = make<PlayerControllerComponentModel>();
    ASSERT_TRUE(player->getCurrentSceneData()) << "it came while the recording was playing";
    EXPECT_EQ(player->getCurrentSceneData()->name, u"The end"_s);
    EXPECT_EQ(player->getCurrentSceneData()->timeMsec, 90'500);
    // Both scenes count, whichever is playing: 60'000 + 90'500.
    EXPECT_EQ(player->totalOndemandMsecTime(), 150'500);

    testing::Heard heard;
    heard.listenTo(*player, {Told::DID_PLAY_ONDEMAND_DATA, Told::DID_PAUSE_ONDEMAND_DATA, Told::DID_SEEK_ONDEMAND_DATA},
                   &Event::type);
    heard.listenTo(*player, {Told::DID_UPDATE_CURRENT_TIME}, [](Event& event) { return event.value().toText(); });
    player->requestSeek(1000);  // where it is: the clock refuses
    EXPECT_EQ(heard.take(), QStringList({"didPauseOndemandData", "1000"}));
    player->requestSeek(90'000);
    EXPECT_EQ(heard.take(), QStringList({"didPauseOndemandData", "1000", "didSeekOndemandData", "90000",
                                         "didPlayOndemandData", "90000"}));
    // A full second would lead to 91'000, but the scene lasts 90.5 s, so playing ends there.
    letPass(1000);
    EXPECT_EQ(heard.back(), u"90500"_s) << "never beyond the end of the scene";
    EXPECT_FALSE(player->isPlaying());
    player->destroy();
}

}  // namespace
}  // namespace aulivo

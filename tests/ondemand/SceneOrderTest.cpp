/*
 * Checks which scenes are played, in which order and from where. Scenes that are left out are
 * dropped first and the rest are numbered anew from 0; the order, the start position and the lists
 * of chapters, messages and drawings all have to agree on those new numbers. Each case loads a
 * recording before it asks the managers.
 */
#include "ondemand/LoadedRecording.h"
#include "ondemand/loading/OndemandData.h"
#include "ondemand/timeline/OndemandStartPositionUtil.h"
#include "ondemand/timeline/SceneOrderManager.h"

namespace aulivo {
namespace {

using SceneOrderTest = LoadedRecording;

// Walks the positions in playing order and gives the scene index behind each.
std::vector<int> playedOrder()
{
    const auto manager = SceneOrderManager::getInstance();
    std::vector<int> order;
    for (int i = 0; i < manager->sceneCount(); ++i)
        order.push_back(manager->getOriginIndex(i));
    return order;
}

TEST_F(SceneOrderTest, followsThePrescribedOrderIfThatHasEachSceneOnce)
{
    // The played indices count only the scenes that are kept. For {2, 0, 3, 1} without 1, the
    // order shrinks to 2, 0, 3; scenes 0, 2, 3 become 0, 1, 2, which gives {1, 0, 2}.
    struct Case {
        std::vector<int> order;
        std::vector<int> leftOut;
        std::vector<int> played;
    };
    // An order that is too short, repeats a scene or names an unknown one is ignored as a whole,
    // and the scenes play as recorded.
    const Case cases[] = {
        {{}, {}, {0, 1, 2, 3}},         {{2, 0, 3, 1}, {}, {2, 0, 3, 1}}, {{2, 0, 3, 1}, {1}, {1, 0, 2}},
        {{3, 2, 1, 0}, {2, 0}, {1, 0}},  // in whatever order they are named
        {{1, 0}, {}, {0, 1, 2, 3}},     {{0, 0, 1, 2}, {}, {0, 1, 2, 3}}, {{0, 1, 2, 9}, {}, {0, 1, 2, 3}},
    };
    for (const auto& [order, leftOut, played] : cases) {
        service::RecordedSeminar seminar;
        for (int i = 0; i < 4; ++i)
            seminar.scene(60);
        seminar.order = order;
        seminar.leftOut = leftOut;
        load(seminar);
        EXPECT_EQ(playedOrder(), played);
        // True for any order that was given, even one that is ignored.
        EXPECT_EQ(SceneOrderManager::getInstance()->useSceneOrder(), !order.empty());
    }
}

TEST_F(SceneOrderTest, beginsWhereTheSettingsOrTheViewerSay)
{
    struct Case {
        const char* parameter;
        int leftScene;  // by the viewer; -1: never seen
        int leftMs;
        const char* begins;
    };
    // Scenes count from 1 in the parameter and from 0 in the result. A resumed viewer is set back
    // 5 s, but not past the start of the scene: 6000 gives 1000, and 3000 in the second scene
    // gives 0. Within the last 5 s of the last scene the recording counts as seen.
    const Case cases[] = {
        {"", -1, 0, "start"},          {"2sc0h1m30s", 0, 60'000, "1:90000"},  // the settings come first
        {"12m30s", -1, 0, "start"},                                           // beyond the scene
        {"60s", -1, 0, "0:60000"},     {"61s", -1, 0, "start"},
        {"1h", -1, 0, "start"},        {"45s\n", -1, 0, "start"},
        {"1sc0h0m0s", -1, 0, "start"}, {"3sc0h0m0s", -1, 0, "2:0"},
        {"4sc0h0m0s", -1, 0, "start"}, {"99999999999sc0h0m1s", -1, 0, "start"},
        {"", 0, 5999, "start"},  // had hardly begun
        {"", 0, 6000, "0:1000"},       {"", 1, 3000, "1:0"},
        {"", 2, 595'000, "2:590000"},  {"", 2, 595'001, "start"},  // was through
        {"", 3, 10'000, "start"},
    };
    service::RecordedSeminar seminar;
    for (int i = 0; i < 3; ++i)
        seminar.scene(600);
    for (const auto& [parameter, leftScene, leftMs, begins] : cases) {
        load(seminar, Value::record({{"startPosition", parameter}, {"useResumePlayOption", "1"}}));
        const auto left = leftScene < 0
                              ? OndemandStartPositionData()
                              : OndemandStartPositionData(leftScene, leftMs, OndemandStartPositionType::RESUME);
        const auto position = OndemandStartPositionUtil::create(left);
        // An invalid position stands for playing from the very start.
        const QString found =
            position.isInvalidMode() ? u"start"_s : u"%1:%2"_s.arg(position.sceneIndex()).arg(position.msecTime());
        EXPECT_EQ(found, QString::fromLatin1(begins)) << parameter << ' ' << leftScene << ':' << leftMs;
    }
}

TEST_F(SceneOrderTest, leavesIgnoredScenesOutOfEveryList)
{
    service::RecordedSeminar seminar;
    for (int i = 0; i < 4; ++i) {
        // The length, texts and page number differ from scene to scene, so a list that kept the
        // wrong one would show it.
        auto& scene = seminar.scene(10 + i, u"Scene %1"_s.arg(i));
        scene.chapter(1, u"Chapter of %1"_s.arg(i));
        scene.says(i, u"Ben"_s, QString::number(i));
        scene.turnsTo(0, i);
        scene.presents(1, u"Anna"_s);
        scene.does(2, 0, 508, {QString::number(i), 1, 0, 0, 0, 10, 10});
    }
    seminar.page(u"1.jpg"_s);
    seminar.leftOut = {1};
    load(seminar);
    const auto recording = OndemandData::getInstance();
    EXPECT_EQ(recording->recTimes, std::vector<double>({10'000, 12'000, 13'000}));
    EXPECT_EQ(recording->sceneData->title, QStringList({"Scene 0", "Scene 2", "Scene 3"}));
    // Index 1 is now the scene recorded as 2.
    EXPECT_EQ(recording->sceneData->chapter[1][0].title, u"Chapter of 2"_s);
    EXPECT_EQ(recording->whiteboardData.of(1).front()->pageIndex, 2);
    EXPECT_EQ(recording->pageDataCollection[0].of(2).size(), 1U);
    QStringList said;
    for (int i = 0; i < 3; ++i) {
        for (const auto& message : recording->chatData.of(i))
            said.append(u"%1 in %2"_s.arg(message->data->message).arg(i));
    }
    EXPECT_EQ(said, QStringList({"0 in 0", "2 in 1", "3 in 2"}));
    // The presenter was recorded at 1 s, yet reads as 0.
    EXPECT_EQ(recording->videoData->of(0).front()->eventTime(), 0);  // the first thing to happen was so from the start
}

}  // namespace
}  // namespace aulivo

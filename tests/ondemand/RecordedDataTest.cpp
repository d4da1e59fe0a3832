/*
 * Feeds raw recorded entries to the loading code and checks the typed data that comes out: board
 * events, times, chapters and pages. Most of it goes past the composed recordings and hands over
 * lists or JSON directly, so field counts and odd values are under the control of the test. Times
 * are read with a stretch coefficient of 0.5.
 */
#include "data/whiteboard/AnimationSwfStatusData.h"
#include "data/whiteboard/LineInitData.h"
#include "ondemand/LoadedRecording.h"
#include "ondemand/loading/OndemandData.h"
#include "runtime/encoding/Json.h"

namespace aulivo {
namespace {

class RecordedDataTest : public LoadedRecording {
protected:
    // The fixture is built anew for each test, so the coefficient is in place before any entry is
    // read.
    RecordedDataTest() { OndemandDefine::createWithObject(Value::record({{"stretchCoefficient", 0.5}})); }

    /// What the board takes of a recorded event.
    static std::shared_ptr<WhiteboardEventData> drawing(const Value& entry)
    {
        // Null means that the entry was refused. The shared pointer keeps the data alive after the
        // temporary event is gone.
        return make<OndemandWhiteboardEventData>(entry)->data;
    }
};

TEST_F(RecordedDataTest, takesBoardEventsWithExactlyTheirFields)
{
    // Sizes count the whole entry, with its code and time.
    for (const auto& [code, size] : {std::pair(501, 6),
                                     {502, 5},
                                     {503, 8},
                                     {504, 5},
                                     {505, 5},
                                     {506, 4},
                                     {507, 5},
                                     {508, 9},
                                     {509, 8},
                                     {601, 3},
                                     {602, 3},
                                     {603, 3},
                                     {604, 3},
                                     {605, 5}}) {
        // Grows from two fields by one at a time: 505 must be refused with 2, 3 and 4 fields,
        // taken with 5 and refused again with 6. Only 605 puts up with a field too many.
        auto entry = Value::list({code, 0});
        while (entry.size() < size) {
            EXPECT_FALSE(drawing(entry)) << code << " of " << entry.size();
            entry.append(1);
        }
        EXPECT_TRUE(drawing(entry)) << code;
        entry.append(1);
        EXPECT_EQ(drawing(entry) != nullptr, code == 605) << code;
    }
    // The last field is a percentage: 50 becomes an alpha of 0.5.
    const auto pen =
        std::dynamic_pointer_cast<LineInitData>(drawing(Value::list({503, 0, 7, 10, 20, 0xFF0000, 3, 50})));
    ASSERT_TRUE(pen);
    EXPECT_EQ(pen->id, 7);
    EXPECT_EQ(pen->point, QPointF(10, 20));
    EXPECT_EQ(pen->color(), 0xFF0000);
    EXPECT_EQ(pen->lineweight(), 3);
    EXPECT_EQ(pen->alpha(), 0.5);
    const auto slide =
        std::dynamic_pointer_cast<AnimationSwfStatusData>(drawing(Value::list({605, 0, "unread", 1, 0.25})));
    ASSERT_TRUE(slide);
    EXPECT_TRUE(slide->isPlayingAnimation);
    EXPECT_EQ(slide->animationPosition, 0.25);
}

TEST_F(RecordedDataTest, stretchesTimesButThoseOfChapters)
{
    // Halved, 1001 gives 500.5: the length of the scene keeps the fraction, while the time of an
    // event is cut to 500. The chapter below stays at 1001.
    OndemandDataUtil::addVideo(
        json::parse(uR"({
        "meta": {"rectime": [1001]},
        "scene": [[[108, 500], [105, 500, "Anna", 1], [102, 1001, "Anna", "presenter_0"]]]})"_s));
    OndemandDataUtil::addScenes(json::parse(uR"({"title": ["Opening"], "chapter": [[[1001, "Welcome"]]]})"_s));
    const auto recording = OndemandData::getInstance();
    EXPECT_EQ(recording->recTimes, std::vector<double>({500.5}));
    ASSERT_EQ(recording->videoData->of(0).size(), 2U);
    EXPECT_EQ(recording->videoData->of(0)[0]->eventTime(), 0);  // as early as the first entry, which nobody needs
    EXPECT_EQ(recording->videoData->of(0)[1]->eventTime(), 500);
    EXPECT_EQ(recording->sceneData->chapter[0][0].time, 1001);
}

TEST_F(RecordedDataTest, findsThePictureOfAPage)
{
    // The number picks the path: 1 the first, 2 the second. A lone path serves for both, and 0 or
    // an empty list gives no picture.
    const std::pair<const char16_t*, const char*> cases[] = {
        {uR"([1, "picture", "slide"])", "picture"},
        {uR"([2, "picture", "slide"])", "slide"},
        {uR"([1, "picture"])", "picture"},
        {uR"([2, "slide"])", "slide"},
        {uR"([0, "picture"])", ""},
        {uR"([])", ""},
    };
    for (const auto& [image, path] : cases) {
        const Value meta = Value::record({{"image", json::parse(QString::fromUtf16(image))}});
        OndemandDataUtil::addPage(Value::record({{"meta", meta}}));
        // The cases add to the same recording, so the page just added is the last.
        EXPECT_EQ(OndemandData::getInstance()->pageDataCollection.back().meta.image, QString::fromLatin1(path));
    }
}

}  // namespace
}  // namespace aulivo

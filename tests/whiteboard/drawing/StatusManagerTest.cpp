/*
 * Checks the shared whiteboard state: sync mode, page, tool settings, picture paths and the life
 * of the single instance. The tests call setters on `status` and read the events it sends as one
 * line of text, in which each event stands with its value. Setters bring a value into its bounds
 * first and compare afterwards, so a call that changes nothing in the end can stay silent.
 */
#include <gtest/gtest.h>

#include "support/Heard.h"
#include "whiteboard/drawing/WhiteboardStatusManager.h"
#include "whiteboard/drawing/WhiteboardStatusManagerEvent.h"

namespace aulivo {
namespace {

using Status = WhiteboardStatusManager;
using News = WhiteboardStatusManagerEvent;

class StatusManagerTest : public ::testing::Test {
protected:
    StatusManagerTest()
    {
        // Each event becomes its type with the value right behind it, such as didChangePageIndex7,
        // so a single comparison covers order, kind and value.
        heard.listenTo<News>(*status,
                             {News::DID_CHANGE_SYNC_MODE, News::DID_CHANGE_PAGE_INDEX, News::WILL_CHANGE_SELECTED_TOOL,
                              News::DID_CHANGE_SELECTED_TOOL, News::DID_CHANGE_TOOL_COLOR, News::DID_CHANGE_TOOL_SIZE,
                              News::DID_CHANGE_TOOL_TYPE},
                             [](const News& event) { return event.type() + QString::number(event.value()); });
    }
    QString news() { return heard.take().join(u' '); }

    std::shared_ptr<Status> status = Status::getInstance();
    testing::Heard heard;
};

TEST_F(StatusManagerTest, tellsWhatReallyChanges)
{
    status->setSyncMode(Status::WB_MODE_SYNC);
    status->setCurrentPageIndex(0);
    EXPECT_EQ(news(), QString());
    status->changeSyncStatus();
    status->setCurrentPageIndex(7);
    EXPECT_EQ(news(), u"didChangeSyncMode0 didChangePageIndex7"_s);
    EXPECT_TRUE(status->isUnsync());
}

TEST_F(StatusManagerTest, bringsToolSettingsIntoTheirBounds)
{
    status->setToolMode(9);
    // The first event carries the tool as it was asked for, 9, and the second the one really
    // chosen, 0, because 9 is out of range.
    EXPECT_EQ(news(), u"willChangeSelectedTool9 didChangeSelectedTool0"_s);
    status->setPenToolWeight(0);
    status->setPenToolWeight(7);
    // The weight 7 was already cut to 6, so asking for 6 is no change: three calls give two
    // events.
    status->setPenToolWeight(6);
    EXPECT_EQ(news(), u"didChangeToolSize1 didChangeToolSize6"_s);
    status->setShapeMode(8);
    EXPECT_EQ(news(), u"didChangeToolType0"_s);
    EXPECT_EQ(status->textToolScaleSize(), 3);
    status->setTextToolSize(100);
    EXPECT_EQ(status->textToolScaleSize(), 9);
}

TEST_F(StatusManagerTest, changesTheChosenTool)
{
    status->changeSelectToolColor(0xFF);
    EXPECT_EQ(news(), QString()) << "no tool is chosen";
    status->setToolMode(Status::TOOL_MODE_FELT);
    EXPECT_EQ(status->penToolAlpha(), 0.5);
    status->changeSelectToolColor(0xFF);
    // With the felt pen chosen there is no type to change, so the shape mode must stay 0. The
    // colour set one line above is shared, and the pen has it as well.
    status->changeSelectToolType(3);
    status->setToolMode(Status::TOOL_MODE_PEN);
    EXPECT_EQ(status->penToolColor(), 0xFF);
    EXPECT_EQ(status->penToolAlpha(), 1);
    EXPECT_EQ(status->shapeMode(), 0);
    status->setToolMode(Status::TOOL_MODE_SHAPE);
    status->changeSelectToolSize(4);
    status->changeSelectToolType(3);
    EXPECT_EQ(status->shapeMode(), 3);
    // The size 4 was set while the shape tool was chosen, so the weight of the pen keeps its 2.
    EXPECT_EQ(status->penToolWeight(), 2);
}

TEST_F(StatusManagerTest, knowsThePicturesOfAPage)
{
    status->storeServer = u"http://store/"_s;
    struct Row {
        QString path, image, still, thumbnail, bigThumbnail;
    };
    // A path without http gets the store server in front, and an empty one stays empty. For a swf
    // everything from the first ".swf" on is cut off, so a.swf/b.swf?c gives a_mobile.jpg as its
    // still picture and a_s.jpg as its thumbnail. A jpg swaps its ending in the same way, but a
    // png has no smaller picture and keeps its own path.
    const Row rows[] = {
        {{}, {}, {}, {}, {}},
        {u"a/b.swf"_s, u"http://store/a/b.swf"_s, u"http://store/a/b_mobile.jpg"_s, u"http://store/a/b_s.jpg"_s,
         u"http://store/a/b_mobile.jpg"_s},
        {u"https://x/c.jpg"_s, u"https://x/c.jpg"_s, u"https://x/c.jpg"_s, u"https://x/c_s.jpg"_s,
         u"https://x/c.jpg"_s},
        {u"http://x/d_mobile.jpg"_s, u"http://x/d_mobile.jpg"_s, u"http://x/d_mobile.jpg"_s, u"http://x/d_s.jpg"_s,
         u"http://x/d_mobile.jpg"_s},
        {u"http://x/a.swf/b.swf?c"_s, u"http://x/a.swf/b.swf?c"_s, u"http://x/a_mobile.jpg"_s, u"http://x/a_s.jpg"_s,
         u"http://x/a_mobile.jpg"_s},
        {u"e.png"_s, u"http://store/e.png"_s, u"http://store/e.png"_s, u"http://store/e.png"_s,
         u"http://store/e.png"_s},
    };
    for (const Row& row : rows) {
        EXPECT_EQ(status->getIimagePath(row.path), row.image);
        EXPECT_EQ(status->getIimagePath(row.path, true), row.still);
        status->enabledSmallImage = true;
        EXPECT_EQ(status->getThumbnailPath(row.path), row.thumbnail);
        status->enabledSmallImage = false;
        EXPECT_EQ(status->getThumbnailPath(row.path), row.bigThumbnail);
    }
    // A thumbnail's name doesn't say whether its page was a swf, so the caller has to tell with
    // the flag: a_s.jpg leads to a_mobile.jpg with it and to a.jpg without.
    EXPECT_EQ(Status::getIimagePathFromThumbanilPath(u"a_s.jpg"_s, true), u"a_mobile.jpg"_s);
    EXPECT_EQ(Status::getIimagePathFromThumbanilPath(u"a_s.jpg"_s), u"a.jpg"_s);
    EXPECT_EQ(Status::getOriginalIimagePathFromThumbanilPath(u"a_s.jpg"_s, true), u"a.swf"_s);
}

TEST_F(StatusManagerTest, startsAnewAfterItsEnd)
{
    status->id = 5;
    status->changeSyncStatus();
    status->requestInitData(Value::list({Value::record({{"file", "a.swf"}, {"isAs3", true}})}));
    EXPECT_TRUE(status->isAs3(u"a.swf"_s));
    // Holding the old viewport keeps its memory in use, so the new one can't get the same address
    // and pass for it in the last comparison.
    const auto board = status->mainViewPort();
    status->destroy();
    const auto next = Status::getInstance();
    status->destroy();
    EXPECT_EQ(next, Status::getInstance()) << "an old one's second end is none of the new one's business";
    EXPECT_EQ(next->id, 0);
    EXPECT_TRUE(next->isSync());
    EXPECT_FALSE(next->isAs3(u"a.swf"_s));
    EXPECT_NE(next->mainViewPort(), board);
}

}  // namespace
}  // namespace aulivo

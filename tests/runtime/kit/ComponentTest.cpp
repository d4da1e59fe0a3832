/*
 * Watches when and how often a component is drawn. A subclass counts its draws and notes which
 * marks were invalid during the latest one, and the tests change properties, let a frame pass and
 * compare. Changes gather as marks until the frame draws them together; a component off the stage
 * keeps its marks until it is added. The hook in the subclass makes components change each other
 * while drawing, which has to settle or at least come to rest.
 */
#include "runtime/kit/Component.h"

#include <gtest/gtest.h>

#include "runtime/display/Stage.h"
#include "runtime/time/Schedule.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;

class Panel : public Component {
public:
    std::function<void()> onDraw;
    int draws = 0;
    int additions = 0;
    QStringList seen;

protected:
    void draw() override
    {
        ++draws;
        seen.clear();
        // The order of this list decides the order in seen, whatever the order of the changes, so
        // the tests can compare whole lists.
        for (const QString& mark : {Mark::all, Mark::size, Mark::state, u"layout"_s}) {
            if (isInvalid(mark))
                seen << mark;
        }
        // Runs after the marks are noted, so what the hook invalidates does not appear in seen.
        if (onDraw)
            onDraw();
    }
    void onAdded() override { ++additions; }
};

class ComponentTest : public ::testing::Test {
protected:
    std::shared_ptr<Stage> stage = make<Stage>(800, 600);
    std::shared_ptr<Panel> panel = make<Panel>();
};

TEST_F(ComponentTest, drawsOnceInTheFrameAfterItsChanges)
{
    stage->addChild(panel);
    EXPECT_EQ(panel->additions, 1);
    letPass(Schedule::frameMs);
    EXPECT_EQ(panel->draws, 1);
    EXPECT_TRUE(panel->seen.contains(Component::Mark::all));

    // Three changes that have to end in a single draw, with size noted once for both of the first
    // two.
    panel->setSize(100, 50);
    panel->setWidth(120);
    panel->invalidate("layout");
    EXPECT_EQ(panel->draws, 1) << "not inside the handler that changed it";
    letPass(Schedule::frameMs);
    EXPECT_EQ(panel->draws, 2);
    EXPECT_EQ(panel->seen, (QStringList{"size", "layout"}));

    // The panel is 120 by 50 already, so this sets no mark.
    panel->setSize(120, 50);
    letPass(100);
    EXPECT_EQ(panel->draws, 2) << "nothing changed";
}

TEST_F(ComponentTest, keepsItsMarksWhileItIsOffTheStage)
{
    // Draws even without a stage and uses up the mark for everything. What is left for the later
    // frame is the state mark alone.
    panel->drawNow();
    panel->setEnabled(false);
    letPass(100);
    EXPECT_EQ(panel->draws, 1);
    stage->addChild(panel);
    letPass(Schedule::frameMs);
    EXPECT_EQ(panel->draws, 2);
    EXPECT_EQ(panel->seen, QStringList{"state"});
}

TEST_F(ComponentTest, drawingThatLaysOutItsOwnerSettlesInTheSameFrame)
{
    const auto child = make<Panel>();
    panel->addChild(child);
    stage->addChild(panel);
    // The child sizes its owner from within its own draw, and both must be done after one frame: a
    // width of 300 gives a height of 150, and the panel becomes 160 high.
    child->onDraw = [&] {
        child->setHeight(child->width() / 2);
        panel->setSize(child->width(), child->height() + 10);
    };
    letPass(Schedule::frameMs);
    const int before = panel->draws;
    child->setWidth(300);
    letPass(Schedule::frameMs);
    EXPECT_EQ(panel->height(), 160);
    EXPECT_GT(panel->draws, before);
}

TEST_F(ComponentTest, componentsThatUndoEachOtherDoNotSpin)
{
    const auto rival = make<Panel>();
    // Each draw makes the other one a pixel wider and so invalid again, which would never end by
    // itself.
    panel->onDraw = [&] { rival->setWidth(rival->width() + 1); };
    rival->onDraw = [&] { panel->setWidth(panel->width() + 1); };
    stage->addChild(panel);
    stage->addChild(rival);
    letPass(50);
    // Whatever the number of draws is by now, a whole second more must not add to it. The cycle
    // has to be broken off, not just spread over the frames.
    const int draws = panel->draws;
    letPass(1000);
    EXPECT_EQ(panel->draws, draws);
    panel->invalidate();
    letPass(Schedule::frameMs);
    letPass(Schedule::frameMs);
    EXPECT_GT(panel->draws, draws) << "it can still be drawn";
}

TEST_F(ComponentTest, enablingBringsBackThePointerInputOfBefore)
{
    panel->setPointerChildrenEnabled(false);
    panel->setEnabled(false);
    // The second call finds the input already off. It must not remember that as the earlier
    // setting, or enabling would bring back a panel that does not react.
    panel->setEnabled(false);
    EXPECT_FALSE(panel->isPointerEnabled());
    panel->setEnabled(true);
    EXPECT_TRUE(panel->isPointerEnabled());
    EXPECT_FALSE(panel->arePointerChildrenEnabled());
}

TEST_F(ComponentTest, itsSizeIsItsOwn)
{
    panel->setSize(100, 50);
    panel->graphics().beginFill(0);
    panel->graphics().drawRect(0, 0, 500, 500);
    // Neither the scale nor the drawing of 500 pixels counts for the size, and setting the width
    // later does not touch the scale in return.
    panel->setScaleX(2);
    EXPECT_EQ(panel->width(), 100);
    panel->setWidth(40.5);
    EXPECT_EQ(panel->width(), 40.5);
    EXPECT_EQ(panel->scaleX(), 2);
}

}  // namespace
}  // namespace aulivo

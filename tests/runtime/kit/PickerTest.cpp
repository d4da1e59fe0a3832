/*
 * Drives a picker on a stage by pointer input and by its setters, then checks which rows it
 * reports as selected and which events it sends. The constructor fills two columns, puts the
 * picker on the stage and lets `told` note what it hears, so that a test compares one joined line
 * of words. Taps go through the stage, and two seconds pass after each, so that a movement can
 * settle before the next step.
 */
#include <gtest/gtest.h>

#include "runtime/display/Stage.h"
#include "runtime/kit/LabelCellRenderer.h"
#include "runtime/kit/Picker.h"
#include "runtime/time/Schedule.h"
#include "support/Heard.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;

/// Two columns of 20 rows, each 50 wide; a row is 20 high. Open it reaches from 80 to 140.
class PickerTest : public ::testing::Test {
protected:
    PickerTest()
    {
        for (const int factor : {1, 10}) {
            Value column = Value::list();
            for (int row = 0; row < 20; ++row)
                column.append(Value::record({{"label", row * factor}, {"value", row * factor}}));
            picker->addItem(column);
        }
        picker->setSize(100, 20);
        picker->setPosition(0, 100);
        stage->addChild(picker);
        told.listenTo(*picker, {Picker::opened, Picker::select, Picker::closed});
        letPass(Schedule::frameMs);
    }
    void tap(double x, double y)
    {
        stage->pointerPressed({x, y});
        stage->pointerReleased({x, y});
        letPass(2000);
    }

    std::shared_ptr<Stage> stage = make<Stage>(300, 300);
    std::shared_ptr<Picker> picker = make<Picker>(20, [] { return make<LabelCellRenderer>(); });
    testing::Heard told;
};

TEST_F(PickerTest, turnsItsColumnsWhileItIsOpen)
{
    // The second column counts in tens, so its row 5 holds 50.
    picker->setSelectedIndices({3, 5});
    letPass(Schedule::frameMs);
    EXPECT_EQ(picker->selectedItems()[1]["value"], Value(50));

    tap(75, 110);
    EXPECT_EQ(told.join(u' '), u"open"_s);
    tap(75, 130);  // the row below
    EXPECT_EQ(picker->selectedIndices(), std::vector({3, 6}));
    EXPECT_EQ(told.join(u' '), u"open select"_s);

    // The finger goes up from 110 to 63, that is 47 pixels or 2.35 rows. From row 3 the column
    // gets to 5.35, and row 5 is nearest to the middle.
    stage->pointerPressed({25, 110});
    for (const int y : {100, 90, 80, 63}) {
        letPass(100);
        stage->pointerMoved({25.0, static_cast<double>(y)});
    }
    EXPECT_EQ(picker->selectedIndices(), std::vector({5, 6})) << "what is in the middle is selected at any time";
    letPass(200);
    stage->pointerReleased({25, 63});
    letPass(2000);
    EXPECT_EQ(told.join(u' '), u"open select select"_s) << "the release outside is no tap there";
    // A tap on the row that is already in the middle closes the picker and sends no further
    // select.
    tap(25, 110);
    EXPECT_EQ(told.join(u' '), u"open select select close"_s);
    tap(25, 130);
    EXPECT_EQ(picker->selectedIndices(), std::vector({5, 6})) << "closed it does not reach there";
}

TEST_F(PickerTest, closesAfterWhateverElseWasTapped)
{
    const auto button = make<Node>();
    button->graphics().beginFill(0);
    button->graphics().drawRect(200, 200, 50, 50);
    button->addEventListener(PointerEvent::click, [this] { told += u"button"_s; });
    stage->addChild(button);
    tap(25, 110);
    // The tap that closes the picker still reaches the button, and the button hears it first.
    tap(220, 220);
    EXPECT_EQ(told.join(u' '), u"open button close"_s);
}

TEST_F(PickerTest, keepsWhatIsSelectedWhenOtherColumnsChange)
{
    picker->setSelectedIndices({19, 5});
    // A column of one row has no row 19, so its selection falls to 0.
    picker->replaceItemAt(Value::list({Value::record({{"label", "only"}})}), 0);
    EXPECT_EQ(picker->selectedIndices(), std::vector({0, 5}));
    picker->removeItemAt(0);
    EXPECT_EQ(picker->selectedIndices(), std::vector({5}));
    // The empty column pushes the remaining one to index 1, from where row 7 is taken. Having no
    // rows, it reports -1 itself.
    picker->addItemAt(Value::list(), 0);
    picker->setSelectedItems({Value(), picker->getItemAt(1)[7]});
    letPass(Schedule::frameMs);
    EXPECT_EQ(picker->selectedIndices(), std::vector({-1, 7}));
}

}  // namespace
}  // namespace aulivo

/*
 * Puts a picker of four columns above a label, opens, closes and resizes it, and reads the layout
 * back. The panel stacks the two, so the label's y has to follow the picker's height. The steps
 * build on one another: the later ones need the picker closed again and 400 wide.
 */
#include <gtest/gtest.h>

#include "mobile/MobileStage.h"
#include "runtime/time/Schedule.h"
#include "support/waitFor.h"
#include "ui/QZLabel.h"
#include "ui/QZLabelPicker.h"

namespace aulivo {
namespace {

using testing::letPass;

TEST(QZLabelPicker, growsAndMovesWhatIsBelowIt)
{
    testing::MobileStage mobile;
    const Value rows = Value::list({Value::record({{"label", "128kbps"}}), Value::record({{"label", "256kbps"}})});
    const auto picker = make<QZLabelPicker>(
        std::vector<QZLabelPickerRowData>{{"Bandwidth", rows}, {"Buffer", rows}, {"Two\nlines", rows}, {"", rows}},
        400);
    const auto below = make<QZLabel>();
    below->setText("below");
    const auto panel = make<QZScreen>();
    panel->align = QZContainer::Align::Near;
    panel->addChild(picker);
    panel->addChild(below);
    mobile.app->pushView(panel);
    letPass(Schedule::frameMs);

    const auto headings = picker->childAt(1);
    // Four columns share the width of 400, so each gets 100; at 200, further down, each gets 50.
    EXPECT_EQ(headings->childAt(2)->x(), 100);
    EXPECT_EQ(headings->childAt(3)->width(), 100);
    const double closed = headings->height() + 44 + 8;
    const double open = headings->height() + 120 + 8;
    EXPECT_EQ(picker->height(), closed);
    EXPECT_EQ(below->y(), closed);

    double heard = 0;
    for (const char* type : {"open", "close"})
        picker->addEventListener(type, [&] { heard = below->y(); });
    // 22 above the lower edge lies within the closed row of 44.
    const QPointF row = picker->toStage({50, closed - 22});
    mobile.stage->pointerPressed(row);
    mobile.stage->pointerReleased(row);
    EXPECT_EQ(heard, open) << "laid out before the listeners hear of it";
    EXPECT_EQ(picker->height(), open);
    mobile.stage->pointerPressed({700, 500});
    mobile.stage->pointerReleased({700, 500});
    EXPECT_EQ(heard, closed);

    picker->setSelectedIndices({1, 0, 1, 0});
    picker->setWidth(400);
    EXPECT_EQ(picker->selectedIndices(), std::vector({1, 0, 1, 0}));
    // The same width again has kept the selection, but a new one sets each index back to 0.
    picker->setWidth(200);
    EXPECT_EQ(picker->selectedIndices(), std::vector({0, 0, 0, 0}));
    EXPECT_EQ(picker->childAt(1)->childAt(3)->width(), 50);
    // Adding an item leaves the four columns as they are, and asking for one gives null.
    picker->addItem(rows);
    EXPECT_EQ(picker->dataProvider().size(), 4);
    EXPECT_EQ(picker->getItemAt(0), Value(nullptr));
    picker->destroy();
}

}  // namespace
}  // namespace aulivo

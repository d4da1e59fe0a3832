/*
 * Turns a list into a wheel whose scroll position decides the selection. The end room lets each
 * row reach the middle, where the position is row times row height. turn() selects while the rows
 * move, and rest() reports once they stop.
 */
#include "runtime/kit/PickerColumn.h"

#include <cmath>

namespace aulivo {

void PickerColumn::initialize()
{
    List::initialize();
    pane()->setStep(rowHeight());
    pane()->addEventListener(ScrollPane::moved, {this, &PickerColumn::turn});
    pane()->addEventListener(ScrollPane::ended, {this, &PickerColumn::rest});
}

void PickerColumn::setSize(double width, double height)
{
    List::setSize(width, height);
    List::setSelectedIndex(selectedIndex());  // into the middle again
}

void PickerColumn::setSelectedIndex(int index)
{
    List::setSelectedIndex(std::clamp(index, 0, std::max(0, itemCount() - 1)));
    // A selection set by code counts as reported, so rest() stays silent about it.
    _reported = selectedIndex();
}

void PickerColumn::itemsChanged(int index, int removed, int added)
{
    const int selected = selectedIndex();
    List::itemsChanged(index, removed, added);
    // If the selected row was removed, its number is kept and clamped: losing the last of 5 rows
    // selects row 3.
    setSelectedIndex(selectedIndex() < 0 ? selected : selectedIndex());
}

void PickerColumn::choose(int row)
{
    if (row == selectedIndex())
        dispatchEvent(confirm);
    else
        pane()->glideTo(row * rowHeight());
}

void PickerColumn::turn()
{
    const int row = static_cast<int>(std::round(pane()->scrollPosition() / rowHeight()));
    takeSelection(std::clamp(row, 0, itemCount() - 1));
}

void PickerColumn::rest()
{
    // The exchange yields the row reported before, while storing the current one.
    if (std::exchange(_reported, selectedIndex()) != selectedIndex())
        dispatchEvent(select);
}

}  // namespace aulivo

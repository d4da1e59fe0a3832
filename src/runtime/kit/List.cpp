/*
 * Shows a long list of items with a few cells that are used again as the rows scroll. Changes of
 * items, size or selection leave marks, and draw() works through them; scrolling and touches go
 * straight to showRows(), which gives each cell its row, place, state and item. A press sets
 * _pressedIndex, moving off the row or dragging clears it, and a release on a row still pressed
 * ends in choose().
 */
#include "runtime/kit/List.h"

#include <cmath>

namespace aulivo {
namespace {

const QString itemsMark = QStringLiteral("content_update");
const QString selectionMark = QStringLiteral("selection");

}  // namespace

List::List(double rowHeight, CellClass cellClass) : _rowHeight(rowHeight), _cellClass(std::move(cellClass)) {}

void List::initialize()
{
    DataComponent::initialize();
    addChild(_pane);
    _pane->setContent(_rows);
    _pane->addEventListener(ScrollPane::moved, {this, &List::showRows});
    _rows->addEventListener(PointerEvent::press, {this, &List::press});
    addEventListener(PointerEvent::move, {this, &List::follow});
    addEventListener(PointerEvent::release, {this, &List::release});
    addEventListener(PointerEvent::rollOut, [this] { setPressed(-1); });
}

void List::destroy()
{
    removeAll();
    setCellCount(0);
    _pane->destroy();
    DataComponent::destroy();
}

// Rows

void List::itemsChanged(int index, int removed, int added)
{
    // Keeps the selection on its item: with row 5 selected, two rows inserted at 3 make it 7. If
    // the selected row itself is removed, nothing is selected, but a replacement by as many rows
    // keeps the number.
    if (_selectedIndex >= index + removed)
        _selectedIndex += added - removed;
    else if (_selectedIndex >= index && removed != added)
        _selectedIndex = -1;
    _pressedIndex = -1;
    invalidate(itemsMark);
}

void List::draw()
{
    // The order matters: reveal() needs the new sizes to scroll within, and showRows() needs the
    // final scroll position and the emptied cells.
    if (isInvalid(Mark::size) || isInvalid(itemsMark))
        fitRows();
    if (isInvalid(selectionMark))
        reveal(_selectedIndex);
    if (isInvalid(itemsMark))
        refreshCells();
    showRows();
}

void List::fitRows()
{
    _rows->setSize(width(), itemCount() * _rowHeight + 2 * endRoom());
    _rows->graphics().clear();
    // A fill without opacity, so that the whole area can be touched and not just the cells.
    _rows->graphics().beginFill(0, 0);
    _rows->graphics().drawRect(0, 0, _rows->width(), _rows->height());
    _pane->setSize(width(), height());
    _pane->update();

    // One more than fits, for rows cut at both ends: a height of 100 with rows of 40 gives 4, and
    // scrolled by 30 it does show parts of rows 0 to 3.
    setCellCount(static_cast<int>(std::ceil(height() / _rowHeight)) + 1);
    for (const auto& cell : _cells)
        cell->setSize(width(), _rowHeight);
}

void List::setCellCount(int count)
{
    for (; std::ssize(_cells) > count; _cells.pop_back()) {
        _cells.back()->destroy();
        _rows->removeChild(_cells.back().get());
    }
    while (std::ssize(_cells) < count) {
        _cells.push_back(_cellClass());
        _rows->addChild(_cells.back());
    }
}

void List::refreshCells()
{
    // Emptied cells differ from their items, so showRows() hands the data over anew.
    for (const auto& cell : _cells)
        cell->setData({});
}

void List::showRows()
{
    const int count = static_cast<int>(_cells.size());
    const int first = static_cast<int>(std::floor((_pane->scrollPosition() - endRoom()) / _rowHeight));
    for (int row = first; row < first + count; ++row) {
        // The remainder of a negative row is negative, hence the second step: with 4 cells, row -1
        // gets cell 3. Scrolling on by one row changes the row of a single cell.
        CellRenderer& cell = *_cells[(row % count + count) % count];
        const bool isRow = row >= 0 && row < itemCount();
        cell.setVisible(isRow);
        cell.setY(endRoom() + row * _rowHeight);
        cell.setState(stateOf(row));
        if (const Value item = getItemAt(row); item != cell.data())
            cell.setData(item);
        if (cell.isInvalid())
            cell.drawNow();  // at the next frame it would have shown another row's look in this one
    }
}

void List::reveal(int row)
{
    if (row < 0)
        return;
    const double top = row * _rowHeight;
    const double bottom = top + _rowHeight + 2 * endRoom();
    // Scrolls no further than needed: row 5 of height 40 in a view of 100, without end room,
    // allows 140 to 200, so 0 becomes 140 and 150 stays. The min keeps the range valid when the
    // view is lower than a row.
    _pane->setScrollPosition(std::clamp(_pane->scrollPosition(), std::min(bottom - height(), top), top));
}

QString List::stateOf(int row) const
{
    if (row == _selectedIndex)
        return row == _pressedIndex ? ControlState::downSelected : ControlState::selected;
    if (row == _pressedIndex)
        return ControlState::down;
    return row % 2 == 0 ? ControlState::up : ControlState::upOdd;
}

// Selection

void List::setSelectable(bool selectable)
{
    _isSelectable = selectable;
    setPressed(-1);
}

void List::setSelectedIndex(int index)
{
    _selectedIndex = index < itemCount() ? index : -1;
    invalidate(selectionMark);
}

void List::choose(int row)
{
    takeSelection(row);
    dispatchEvent(select);
}

void List::takeSelection(int row)
{
    if (row == _selectedIndex)
        return;
    _selectedIndex = row;
    showRows();
}

void List::press()
{
    if (_isSelectable)
        setPressed(rowUnderPointer());
}

void List::follow()
{
    if (_pane->isDragged() || rowUnderPointer() != _pressedIndex)
        setPressed(-1);
}

void List::release()
{
    // Read first, because setPressed(-1) clears it.
    const int row = _pressedIndex;
    setPressed(-1);
    if (row >= 0)
        choose(row);
}

void List::setPressed(int row)
{
    if (row == _pressedIndex)
        return;
    _pressedIndex = row;
    showRows();
}

int List::rowUnderPointer() const
{
    const int row = static_cast<int>(std::floor((_rows->pointerPosition().y() - endRoom()) / _rowHeight));
    return row < itemCount() ? std::max(row, -1) : -1;
}

void List::leftStage()
{
    setPressed(-1);
    DataComponent::leftStage();
}

}  // namespace aulivo

/*
 * Puts one PickerColumn for each item side by side on a common face, with lines and shading drawn
 * over them. Opening and closing changes just _isOpen and marks the size invalid; draw() then
 * gives face and columns the open or the closed height. Taps are judged in tapped(), at the
 * stage's click: by then a column has had its release and may have set _isConfirmed.
 */
#include "runtime/kit/Picker.h"

#include <cmath>

#include "runtime/display/Stage.h"

namespace aulivo {
namespace {

constexpr QRgb paper = 0xFFFFFF;
constexpr QRgb ink = 0x7C828A;
constexpr double border = 3;  // room for the face's own

}  // namespace

Picker::Picker(double rowHeight, List::CellClass cellClass)
    : _rowHeight(rowHeight), _openHeight(3 * rowHeight), _cellClass(std::move(cellClass))
{
}

void Picker::initialize()
{
    DataComponent::initialize();
    addChild(_face);
    addChild(_signs);
    // The signs lie over the columns and would otherwise catch their touches.
    _signs->setPointerEnabled(false);
}

void Picker::destroy()
{
    removeAll();
    DataComponent::destroy();
}

// Columns

void Picker::itemsChanged(int index, int removed, int added)
{
    // Only the difference in number creates or destroys columns; the others stay and get new rows.
    // With 3 removed and 1 added, two columns go and the third is filled again.
    for (; removed > added; --removed) {
        _columns[index]->destroy();
        removeChild(_columns[index].get());
        _columns.erase(_columns.begin() + index);
    }
    for (; added > removed; ++removed)
        _columns.insert(_columns.begin() + index, makeColumn());
    for (int i = index; i < index + added; ++i)
        _columns[i]->setDataProvider(getItemAt(i));
    invalidate();
}

std::shared_ptr<PickerColumn> Picker::makeColumn()
{
    const auto column = make<PickerColumn>(_rowHeight, _cellClass);
    column->addEventListener(PickerColumn::select, {this, [this] { dispatchEvent(select); }});
    // Just noted here: closing at once would let the click that follows open the picker again.
    column->addEventListener(PickerColumn::confirm, {this, [this] { _isConfirmed = true; }});
    // Taking the place of the signs puts the column below them, so the lines stay on top.
    addChildAt(column, childIndex(_signs.get()));
    return column;
}

std::vector<int> Picker::selectedIndices() const
{
    std::vector<int> indices;
    for (const auto& column : _columns)
        indices.push_back(column->selectedIndex());
    return indices;
}

void Picker::setSelectedIndices(const std::vector<int>& indices)
{
    // Surplus indices are ignored, and columns without an index keep their selection.
    for (std::size_t i = 0; i < std::min(indices.size(), _columns.size()); ++i)
        _columns[i]->setSelectedIndex(indices[i]);
}

std::vector<Value> Picker::selectedItems() const
{
    std::vector<Value> items;
    for (const auto& column : _columns)
        items.push_back(column->selectedItem());
    return items;
}

void Picker::setSelectedItems(const std::vector<Value>& items)
{
    for (std::size_t i = 0; i < std::min(items.size(), _columns.size()); ++i)
        _columns[i]->setSelectedIndex(_columns[i]->indexOf(items[i]));
}

// Open and closed

void Picker::setOpenHeight(double height)
{
    _openHeight = height;
    invalidate(Mark::size);
}

void Picker::setOpen(bool open)
{
    if (open == _isOpen)
        return;
    _isOpen = open;
    invalidate(Mark::size);
    dispatchEvent(open ? opened : closed);
}

void Picker::onAdded()
{
    DataComponent::onAdded();
    // A click comes last of all: what else was tapped has acted before the closing picker moves it away.
    stage()->addEventListener(PointerEvent::click, {this, &Picker::tapped});
}

void Picker::tapped(const PointerEvent& event)
{
    const auto target = std::dynamic_pointer_cast<Node>(event.target());
    // Reading the flag also clears it, so it counts for one click. A click inside opens the picker
    // or leaves it open, unless it confirmed the picked row; a click outside closes it.
    const bool isConfirmed = std::exchange(_isConfirmed, false);
    setOpen(contains(target.get()) && !isConfirmed);
}

// Look

void Picker::draw()
{
    const double shown = _isOpen ? _openHeight : _rowHeight;
    // Negative while the open height exceeds the picker's own: 150 in a height of 50 gives -50, so
    // it reaches out 50 at both ends.
    const double top = (height() - shown) / 2;
    // The max avoids a division by zero while there are no columns.
    const double columnWidth = width() / std::max(1, itemCount());
    _face->setPosition(0, top);
    _face->setSize(width(), shown);
    _face->setState(_isOpen ? ControlState::focus : ControlState::up);
    for (std::size_t i = 0; i < _columns.size(); ++i) {
        _columns[i]->setPosition(columnWidth * static_cast<double>(i), top + border);
        _columns[i]->setSize(columnWidth, shown - 2 * border);
        // While closed, the columns get no touches, so the first tap can't turn or confirm a row.
        _columns[i]->setPointerChildrenEnabled(_isOpen);
    }
    _signs->setY(top);
    drawSigns(columnWidth, shown);
}

void Picker::drawSigns(double columnWidth, double shown)
{
    Graphics& signs = _signs->graphics();
    signs.clear();
    // Where the picked row begins: 150 shown with rows of 50 gives 50, so the two lines stand at
    // 50 and 100.
    const double above = (shown - _rowHeight) / 2;
    const double inset = _rowHeight / 5;
    if (_isOpen)
        fadeRows({inset, border, width() - 2 * inset, above - border}, shown - above);

    // The thickness grows with the rows but stays at least 1: rows of 44 give 1, rows of 88 give
    // 2.
    signs.lineStyle(std::max(1.0, std::round(_rowHeight / 44)), ink, 1, true);
    for (int i = 0; i < itemCount(); ++i) {
        const double left = columnWidth * i;
        if (i > 0) {
            signs.moveTo(left, inset);
            signs.lineTo(left, shown - inset);
        }
        if (_isOpen) {
            for (const double y : {above, above + _rowHeight}) {
                signs.moveTo(left + inset, y);
                signs.lineTo(left + columnWidth - inset, y);
            }
        } else {
            // A negative height points the chevron up. With rows of 100 its foot is at 16 and its
            // tip at 8; the lower one runs from 84 to 92.
            drawChevron(left + columnWidth / 2, _rowHeight * 0.16, -_rowHeight * 0.08);
            drawChevron(left + columnWidth / 2, _rowHeight * 0.84, _rowHeight * 0.08);
        }
    }
    signs.noLine();
}

/// The rows above and below the picked ones, toward the edges.
void Picker::fadeRows(QRectF above, double belowTop)
{
    Gradient shade{.colours = {paper, paper}, .alphas = {0.9, 0.2}, .ratios = {0, 255}, .angleDegrees = 90};
    for (const double top : {above.top(), belowTop}) {
        above.moveTop(top);
        shade.box = above;
        _signs->graphics().beginFill(shade);
        _signs->graphics().drawRect(above.x(), above.y(), above.width(), above.height());
        // Mirrors the shade for the second band, so both are densest at the outer edge and
        // lightest beside the picked row.
        std::swap(shade.alphas[0], shade.alphas[1]);
    }
    _signs->graphics().endFill();
}

void Picker::drawChevron(double middle, double foot, double height)
{
    const double half = _rowHeight / 10;
    _signs->graphics().moveTo(middle - half, foot);
    _signs->graphics().lineTo(middle, foot + height);
    _signs->graphics().lineTo(middle + half, foot);
}

}  // namespace aulivo

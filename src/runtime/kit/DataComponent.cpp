/*
 * Keeps the items in a vector and sends each insertion, removal and replacement through one
 * splice, which then reports the changed range to the subclass. Updates report a range without
 * touching the items.
 */
#include "runtime/kit/DataComponent.h"

namespace aulivo {

int DataComponent::indexOf(const Value& item) const
{
    const auto found = std::ranges::find(_items, item);
    return found == _items.end() ? -1 : static_cast<int>(found - _items.begin());
}

void DataComponent::setDataProvider(const Value& items)
{
    // One splice for old and new items together, so the subclass hears of a single change.
    splice(0, itemCount(), items.items());
}

Value DataComponent::getItemAt(int index) const
{
    return has(index) ? _items[index] : Value();
}

void DataComponent::replaceItemAt(const Value& item, int index)
{
    if (has(index))
        splice(index, 1, {&item, 1});
}

void DataComponent::removeItemAt(int index)
{
    // Also catches the -1 that `indexOf` gives for an unknown item.
    if (has(index))
        splice(index, 1, {});
}

void DataComponent::updateItemsAt(int index, int count)
{
    if (has(index))
        itemsChanged(index, count, count);
}

void DataComponent::splice(int index, int removed, std::span<const Value> added)
{
    index = std::clamp(index, 0, itemCount());
    const std::vector<Value> arriving(added.begin(), added.end());  // they may be these very items
    const auto from = _items.begin() + index;
    // `erase` returns the place behind the gap, which is where the new items go. `removed` must
    // not reach past the end; it isn't checked here.
    _items.insert(_items.erase(from, from + removed), arriving.begin(), arriving.end());
    // Comes last, so that the subclass already finds the new items.
    itemsChanged(index, removed, static_cast<int>(arriving.size()));
}

}  // namespace aulivo

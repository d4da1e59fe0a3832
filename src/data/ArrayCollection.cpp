/*
 * Finds an item by comparing from the front, so of equal items the first one's index is returned.
 */
#include "data/ArrayCollection.h"

#include <algorithm>

namespace aulivo {

int ArrayCollection::getItemIndex(const Value& value) const
{
    const auto items = _source.items();
    const auto found = std::ranges::find(items, value);
    return found == items.end() ? -1 : static_cast<int>(found - items.begin());
}

}  // namespace aulivo

/*
 * Keeps entries in a vector for their order and, once there are more than twelve, a hash from key
 * to position. Every lookup goes through indexOf(), which takes an empty hash as the sign to
 * search the vector, so set() and remove() must keep the positions in step.
 */
#include "runtime/value/ValueRecord.h"

#include <algorithm>

namespace aulivo {
namespace {
constexpr std::size_t searchedWithoutIndex = 12;
}

ValueRecord::ValueRecord(std::vector<Value::Entry> entries)
{
    _entries.reserve(entries.size());
    // Goes through set(), so that repeated keys merge.
    for (auto& [key, value] : entries)
        set(key, std::move(value));
}

const Value* ValueRecord::find(const QString& key) const
{
    const int index = indexOf(key);
    // The pointer is good only until an entry is added or removed.
    return index < 0 ? nullptr : &_entries[index].second;
}

void ValueRecord::set(const QString& key, Value value)
{
    if (const int index = indexOf(key); index >= 0) {
        _entries[index].second = std::move(value);
        return;
    }
    _entries.emplace_back(key, std::move(value));
    if (!_index.isEmpty()) {
        _index.insert(key, static_cast<int>(_entries.size()) - 1);
    } else if (_entries.size() > searchedWithoutIndex) {
        // The thirteenth entry brings the index, which then covers all earlier ones too.
        for (int i = 0; i < static_cast<int>(_entries.size()); ++i)
            _index.insert(_entries[i].first, i);
    }
}

void ValueRecord::remove(const QString& key)
{
    const int index = indexOf(key);
    if (index < 0)
        return;
    _entries.erase(_entries.begin() + index);
    if (_index.isEmpty())
        return;
    _index.remove(key);
    // Everything behind the gap has moved down by one.
    for (auto i = index; i < static_cast<int>(_entries.size()); ++i)
        _index[_entries[i].first] = i;
}

int ValueRecord::indexOf(const QString& key) const
{
    if (!_index.isEmpty())
        return _index.value(key, -1);
    const auto found = std::ranges::find(_entries, key, &Value::Entry::first);
    return found == _entries.end() ? -1 : static_cast<int>(found - _entries.begin());
}

}  // namespace aulivo

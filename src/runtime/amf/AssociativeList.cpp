/*
 * Sorts entries by key into a list and a record, which finish() joins once all have been added.
 */
#include "runtime/amf/AssociativeList.h"

#include "runtime/value/limits.h"

namespace aulivo {

void AssociativeList::add(const QString& key, const Value& value)
{
    bool isNumber = false;
    const int index = key.toInt(&isNumber);
    // Comparing with the number written anew keeps keys such as "007" or "+7" as names; "7" is a
    // place.
    if (isNumber && index >= 0 && index <= limits::sparseIndex && key == QString::number(index))
        _list.set(index, value);
    else
        _named.set(key, value);
}

Value AssociativeList::finish()
{
    if (_list.items().empty() && _named.size() > 0)
        return _named;
    for (const auto& [key, value] : _named.entries())
        _list.set(key, value);
    return _list;
}

}  // namespace aulivo

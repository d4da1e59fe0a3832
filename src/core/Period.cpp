/*
 * Finds the earliest and the latest of the given dates in one pass and prints both ends as text.
 */
#include "core/Period.h"

#include "core/DateUtils.h"

namespace aulivo {

Period::Period(const std::vector<std::optional<Date>>& dates)
{
    for (const auto& date : dates) {
        if (!date)
            continue;
        // The first date becomes both ends, so a single date gives a period of no length.
        if (!_from || date->epochMs < _from->epochMs)
            _from = date;
        if (!_to || date->epochMs > _to->epochMs)
            _to = date;
    }
}

QString Period::toString() const
{
    // A missing end leaves its side empty; without dates the result is just " - ".
    const auto text = [](const std::optional<Date>& end) { return end ? DateUtils::format(*end) : QString(); };
    return text(_from) + u" - "_s + text(_to);
}

}  // namespace aulivo

/*
 * Keeps the playlist ordered by rate while entries are added, and takes entries out by exact rate.
 */
#include "net/video/DynamicStreamItem.h"

#include <algorithm>

namespace aulivo {

void DynamicStreamItem::addStream(const QString& name, double rate)
{
    // upper_bound puts an equal rate behind those already there, so duplicates keep their order of
    // arrival.
    _playlist.insert(std::ranges::upper_bound(_playlist, rate, {}, &Entry::rate), {name, rate});
}

bool DynamicStreamItem::removeStreamRate(double rate)
{
    const auto found = std::ranges::find(_playlist, rate, &Entry::rate);
    if (found == _playlist.end())
        return false;
    _playlist.erase(found);
    return true;
}

}  // namespace aulivo

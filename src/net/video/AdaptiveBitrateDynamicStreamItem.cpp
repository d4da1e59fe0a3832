/*
 * Keeps the variants sorted by rate as they are added, so that lookups can rely on that order.
 */
#include "net/video/AdaptiveBitrateDynamicStreamItem.h"

#include <algorithm>
#include <cmath>

namespace aulivo {

void AdaptiveBitrateDynamicStreamItem::addStream(const QString& name, double bitRate, double resolution)
{
    // NaN has no place in an order and would spoil later searches.
    if (!std::isnan(bitRate))
        _streams.insert(std::ranges::upper_bound(_streams, bitRate, {}, &Variant::rate), {name, bitRate, resolution});
}

double AdaptiveBitrateDynamicStreamItem::initBitRate() const
{
    const auto above = std::ranges::upper_bound(_streams, INIT_BIT_RATE, {}, &Variant::rate);
    return above == _streams.begin() ? 0 : std::prev(above)->rate;
}

}  // namespace aulivo

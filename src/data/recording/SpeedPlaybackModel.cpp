/*
 * Keeps the stream lists of each playback speed and finds them by speed.
 */
#include "data/recording/SpeedPlaybackModel.h"

#include <algorithm>

namespace aulivo {

void SpeedPlaybackModel::setData(const Value& data, Value originData)
{
    // Frees the old entries, so pointers from getSpeedPlaybackData end here.
    _speeds.clear();
    // Goes in first, which keeps normal speed at the front.
    if (originData.isRecord()) {
        originData.set("speed", 1);
        _speeds.emplace_back(originData);
    }
    for (const Value& entry : data.items()) {
        if (!entry.isNothing())
            _speeds.emplace_back(entry);
    }
}

std::vector<double> SpeedPlaybackModel::speedPlaybackTypes() const
{
    std::vector<double> types;
    for (const SpeedPlaybackData& speed : _speeds)
        types.push_back(speed.speed);
    return types;
}

const SpeedPlaybackData* SpeedPlaybackModel::getSpeedPlaybackData(double playScale) const
{
    // Compares exactly and returns the first match.
    const auto found = std::ranges::find(_speeds, playScale, &SpeedPlaybackData::speed);
    return found == _speeds.end() ? nullptr : &*found;
}

}  // namespace aulivo

/*
 * Reads one speed's stream lists from the server's record.
 */
#include "data/recording/SpeedPlaybackData.h"

#include <limits>

namespace aulivo {

// A missing or zero speed becomes NaN, which equals nothing, so a lookup by speed never finds such
// an entry.
SpeedPlaybackData::SpeedPlaybackData(const Value& data)
    : speed(data["speed"].truth() ? data["speed"].toNumber() : std::numeric_limits<double>::quiet_NaN()),
      presenterStreamDatas(OndemandStreamData::listOf(data["presenter"])),
      audienceStreamDatas(OndemandStreamData::listOf(data["audience"])),
      sharingStreamDatas(OndemandStreamData::listOf(data["sharing"])),
      movieStreamDatas(OndemandStreamData::listOf(data["movie"]))
{
}

}  // namespace aulivo

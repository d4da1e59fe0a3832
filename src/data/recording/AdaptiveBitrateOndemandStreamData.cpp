/*
 * Reads one variant from a settings entry; OndemandStreamData::fileName derives the stream name,
 * and the two numbers go through settings::toNumber.
 */
#include "data/recording/AdaptiveBitrateOndemandStreamData.h"

#include "data/recording/OndemandStreamData.h"
#include "data/settings/Setting.h"

namespace aulivo {

AdaptiveBitrateOndemandStreamData::AdaptiveBitrateOndemandStreamData(const Value& entry)
    : streamName(OndemandStreamData::fileName(entry, ".mp4")),
      resolution(settings::toNumber(entry["resolution"])),
      bitRate(settings::toNumber(entry["bitRate"]))
{
}

}  // namespace aulivo

#pragma once

#include "data/recording/OndemandStartPositionData.h"
#include "runtime/value/Value.h"

/// The stored list of resume positions: one entry a recording, the one saved last at the end.
namespace aulivo::OndemandResumePlayUtil {

[[nodiscard]] OndemandStartPositionData getResumeDataFromPublicKey(const Value& list, const QString& publicKey);
/// The list with the recording's position in it. Takes any other value for an empty list.
[[nodiscard]] Value getSaveData(const Value& list, const QString& publicKey, int sceneIndex, int secTime);

}  // namespace aulivo::OndemandResumePlayUtil

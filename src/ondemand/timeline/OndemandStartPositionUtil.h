#pragma once

#include "data/recording/OndemandStartPositionData.h"

namespace aulivo::OndemandStartPositionUtil {

/// Where playback of the loaded recording begins: where its settings say, else where the viewer left it, if they allow
/// that. Without a sensible place the position is invalid: from the beginning.
[[nodiscard]] OndemandStartPositionData create(const OndemandStartPositionData& localResumeData);

}  // namespace aulivo::OndemandStartPositionUtil

#pragma once

#include "data/recording/OndemandStartPositionData.h"

/// Where playback of the loaded recording begins.
namespace aulivo::OndemandStartPositionUtil {

/// Where the recording's settings say, else where the viewer left it, if they allow that. Without a sensible place the
/// position is invalid: from the beginning.
[[nodiscard]] OndemandStartPositionData create(const OndemandStartPositionData& localResumeData);

/// Of a text like "2sc1h05m30s", "12m30s" or "45s"; scenes are counted from 1. Invalid for anything else.
[[nodiscard]] OndemandStartPositionData fromParameter(const QString& text);

}  // namespace aulivo::OndemandStartPositionUtil

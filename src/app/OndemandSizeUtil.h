#pragma once

#include "app/SizeUtil.h"

/// Sizes of the players of recordings and documents, which shrink on phones like those of the questionnaires.
namespace aulivo::OndemandSizeUtil {

inline constexpr double ONDEMAND_ADJUST_SCALE = SizeUtil::ADJUST_SCALE;  ///< `optimizeSize` takes it off

using SizeUtil::optimizeSize;
using SizeUtil::plainText;
[[nodiscard]] inline double controllerHeight()
{
    return optimizeSize(80);
}

}  // namespace aulivo::OndemandSizeUtil

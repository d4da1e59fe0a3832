#pragma once

#include "runtime/text/TextFormat.h"

/// Sizes of the questionnaires: on phones a quarter step smaller than the rest.
namespace aulivo::SizeUtil {

inline constexpr double ADJUST_SCALE = 0.25;
// No window goes by these yet
inline constexpr double WINDOW_TITLE_HEIGHT = 37;
inline constexpr double WINDOW_TITLE_BUTTON_WIDTH = 76;
inline constexpr double WINDOW_TITLE_BUTTON_HEIGHT = 33;
inline constexpr double WINDOW_TITLE_TEXT_SIZE = 24;

[[nodiscard]] double optimizeSize(double value);
[[nodiscard]] TextFormat plainText(double designSize, QRgb colour);

}  // namespace aulivo::SizeUtil

#pragma once

#include <QRgb>

/// The colours of the client's own pictures, 0xAARRGGBB. Change the look of the whole set here.
namespace aulivo::palette {

inline constexpr QRgb none = 0x00000000;
inline constexpr QRgb white = 0xFFFFFFFF;

// Greys, dark to light; the darkest frames windows and fills their title bars
inline constexpr QRgb ink = 0xFF1A1311;
inline constexpr QRgb inkSoft = 0xFF3D3532;
inline constexpr QRgb text = 0xFF333333;
inline constexpr QRgb textSoft = 0xFF666666;
inline constexpr QRgb quiet = 0xFF9C9C9C;
inline constexpr QRgb line = 0xFFC0C0C0;
inline constexpr QRgb lineSoft = 0xFFDADADA;
inline constexpr QRgb page = 0xFFEDEDED;
inline constexpr QRgb paper = 0xFFF9F9F9;

// What can be done, and what is chosen
inline constexpr QRgb accent = 0xFF3B5998;
inline constexpr QRgb accentDeep = 0xFF2A4377;
inline constexpr QRgb accentSoft = 0xFFD9E2F3;
inline constexpr QRgb chosen = 0xFF0199B1;
inline constexpr QRgb chosenDeep = 0xFF017A8E;

// What ends something, and what is wrong
inline constexpr QRgb danger = 0xFFC21515;
inline constexpr QRgb dangerDeep = 0xFF8F0F0F;

// On dark or moving ground
inline constexpr QRgb veil = 0xB81A1311;
inline constexpr QRgb veilSoft = 0x661A1311;
inline constexpr QRgb gleam = 0x38FFFFFF;
inline constexpr QRgb gleamLine = 0x70FFFFFF;
inline constexpr QRgb faint = 0x59FFFFFF;

// The ground of the rooms, from top to bottom; `tools/makeAssets` draws it
inline constexpr QRgb roomTop = 0xFF4A4F5C;
inline constexpr QRgb room = 0xFF23262E;

}  // namespace aulivo::palette

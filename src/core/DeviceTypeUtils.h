#pragma once

/// What class of device the client runs on; decided at the first question. A desktop counts as a tablet too.
namespace aulivo::DeviceTypeUtils {

inline constexpr double TABLET_SCREEN_SIZE_INCH = 6.1;

[[nodiscard]] bool isPC();
[[nodiscard]] bool isTablet();
[[nodiscard]] bool isSmartPhone();

// Each changes its own fact only: whoever corrects the class sets both
void setTablet(bool isTablet);
void setSmartPhone(bool isSmartPhone);

/// Whether phones and tablets of this system differ by their screens only.
[[nodiscard]] bool isToldByScreen();
/// Of the screen, in inches.
[[nodiscard]] double screenDiagonal();

}  // namespace aulivo::DeviceTypeUtils

#pragma once

/// What the client decides about its device beyond the base library.
namespace aulivo::AulivoUtil {

inline constexpr double TABLET_SCREEN_SIZE_INCH = 5.1;
inline constexpr double TABLET_SHORTER_SIDE = 600;  ///< units of 1/160 inch

/// Where their screens tell, parts tablets from phones: by a smaller diagonal than the base library, and by the room
/// for what tablets show side by side. Called once, before any size is.
void setDeviceType();
[[nodiscard]] int getIOSMajorVersion();  ///< 0 on other systems

}  // namespace aulivo::AulivoUtil

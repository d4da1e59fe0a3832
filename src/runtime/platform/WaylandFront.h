#pragma once

#include <QByteArray>

/// On a Wayland desktop a program comes to the front only by leave of the one that its user is in.
namespace aulivo::waylandFront {

/// Where programs find the leave when they start.
inline constexpr const char* leaveName = "XDG_ACTIVATION_TOKEN";

/// For the program that our user opens now; empty on other desktops.
[[nodiscard]] QByteArray leaveForAnother();

}  // namespace aulivo::waylandFront

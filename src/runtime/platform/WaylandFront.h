#pragma once

class QWindow;

/// On a Wayland desktop a program comes to the front only by leave of the one that its user is in. For any other leave,
/// the desktop points to its window. On other desktops nothing happens.
namespace aulivo::waylandFront {

/// Where programs find the leave: in the environment that they are started with.
inline constexpr const char* leaveName = "XDG_ACTIVATION_TOKEN";

/// Puts one there, for what the user of this window opens.
void findLeave(QWindow* window);

}  // namespace aulivo::waylandFront

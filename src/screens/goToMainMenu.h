#pragma once

namespace aulivo {

/// From the present screen. Every road returns there.
void goToMainMenu();

}  // namespace aulivo

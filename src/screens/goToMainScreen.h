#pragma once

namespace aulivo {

/// The main menu in place of the present screen: every road returns there.
void goToMainScreen();

}  // namespace aulivo

#pragma once

#include "skins/SkinBase.h"

namespace aulivo {

/// One dark plate for all states of a button: its text tells whether it is pressed.
class ButtonSkin final : public SkinBase {
public:
    ButtonSkin() : SkinBase({}, false) {}

protected:
    void createStates() override;
};

}  // namespace aulivo

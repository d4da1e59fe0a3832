#pragma once

#include "ui/QZScreen.h"

namespace aulivo {

/// Darkens everything beneath a modal view.
class ModalViewBackgroundSkin final : public QZScreen {
protected:
    void initialize() override;
};

}  // namespace aulivo

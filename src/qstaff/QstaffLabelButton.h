#pragma once

#include "runtime/kit/LabelButton.h"

namespace aulivo {

/// The buttons of the staff's panel.
class QstaffLabelButton final : public LabelButton {
protected:
    void initialize() override;
};

}  // namespace aulivo

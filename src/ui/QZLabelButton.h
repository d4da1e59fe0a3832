#pragma once

#include "runtime/kit/LabelButton.h"

namespace aulivo {

/// The text button of alerts and action sheets: bold black on a plain face, white while it is pressed.
class QZLabelButton : public LabelButton {
public:
    /// The dark button that cancels.
    void wearCancelLook();
    /// Wide enough for its text and some room beside it.
    void fitLabel();

protected:
    void initialize() override;
};

}  // namespace aulivo

#pragma once

#include "app/SpinnerVeil.h"

namespace aulivo {

/// Lies over a window while the account is busy.
class QidHideSpinner final : public SpinnerVeil {
public:
    QidHideSpinner() : SpinnerVeil(0.6) {}

    void setVisible(bool visible) override;  ///< what has changed below it takes no tap at once

    void show() { setVisible(true); }
    void hide() { setVisible(false); }
};

}  // namespace aulivo

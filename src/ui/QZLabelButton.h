#pragma once

#include "runtime/kit/LabelButton.h"

namespace aulivo {

/// The text button of alerts and action sheets: bold black on a plain face, white while it is pressed.
class QZLabelButton : public LabelButton {
public:
    /// One that answers a question; the one that cancels is dark.
    [[nodiscard]] static std::shared_ptr<QZLabelButton> create(const QString& label, bool isCancel);
    /// Makes all as wide as the widest.
    static void align(const std::vector<std::shared_ptr<QZLabelButton>>& buttons);

    void fitLabel();  ///< wide enough for its text and some room beside it

protected:
    void initialize() override;

private:
    void wearCancelLook();
};

}  // namespace aulivo

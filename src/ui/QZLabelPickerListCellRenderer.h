#pragma once

#include "runtime/kit/LabelCellRenderer.h"

namespace aulivo {

/// A row of a label picker, in the application's font.
class QZLabelPickerListCellRenderer final : public LabelCellRenderer {
protected:
    void initialize() override;
};

}  // namespace aulivo

#pragma once

#include "runtime/kit/LabelCellRenderer.h"

namespace aulivo {

/// A row of a label picker, in the application's font; smaller where the column is too narrow.
class QZLabelPickerListCellRenderer final : public LabelCellRenderer {
protected:
    void initialize() override;
    void draw() override;
};

}  // namespace aulivo

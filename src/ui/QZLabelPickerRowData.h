#pragma once

#include "runtime/value/Value.h"

namespace aulivo {

/// One column of a label picker.
struct QZLabelPickerRowData {
    QString label;       ///< its heading
    Value dataProvider;  ///< a list of records with a "label"
};

}  // namespace aulivo

#pragma once

#include "skins/SkinImage.h"

namespace aulivo {

/// The pictures of a control, one for each of its states. Only the first is always there. A selected control shows the
/// same picture while it is touched, so far.
struct SkinClassSet {
    SkinImage upClass;
    SkinImage downClass;
    SkinImage overClass;
    SkinImage disabledClass;
    SkinImage selectedUpClass;
    SkinImage selectedDownClass;
    SkinImage selectedOverClass;
    SkinImage selectedDisabledClass;

    friend bool operator==(const SkinClassSet&, const SkinClassSet&) = default;
};

}  // namespace aulivo

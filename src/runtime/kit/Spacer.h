#pragma once

#include "runtime/kit/Component.h"

namespace aulivo {

/// Free room in a layout: a share of what is left, or pixels.
class Spacer final : public Component {
public:
    explicit Spacer(double size, SizeUnit unit = SizeUnit::Percent)
    {
        layoutSize = size;
        sizeUnit = unit;
    }
};

}  // namespace aulivo

#pragma once

#include "runtime/kit/Component.h"

namespace aulivo {

/// Every skin in all its states, with its name.
class SkinSheet final : public Component {
protected:
    void initialize() override;
};

}  // namespace aulivo

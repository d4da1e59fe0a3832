#pragma once

#include "data/ComponentModel.h"
#include "runtime/object/Singleton.h"

namespace aulivo {

class LiveSkiro3ControlModel final : public Singleton<LiveSkiro3ControlModel, ComponentModel> {
public:
    using Singleton::Singleton;
    [[nodiscard]] static bool isRunningSharingSending() { return false; }
};

}  // namespace aulivo

#pragma once

#include "foundation/LiveModels.h"

namespace aulivo {

/// Hands what the live session tells its models to those that exist.
class SessionModels final : public LiveModels {
public:
    static void provide() { setCurrent(make<SessionModels>()); }
};

}  // namespace aulivo

#pragma once

#include <cstdint>

#include "runtime/value/Value.h"

namespace aulivo {

/// A text turned into a small number by `Utils::intern`; valid within one run of the process.
using InternedName = std::int32_t;

/// What was posted: its name, who posted it (for a few names a payload instead) and what it carries.
struct Notification {
    InternedName name = 0;
    Value object;
    Value userInfo;

    [[nodiscard]] QString nameAsString() const;  ///< empty for a name nobody interned
    [[nodiscard]] QString toString() const;
};

}  // namespace aulivo

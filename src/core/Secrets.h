#pragma once

#include "runtime/value/Value.h"

namespace aulivo {

/// A copy fit for logs and clipboards: passwords and their hashes, nested ones too, are replaced by asterisks.
[[nodiscard]] Value maskSecrets(const Value& value);

}  // namespace aulivo

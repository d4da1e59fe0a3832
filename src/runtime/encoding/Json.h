#pragma once

#include "runtime/value/Value.h"

/// Values as JSON text. Keys keep their order in both directions.
namespace aulivo::json {

[[nodiscard]] Value parse(const QString& text);  ///< throws Error on text that is no JSON
/// Missing values are left out of records; in lists, as all that JSON cannot hold, they become null.
[[nodiscard]] QString write(const Value& value);  ///< throws Error on a value that holds itself

}  // namespace aulivo::json

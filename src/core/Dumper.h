#pragma once

#include "runtime/value/Value.h"

namespace aulivo::Dumper {

/// The whole value as indented text, for people. It shows everything: mask secrets first.
[[nodiscard]] QString dump(const Value& data);

}  // namespace aulivo::Dumper

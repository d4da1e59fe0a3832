#pragma once

#include <QString>
#include <typeinfo>

#include "runtime/value/Value.h"

/// The qualified names of classes, for messages and the debug output.
namespace aulivo::ClassName {

[[nodiscard]] QString of(const std::type_info& type);
[[nodiscard]] QString of(const Object& object);  ///< its most derived class
[[nodiscard]] QString of(const Value& value);

}  // namespace aulivo::ClassName

#pragma once

#include <ranges>

#include "runtime/value/Value.h"

namespace aulivo {
class Node;
}

namespace aulivo::SeminarCoreUtils {

/// 1: ver1 is newer, -1: older, 0: equal or not comparable. Only as many parts count as ver1 has.
[[nodiscard]] int compareVersion(const QString& ver1, const QString& ver2);

/// Takes the whole tree below a node apart, deepest first. What a loader of fetched content holds stays with it.
void removeAllChildren(Node& component);

/// The same elements as a list that can be sent and stored.
template <std::ranges::input_range Elements>
[[nodiscard]] Value convertVectorToArray(const Elements& elements)
{
    return Value::list({std::ranges::begin(elements), std::ranges::end(elements)});
}

}  // namespace aulivo::SeminarCoreUtils

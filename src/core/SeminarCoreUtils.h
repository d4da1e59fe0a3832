#pragma once

#include <QString>

namespace aulivo {
class Node;
}

namespace aulivo::SeminarCoreUtils {

/// 1: ver1 is newer, -1: older, 0: equal or not comparable. Only as many parts count as ver1 has.
[[nodiscard]] int compareVersion(const QString& ver1, const QString& ver2);

/// Takes the whole tree below a node apart, deepest first. What a loader of fetched content holds stays with it.
void removeAllChildren(Node& component);

}  // namespace aulivo::SeminarCoreUtils

#pragma once

#include <QStringList>

#include "runtime/display/Stage.h"

namespace aulivo::testing {

/// Finds what no user should meet below this node: controls that lie outside the window or under something else, texts
/// that are cut, and whatever isn't where another layout would put it.
[[nodiscard]] QStringList inspect(const Stage& stage, const Node& shown);

/// Its class and those around it, for people who look for it.
[[nodiscard]] QString nameOf(const Node& node);

}  // namespace aulivo::testing

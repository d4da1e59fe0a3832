#pragma once

#include <QStringList>

#include "runtime/display/Stage.h"

namespace aulivo::testing {

/// Finds what no user should meet below this node: controls that lie outside the window or under something else, and
/// texts that are cut.
[[nodiscard]] QStringList inspect(const Stage& stage, const Node& shown);

}  // namespace aulivo::testing

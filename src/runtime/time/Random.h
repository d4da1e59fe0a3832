#pragma once

#include <functional>

namespace aulivo::random {

[[nodiscard]] double next();  ///< uniform in [0, 1)

/// Tests put a sequence of their own in place; none brings chance back.
void setSource(std::function<double()> source);

}  // namespace aulivo::random

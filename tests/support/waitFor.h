#pragma once

#include <functional>

namespace aulivo::testing {

/// Runs the event loop until the condition holds; false when it still does not after the given time.
[[nodiscard]] bool waitFor(const std::function<bool()>& condition, int timeoutMs = 10'000);

/// Runs the event loop for a while, to see that something does not happen.
void letPass(int ms);

}  // namespace aulivo::testing

#pragma once

#include <functional>

namespace aulivo::testing {

// In a test, time waits for the client: it goes on from one planned call to the next, and only when nothing moves in
// the process any more. So a slow machine sees what a fast one sees, and nobody waits in vain. A `MachineTime` makes an
// exception.

/// Lets the client go on until the condition holds; false when it still does not after the given time.
[[nodiscard]] bool waitFor(const std::function<bool()>& condition, double timeoutMs = 10'000);

/// Lets so much time pass. Afterwards all has arrived and been dealt with, also when it is 0.
void letPass(double ms);

}  // namespace aulivo::testing

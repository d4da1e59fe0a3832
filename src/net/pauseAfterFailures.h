#pragma once

#include <cstddef>

namespace aulivo {

/// How long to wait, in milliseconds, before trying again what has failed so often in a row (backoff). Others have
/// failed in the same moment, so each waits for a time of its own.
[[nodiscard]] double pauseAfterFailures(std::size_t failures);

}  // namespace aulivo

/*
 * Looks up a longest wait by the number of failures and scales it by a random factor.
 */
#include "net/pauseAfterFailures.h"

#include <algorithm>
#include <array>

#include "runtime/time/Random.h"

namespace aulivo {

double pauseAfterFailures(std::size_t failures)
{
    constexpr std::array longestMs = {200.0, 2000.0, 5000.0, 10'000.0};
    // 0 failures count as 1 (200 ms), and 7 count as 4 (10 seconds).
    return longestMs[std::clamp<std::size_t>(failures, 1, longestMs.size()) - 1] * (1 + random::next()) / 2;
}

}  // namespace aulivo

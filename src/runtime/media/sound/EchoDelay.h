#pragma once

#include <algorithm>
#include <complex>
#include <memory>
#include <optional>
#include <span>
#include <vector>

namespace aulivo {

/// Recognises in what a microphone hears what this machine has played, and says how much later it came.
class EchoDelay {
public:
    // So many samples are compared at a time. Any that were played shortly before or after may be the ones that are
    // heard
    static constexpr int heardCount = 1 << 14;
    static constexpr int earlierCount = 2 * heardCount;
    static constexpr int laterCount = heardCount;
    static constexpr int playedCount = earlierCount + heardCount + laterCount;

    EchoDelay();

    /// In samples, below zero for what was played later; none while nothing is recognised.
    [[nodiscard]] std::optional<double> learn(std::span<const float> played, std::span<const float> heard);
    void forget() { std::ranges::fill(_likeness, 0); }

private:
    class Transform;

    std::shared_ptr<const Transform> _toPitches;
    std::shared_ptr<const Transform> _toDelays;
    std::vector<std::complex<float>> _likeness;  // of both at each pitch, in the last seconds
};

}  // namespace aulivo

#pragma once

#include <chrono>

namespace aulivo {

/// Finds out whether the other end of a TCP connection has gone without a word, and makes the system ask for it (TCP
/// keep-alive) often enough that a network which comes back in time is noticed at once.
class PeerWatch {
public:
    static constexpr double usualPatienceMs = 110'000;  ///< shorter silences are mended by the network itself

    explicit PeerWatch(int socket, double patienceMs = usualPatienceMs);

    /// To be done every few seconds.
    [[nodiscard]] bool askWhetherGone();

private:
    using Clock = std::chrono::steady_clock;  // also in tests: the system counts by it

    int _socket;
    double _patienceMs;
    Clock::time_point _allWell = Clock::now();  // when nothing was lost, as far as the system knew
};

}  // namespace aulivo

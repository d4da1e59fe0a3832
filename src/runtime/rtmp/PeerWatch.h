#pragma once

namespace aulivo {

/// Finds out whether the other end of a TCP connection has gone without a word, and makes the system ask for it often
/// enough that a network which comes back in time is noticed at once.
class PeerWatch {
public:
    static constexpr double usualPatienceMs = 110'000;  ///< shorter silences are mended by the network itself

    explicit PeerWatch(int socket, double patienceMs = usualPatienceMs);

    /// To be asked regularly; `sinceLastMs` is the time between two questions.
    [[nodiscard]] bool isGone(double sinceLastMs);

private:
    int _socket;
    double _patienceMs;
    double _repeatingMs = 0;  // how long the system has been sending the same bytes again
};

}  // namespace aulivo

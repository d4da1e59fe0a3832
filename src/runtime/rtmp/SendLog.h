#pragma once

#include <cstdint>
#include <deque>
#include <limits>

namespace aulivo {

/// Remembers when bytes were given to a network and how long they took, to tell how far it is behind (congestion).
/// In a full network they wait for those before them; a long way takes as long for few of them as for many.
class SendLog {
public:
    void note(std::int64_t bytes);        ///< given just now
    void setWaiting(std::int64_t bytes);  ///< so many have not arrived yet

    // Beyond the time that the way takes
    [[nodiscard]] double delayMs() const;          ///< how long the oldest that have not arrived yet have been waiting
    [[nodiscard]] double expectedDelayMs() const;  ///< how long bytes given now will wait
    [[nodiscard]] bool isStalled() const;          ///< not slow: nothing at all arrives

private:
    struct Portion {
        std::int64_t end = 0;       // counted from the first byte of all
        std::int64_t underWay = 0;  // when it was given, with its own bytes
        double givenAtMs = 0;
        double tookMs = 0;

        [[nodiscard]] double bytesPerMs() const { return static_cast<double>(underWay) / tookMs; }
    };

    void learnWay(const Portion& arrived);

    std::deque<Portion> _waiting;
    std::deque<Portion> _arrived;  // lately
    std::int64_t _given = 0;
    std::int64_t _underWay = 0;
    double _movedAtMs = 0;                                    // when any of them last arrived
    double _wayMs = std::numeric_limits<double>::infinity();  // there and back; until known nothing is late
};

}  // namespace aulivo

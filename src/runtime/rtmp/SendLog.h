#pragma once

#include <algorithm>
#include <cstdint>
#include <deque>
#include <limits>
#include <optional>

namespace aulivo {

/// Remembers when bytes were given to a network and how long they took, to tell how far it is behind (congestion), and
/// how many it takes before they wait for each other. A long way takes as long for few of them as for many.
class SendLog {
public:
    void note(std::int64_t bytes);        ///< given just now
    void setWaiting(std::int64_t bytes);  ///< so many have not arrived yet

    /// How long the oldest that have not arrived yet have been waiting, beyond the time that the way takes. After a
    /// stall: how long those that are given next will.
    [[nodiscard]] double delayMs() const;
    [[nodiscard]] bool isStalled() const;                     ///< not slow: nothing at all arrives
    [[nodiscard]] bool hasRoomFor(std::int64_t bytes) const;  ///< they would hardly hold up what is given next

private:
    struct Portion {
        std::int64_t end = 0;       // counted from the first byte of all
        std::int64_t load = 0;      // likewise, with the headers of packets
        std::int64_t underWay = 0;  // when it was given, with its own bytes
        double givenAtMs = 0;
        double tookMs = 0;
        double pauseMs = 0;  // in which nothing arrived before it did

        [[nodiscard]] double arrivedAtMs() const { return givenAtMs + tookMs; }
        [[nodiscard]] double bytesPerMs() const { return static_cast<double>(underWay) / std::max(tookMs, 1.0); }
    };

    [[nodiscard]] double delayOfOldestMs() const;
    [[nodiscard]] double overduePauseMs() const;  // in which nothing arrives, though some should have
    void learnWay(const Portion& arrived);
    [[nodiscard]] double wayOfFewMs(const Portion& arrived) const;
    [[nodiscard]] double leastBesideWaitingMs() const;
    [[nodiscard]] double carriedPerMs(std::int64_t Portion::* counted) const;  // end or load
    void learnRoom(const Portion& arrived);

    std::deque<Portion> _waiting;
    std::deque<Portion> _arrived;  // lately
    std::int64_t _given = 0;
    std::int64_t _load = 0;
    std::int64_t _underWay = 0;
    double _lookedAtMs = 0;                                   // for what has arrived
    double _movedAtMs = 0;                                    // when any of them last arrived
    double _heldUpUntilMs = 0;                                // by a stall or a lost packet, all that was given before
    double _wayMs = std::numeric_limits<double>::infinity();  // there and back; until known nothing is late
    /// When pictures rest for a moment, if nothing is as quick as the way until then. That may have got longer: an
    /// empty network tells.
    double _restsAtMs = std::numeric_limits<double>::infinity();
    double _room = 14'000;              // for so many bytes underway; at first for what any connection may begin with
    std::optional<double> _filledAtMs;  // when bytes last turned out to have waited
};

}  // namespace aulivo

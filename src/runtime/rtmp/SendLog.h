#pragma once

#include <cstdint>
#include <deque>

namespace aulivo {

/// Remembers when bytes were given to a network, to tell how far it is behind.
class SendLog {
public:
    void note(std::int64_t bytes);  ///< given just now
    /// How long the oldest of the bytes that have not arrived yet has been waiting.
    [[nodiscard]] double delayMs() const;
    void setWaiting(std::int64_t bytes);  ///< so many have not arrived yet

private:
    struct Portion {
        std::int64_t end;  // counted from the first byte of all
        double givenAtMs;
    };

    std::deque<Portion> _waiting;
    std::int64_t _given = 0;
};

}  // namespace aulivo

#pragma once

#include <optional>

#include "runtime/media/streams/PlayControl.h"

namespace aulivo {

class PlayStream;

/// Sends a recorded stream after the place where it should be, when the network or a refusal has left it behind.
class StreamPursuit {
public:
    static constexpr double toleratedSeconds = 2;  ///< a stream that is closer is left in peace
    static constexpr double reserveSeconds = 2;    ///< left for the next dip of the line
    /// More is never held beside that: its server isn't asked to send further ahead.
    static constexpr double mostLeftOutSeconds = PlayControl::leastAheadMs / 1000 - reserveSeconds;

    /// To be called now and then with the second that is due; none: the stream has nothing for it.
    void pursue(PlayStream& stream, std::optional<double> dueSecond);
    /// Likewise where another answer would be late, too: so much is left out as soon as it is held.
    static void leaveOut(PlayStream& stream, double lateSeconds);

private:
    // So long it plays at least where it always comes too late
    static constexpr double LEAST_PAUSE_MS = 10'000;

    double _nextMs = 0;                // not before
    double _pauseMs = LEAST_PAUSE_MS;  // until the one after that
};

}  // namespace aulivo

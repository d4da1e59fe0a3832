/*
 * Seeks a recorded stream to its due second when it has strayed or no longer answers, and drops
 * surplus delay from one that is held far enough ahead.
 */
#include "business/video/StreamPursuit.h"

#include <cmath>

#include "runtime/media/streams/PlayStream.h"
#include "runtime/time/Clock.h"

namespace aulivo {

void StreamPursuit::pursue(PlayStream& stream, std::optional<double> dueSecond)
{
    constexpr double patienceSeconds = 8;
    const bool isForgotten = stream.secondsUnanswered() > patienceSeconds;
    if (stream.state() < PlayStream::State::There && !isForgotten)
        return;
    const bool isPlayedOut = stream.state() == PlayStream::State::Ended && stream.bufferLength() == 0;
    if (isPlayedOut && dueSecond > stream.time())
        return;  // its last picture stays to the end
    const double now = clock::now();
    if (!dueSecond || (!isForgotten && std::abs(stream.time() - *dueSecond) <= toleratedSeconds)) {
        _pauseMs = LEAST_PAUSE_MS;
    } else if (now >= _nextMs) {
        _nextMs = now + _pauseMs;
        // Seeks that don't help come 10, then 20, then 40 seconds apart; being close again sets
        // the pause back to 10.
        _pauseMs *= 2;  // it may be in vain
        stream.seek(*dueSecond);
    }
}

void StreamPursuit::leaveOut(PlayStream& stream, double lateSeconds)
{
    // To leave out 3 seconds, 5 must be held.
    if (stream.state() == PlayStream::State::There && stream.bufferLength() >= lateSeconds + reserveSeconds)
        stream.leaveOut(lateSeconds);
}

}  // namespace aulivo

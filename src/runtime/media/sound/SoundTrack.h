#pragma once

#include <memory>
#include <mutex>
#include <optional>
#include <span>
#include <vector>

#include "runtime/media/playing/PlayClock.h"

namespace aulivo {

/// Decoded sound of one source on its way to the mixer: written ahead of time by one thread, played by another.
/// Each sound goes to the device when the source's clock comes to its place. Where the clock and the device drift
/// apart, or the source hurries, a few milliseconds are left out or said twice where it isn't heard; voices keep their
/// height (time stretching, as by WSOLA).
class SoundTrack {
public:
    static constexpr int sampleRate = 44100;
    static constexpr int channels = 2;
    // So long before its time sound is written
    static constexpr double leastAheadMs = 100;
    static constexpr double mostAheadMs = 200;

    SoundTrack() = default;  ///< of a source without a clock: its sound is due a moment after it has come
    explicit SoundTrack(std::shared_ptr<const PlayClock> clock) : _clock(std::move(clock)) {}

    void write(std::span<const float> samples, double positionMs);  ///< both channels in turn
    void write(std::span<const float> samples);                     ///< goes on where the last one has ended
    void clear();

    void setVolume(double volume);
    [[nodiscard]] double volume() const;

    void mixInto(std::span<float> mix);  ///< both channels in turn; nothing while the clock stands still

private:
    [[nodiscard]] std::size_t heldFrames() const { return _samples.size() / channels; }
    [[nodiscard]] double beginMs() const;
    [[nodiscard]] double dueMs() const;
    void append(std::span<const float> samples);
    void leaveOut(std::size_t frames);
    std::size_t leadToItsTime();
    void keepInTime();
    void shorten(std::size_t frames);
    void lengthen(std::size_t frames);
    [[nodiscard]] std::size_t mostAlike() const;

    const std::shared_ptr<const PlayClock> _clock;
    mutable std::mutex _mutex;
    std::vector<float> _samples;
    double _endMs = 0;                 // the place behind the last one
    double _dueMs = 0;                 // without a clock: what the device is to play next
    std::optional<double> _earlyMs;    // so long before its time sound is heard, smoothed; none before it begins
    std::size_t _sinceCorrection = 0;  // frames
    double _volume = 1;
};

}  // namespace aulivo

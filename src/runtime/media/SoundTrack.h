#pragma once

#include <mutex>
#include <optional>
#include <span>
#include <vector>

namespace aulivo {

/// Decoded sound of one source on its way to the mixer: written ahead of time by one thread, played by another.
/// Each sound is heard when the source's clock comes to its place. Where the clock and the device drift apart, or the
/// source hurries, a few milliseconds are left out or said twice where it isn't heard; voices keep their height.
class SoundTrack {
public:
    static constexpr int sampleRate = 44100;
    static constexpr int channels = 2;
    // So long before its time sound is written
    static constexpr double leastAheadMs = 100;
    static constexpr double mostAheadMs = 200;

    void write(std::span<const float> samples, double positionMs);  ///< both channels in turn
    void write(std::span<const float> samples);  ///< of a source without a clock: due a moment after it has come
    void clear();

    void follow(double positionMs);   ///< where the source's clock is now; to be told again and again
    void setPlaying(bool isPlaying);  ///< false: silent, but nothing is lost
    void setVolume(double volume);
    [[nodiscard]] double volume() const;

    void mixInto(std::span<float> mix);  ///< both channels in turn

private:
    [[nodiscard]] std::size_t heldFrames() const { return _samples.size() / channels; }
    [[nodiscard]] double beginMs() const;
    void append(std::span<const float> samples);
    void leaveOut(std::size_t frames);
    std::size_t framesUntilDue();
    void keepInTime();
    void shorten(std::size_t frames);
    void lengthen(std::size_t frames);
    [[nodiscard]] std::size_t mostAlike() const;

    mutable std::mutex _mutex;
    std::vector<float> _samples;
    double _endMs = 0;                 // the place behind the last one
    double _dueMs = 0;                 // what the device is to play next
    std::optional<double> _earlyMs;    // so long before its time sound is heard, smoothed; none before it begins
    std::size_t _sinceCorrection = 0;  // frames
    double _volume = 1;
    bool _isPlaying = false;
};

}  // namespace aulivo

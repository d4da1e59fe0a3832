#pragma once

#include <mutex>
#include <span>
#include <vector>

namespace aulivo {

/// Decoded sound of one source on its way to the mixer: written ahead of time by one thread, played by another.
/// The source's clock rules; the track keeps up with it by playing imperceptibly faster or slower.
class SoundTrack {
public:
    static constexpr int sampleRate = 44100;
    static constexpr int channels = 2;
    // So long before its time sound is written
    static constexpr double leastAheadMs = 100;
    static constexpr double mostAheadMs = 200;

    void write(std::span<const float> samples);  ///< both channels in turn
    void clear();
    void setPlaying(bool isPlaying);  ///< false: silent, but nothing is lost
    void setVolume(double volume);
    [[nodiscard]] double volume() const;

    void mixInto(std::span<float> mix);  ///< both channels in turn

private:
    [[nodiscard]] double waitingMs() const;
    void adjustPace();

    mutable std::mutex _mutex;
    std::vector<float> _samples;
    double _position = 0;  // in pairs of samples, from the first one kept
    double _pace = 1;
    double _volume = 1;
    bool _isPlaying = false;
};

}  // namespace aulivo

/*
 * Holds samples between the thread that writes them and the one that mixes them, and keeps about
 * 150 ms waiting by playing slightly faster or slower. Each mixInto that plays first sets the pace
 * from what waits, then reads between neighbouring pairs at a fractional _position and drops what
 * lies behind it. waitingMs and adjustPace take no lock themselves and rely on their caller's.
 */
#include "runtime/media/SoundTrack.h"

#include <algorithm>
#include <cmath>

namespace aulivo {
namespace {

constexpr double aheadMs = (SoundTrack::leastAheadMs + SoundTrack::mostAheadMs) / 2;
constexpr double mostWaitingMs = 1000;  // where nothing plays the sound, the oldest is dropped

std::size_t toPairs(double ms)
{
    return static_cast<std::size_t>(ms * SoundTrack::sampleRate / 1000);
}

}  // namespace

void SoundTrack::write(std::span<const float> samples)
{
    const std::scoped_lock lock(_mutex);
    _samples.insert(_samples.end(), samples.begin(), samples.end());
    if (waitingMs() <= mostWaitingMs)
        return;
    // More than a second waits: only the newest 150 ms stay, which is 6615 pairs or 13230 floats.
    const auto kept = toPairs(aheadMs) * channels;
    _samples.erase(_samples.begin(), _samples.end() - static_cast<std::ptrdiff_t>(kept));
    _position = 0;
}

void SoundTrack::clear()
{
    const std::scoped_lock lock(_mutex);
    _samples.clear();
    _position = 0;
    _pace = 1;
}

void SoundTrack::setPlaying(bool isPlaying)
{
    const std::scoped_lock lock(_mutex);
    _isPlaying = isPlaying;
}

void SoundTrack::setVolume(double volume)
{
    const std::scoped_lock lock(_mutex);
    _volume = volume;
}

double SoundTrack::volume() const
{
    const std::scoped_lock lock(_mutex);
    return _volume;
}

void SoundTrack::mixInto(std::span<float> mix)
{
    const std::scoped_lock lock(_mutex);
    if (!_isPlaying)
        return;
    adjustPace();
    const auto volume = static_cast<float>(_volume);
    const std::size_t pairs = _samples.size() / channels;
    for (std::size_t out = 0; out < mix.size(); out += channels) {
        const auto index = static_cast<std::size_t>(_position);
        // Interpolation needs the following pair, so the last one stays for the next write. The
        // rest of the mix gets nothing from this track.
        if (index + 1 >= pairs)
            break;
        const auto part = static_cast<float>(_position - static_cast<double>(index));
        for (std::size_t channel = 0; channel < channels; ++channel) {
            const float* sample = &_samples[index * channels + channel];
            mix[out + channel] += volume * std::lerp(sample[0], sample[channels], part);
        }
        _position += _pace;
    }
    const auto played = static_cast<std::size_t>(_position);
    _samples.erase(_samples.begin(),
                   _samples.begin() + static_cast<std::ptrdiff_t>(std::min(played * channels, _samples.size())));
    // The fraction is kept, so that the next block goes on between the same two pairs.
    _position -= static_cast<double>(played);
}

double SoundTrack::waitingMs() const
{
    return (static_cast<double>(_samples.size()) / channels - _position) * 1000 / sampleRate;
}

void SoundTrack::adjustPace()
{
    constexpr double tolerated = SoundTrack::mostAheadMs - aheadMs + 50;  // devices fetch whole blocks
    constexpr double settled = aheadMs / 10;
    constexpr double fastest = 0.08;
    constexpr double mostSurplus = aheadMs;
    double surplus = waitingMs() - aheadMs;
    if (surplus > mostSurplus) {  // a device that took its time to open; one jump is heard less than a long hurry
        _position += surplus * sampleRate / 1000;
        surplus = 0;
    }
    // A correction starts at 100 ms off but runs until less than 15 ms are left, so the pace
    // doesn't flip back and forth. With 270 ms waiting the surplus is 120 and the pace 1 + 0.08 *
    // 0.8 = 1.064.
    if (std::abs(surplus) < (_pace == 1 ? tolerated : settled))
        _pace = 1;
    else
        _pace = 1 + fastest * std::clamp(surplus / aheadMs, -1.0, 1.0);
}

}  // namespace aulivo

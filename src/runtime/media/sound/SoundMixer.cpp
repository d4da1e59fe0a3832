/*
 * Sums the living tracks into one buffer; a single lock lets tracks be added while another thread
 * reads.
 */
#include "runtime/media/sound/SoundMixer.h"

#include <algorithm>

namespace aulivo {

void SoundMixer::add(const std::shared_ptr<SoundTrack>& track)
{
    const std::scoped_lock lock(_mutex);
    _tracks.push_back(track);
}

bool SoundMixer::isEmpty() const
{
    const std::scoped_lock lock(_mutex);
    return std::ranges::all_of(_tracks, [](const auto& track) { return track.expired(); });
}

void SoundMixer::read(std::span<float> samples)
{
    const std::scoped_lock lock(_mutex);
    std::ranges::fill(samples, 0.0F);
    std::erase_if(_tracks, [&](const std::weak_ptr<SoundTrack>& held) {
        const auto track = held.lock();
        if (track)
            track->mixInto(samples);
        return !track;
    });
    // Only the finished sum is limited: 0.8 + 0.7 - 0.6 gives 0.9, where limiting after each track
    // would give 0.4.
    for (float& sample : samples)
        sample = std::clamp(sample, -1.0F, 1.0F);
}

}  // namespace aulivo

#pragma once

#include <memory>
#include <mutex>
#include <span>
#include <vector>

#include "runtime/media/sound/SoundTrack.h"

namespace aulivo {

/// All that is to be heard, each track at its own volume. Tracks leave with their owner.
class SoundMixer {
public:
    void add(const std::shared_ptr<SoundTrack>& track);
    [[nodiscard]] bool isEmpty() const;
    void read(std::span<float> samples);  ///< silence where no track has anything; both channels in turn, from -1 to 1

private:
    mutable std::mutex _mutex;
    std::vector<std::weak_ptr<SoundTrack>> _tracks;
};

}  // namespace aulivo

#pragma once

#include <memory>

#include "runtime/media/sound/EchoDelay.h"

namespace aulivo {

/// Takes out of what a microphone hears what this machine plays, and leaves the rest (AEC). It is told of both on one
/// thread, in pieces of any length.
class EchoCanceller {
public:
    EchoCanceller();

    void hearPlayed(std::span<const float> samples);  ///< both channels in turn
    void clean(std::span<float> samples);             ///< one channel, which leaves 20 ms late

private:
    class Filter;

    void cleanBlock(std::span<float> block);
    [[nodiscard]] std::vector<float> takePlayed();
    void followDelay();

    std::shared_ptr<Filter> _filter;
    EchoDelay _delay;
    std::vector<float> _played;
    double _position;  // in what was played, shortly before what is heard next
    bool _isFound = false;
    double _pace = 1;  // no two sound cards have the same clock
    std::vector<float> _heard;
    std::vector<float> _waiting;
    std::vector<float> _cleaned;
};

}  // namespace aulivo

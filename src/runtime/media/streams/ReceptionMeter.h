#pragma once

#include <cstdint>
#include <deque>

#include "runtime/media/streams/StreamStatistics.h"

namespace aulivo {

/// Counts what a stream receives, second by second.
class ReceptionMeter {
public:
    enum class Kind { Audio, Video, Data };

    /// `isFilling`: the server is free to send faster than the stream plays. Only then a low rate says that the network
    /// is slow.
    void received(Kind kind, std::int64_t bytes, bool isFilling);
    void pictureShown();
    void picturesDropped(int count) { _droppedFrames += count; }

    [[nodiscard]] StreamStatistics statistics() const;
    [[nodiscard]] double framesPerSecond() const;

private:
    struct Second {
        double audioBytes = 0;
        double videoBytes = 0;
        int pictures = 0;
        bool isFilling = false;
    };

    void closeSeconds() const;

    // Reading moves on to the present second too.
    mutable Second _present;
    mutable Second _last;
    mutable double _beganMs = 0;
    mutable std::deque<double> _fillRates;
    double _dataBytes = 0;
    int _droppedFrames = 0;
};

}  // namespace aulivo

#pragma once

#include "runtime/value/Value.h"

namespace aulivo {

/// How far a video is that the host plays into the seminar.
class MoviePlayData final : public Object {
public:
    enum Status : int { NEUTRAL = 0, PAUSED = 1, FINISHED = 2, PLAYING = 16 };

    /// The neutral state without a list.
    static std::shared_ptr<MoviePlayData> createDataByLiveArray(const Value& array);

    QString streamName;
    int status = NEUTRAL;
    double offset = 0;
    bool withPresenterVideo = false;
};

}  // namespace aulivo

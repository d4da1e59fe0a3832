#pragma once

#include "runtime/value/Value.h"

namespace aulivo {

/// How far a video is that the host plays into the seminar.
class MoviePlayData final : public Object {
public:
    enum Status : int { NEUTRAL = 0, PAUSED = 1, FINISHED = 2, PLAYING = 16 };

    /// The neutral state without a list.
    static std::shared_ptr<MoviePlayData> createDataByLiveArray(const Value& array);

    [[nodiscard]] bool isNeutral() const { return status == NEUTRAL; }  ///< there is no movie
    [[nodiscard]] bool isPause() const { return status == PAUSED; }
    [[nodiscard]] bool isFinish() const { return status == FINISHED; }
    [[nodiscard]] bool isPlay() const { return status == PLAYING; }
    [[nodiscard]] bool equal(const MoviePlayData& other) const  ///< whether or not the presenter stays
    {
        return status == other.status && streamName == other.streamName && offset == other.offset;
    }

    QString streamName;
    int status = NEUTRAL;
    double offset = 0;                ///< milliseconds into the movie, at the change of status
    bool withPresenterVideo = false;  ///< the presenter is seen and heard beside it
};

}  // namespace aulivo

#pragma once

#include "data/recording/OndemandStreamEventData.h"
#include "data/video/MoviePlayData.h"

namespace aulivo {

/// The movie that everybody watches together starts, pauses or ends.
class OndemandMovieEventData final : public OndemandStreamEventData {
public:
    explicit OndemandMovieEventData(const Value& args);

    int status = MoviePlayData::NEUTRAL;
    bool withPresenterVideo = false;  ///< the presenter is seen and heard beside it

    [[nodiscard]] bool isNeutral() const { return status == MoviePlayData::NEUTRAL; }  ///< there is no movie
    [[nodiscard]] bool isPause() const { return status == MoviePlayData::PAUSED; }

    [[nodiscard]] bool standsStill() const override { return isPause(); }
};

}  // namespace aulivo

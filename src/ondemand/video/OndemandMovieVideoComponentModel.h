#pragma once

#include "ondemand/video/OndemandSharedVideoComponentModel.h"

namespace aulivo {

/// The movie of a recording; while it is paused there, it shows the picture at which it stands. Dispatches
/// OndemandMovieVideoComponentModelEvents.
class OndemandMovieVideoComponentModel final : public OndemandSharedVideoComponentModel {
public:
    OndemandMovieVideoComponentModel();

protected:
    void initialize() override;
    [[nodiscard]] std::shared_ptr<OndemandStreamEventData> shared() const override;
    void tellWhetherShared() override;
    [[nodiscard]] double getCurrentNetStreamTime(int clockTimeMs) const override;
    void applyReceiveAudio() override { setReceiveAudio(true); }
    [[nodiscard]] bool standsStill() const override;

private:
    void didSeekMovie();
};

}  // namespace aulivo

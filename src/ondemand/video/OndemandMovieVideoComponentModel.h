#pragma once

#include "ondemand/video/OndemandSharedVideoComponentModel.h"

namespace aulivo {

/// The movie of a recording; while it is paused there, it shows the picture at which it stands. Dispatches
/// OndemandMovieVideoComponentModelEvents.
class OndemandMovieVideoComponentModel final : public OndemandSharedVideoComponentModel {
public:
    OndemandMovieVideoComponentModel();

    void seek(int seconds) override;

protected:
    void initialize() override;
    [[nodiscard]] std::shared_ptr<OndemandStreamEventData> shared() const override;
    void tellWhetherShared() override;
    void applyReceiveAudio() override { setReceiveAudio(true); }

    void didUpdateStream(const OndemandVideoDataManagerEvent& event) override;
    void didStartStream() override;
    void netStatusHandler(StatusEvent& event) override;

private:
    bool _isPause = false;  // as soon as there is a picture
};

}  // namespace aulivo

#pragma once

#include "ondemand/video/OndemandAdaptiveVideoComponentModel.h"
#include "runtime/time/Timer.h"

namespace aulivo {

/// The presenter of a recording. Passes on what the OndemandVideoDataManager tells of movie and shared desktop, which
/// may take the presenter's place.
class OndemandPresenterVideoComponentModel final : public OndemandAdaptiveVideoComponentModel {
public:
    OndemandPresenterVideoComponentModel();
    void destroy() override;

    /// By a movie that the presenter doesn't accompany.
    [[nodiscard]] bool isMovieWithoutPresenterVideo() const;
    /// By that, or by a shared desktop.
    [[nodiscard]] bool isReplaced() const;

protected:
    void initialize() override;
    void didUpdateStream(const OndemandVideoDataManagerEvent& event) override;
    void netStatusHandler(StatusEvent& event) override;
    void applyReceiveAudio() override;
    void applyReceiveVideo() override;
    [[nodiscard]] double getCurrentNetStreamTime(int clockTimeMs) const override;

private:
    void startStream();
    void changeAutoReceiveStream(const Event& event);

    std::shared_ptr<Timer> _start = make<Timer>(10, 1);
    std::shared_ptr<OndemandVideoDataManagerEvent> _update;  // that waits for it; of several the last counts
};

}  // namespace aulivo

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
    void didUpdateStream() override;
    void netStatusHandler(StatusEvent& event) override;
    void applyReceiveAudio() override;
    void applyReceiveVideo() override;
    [[nodiscard]] double getCurrentNetStreamTime(int clockTimeMs) const override;

private:
    void changeAutoReceiveStream(const Event& event);

    std::shared_ptr<Timer> _opening = make<Timer>(10, 1);  // of several streams at a time only the last is opened
};

}  // namespace aulivo

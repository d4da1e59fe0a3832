#pragma once

#include "runtime/event/EventSource.h"
#include "runtime/object/Singleton.h"
#include "whiteboard/drawing/SlidePlayer.h"

namespace aulivo {

/// Drives the animation of the slide on the board, and brings each new slide to where the animation is. Passes the
/// slide's own signals on. Without a slide, as always in this client (see SlidePlayers), nothing happens and all
/// readings are 0.
class PresentationSlideManager final : public Singleton<PresentationSlideManager, EventSource> {
public:
    using Singleton::Singleton;

    void destroy();  ///< the next user gets a new one

    void changeSlideObject(const std::shared_ptr<SlidePlayer>& slide);  ///< or none
    /// Where the next slide is to be; the present one stays as it is.
    void setAnimationStatus(bool playing = true, double position = 0, double step = -1);
    bool enabledPlaySlide = true;  ///< a new slide may go on playing by itself

    void play();
    void pause();
    void playFromStep(double step);
    void playFromPosition(double position);
    void pauseAtStepEnd(double step);
    void pauseAtPosition(double position, bool isNeedRound = false);

    [[nodiscard]] bool isExistSlide() const { return _slide != nullptr; }
    [[nodiscard]] bool isContainerSlide() const { return _slide && _slide->isContainer(); }
    [[nodiscard]] bool hasAnimation() const;
    [[nodiscard]] double slideTotalDuration() const { return _slide ? _slide->totalDuration() : 0; }
    [[nodiscard]] double currentStepIndex() const { return _slide ? _slide->currentStepIndex() : 0; }
    [[nodiscard]] double playbackProgress() const { return _slide ? _slide->playbackProgress() : 0; }
    [[nodiscard]] double animationStepsCount() const { return _slide ? _slide->animationStepsCount() : 0; }
    [[nodiscard]] double currentStepProgress() const { return _slide ? _slide->currentStepProgress() : 0; }

private:
    void bringToStatus();
    void passOn(const Event& signal);
    void goOnPlaying();

    std::shared_ptr<SlidePlayer> _slide;
    bool _isPlaying = false;
    double _position = 0;
    double _step = 0;
    bool _waitsToPlay = false;  // until the slide tells that it is where it was sent
};

}  // namespace aulivo

/*
 * Remembers how far the animation has come and applies that to whichever slide is set next. The
 * slide's signals arrive in passOn(), which stores the position before passing them on, so the
 * status outlasts the slide itself. A container slide is placed and resumed in one go; another
 * kind is sent to its position first and resumes once it signals a change of position.
 */
#include "whiteboard/drawing/PresentationSlideManager.h"

#include "whiteboard/drawing/PresentationControllerCreateEvent.h"
#include "whiteboard/drawing/WhiteboardPresentationSlideChangeEvent.h"

namespace aulivo {

void PresentationSlideManager::destroy()
{
    if (_slide)
        _slide->removeEventListenersOf(this);
    forget();
}

void PresentationSlideManager::changeSlideObject(const std::shared_ptr<SlidePlayer>& slide)
{
    // Setting the same slide again does nothing, but setting none twice still announces a
    // controller, without a slide change.
    if (slide && slide == _slide)
        return;
    const auto before = std::exchange(_slide, slide);
    _waitsToPlay = false;
    if (before)
        before->removeEventListenersOf(this);
    if (slide) {
        slide->addEventListener({SlidePlayer::positionChange, SlidePlayer::stepChange},
                                {this, &PresentationSlideManager::passOn});
        bringToStatus();
    }
    dispatchEvent(make<PresentationControllerCreateEvent>());
    if (before != slide)
        dispatchEvent(make<WhiteboardPresentationSlideChangeEvent>());
}

void PresentationSlideManager::bringToStatus()
{
    const bool isThere = _slide->playbackProgress() == _position;
    if (!_slide->isContainer()) {
        // Set before the slide is sent off, so that a signal coming during that very call already
        // finds it.
        _waitsToPlay = !isThere && _isPlaying;
        pauseAtPosition(_position, true);
        return;
    }
    if (isThere)
        return;
    pauseAtPosition(_position, true);
    // Goes on only from the middle of a step; at either end of one the slide stays paused.
    const double progress = _slide->currentStepProgress();
    if (progress > 0 && progress < 1)
        goOnPlaying();
}

void PresentationSlideManager::goOnPlaying()
{
    if (_position > 0 && enabledPlaySlide)
        playFromPosition(_position);
}

void PresentationSlideManager::passOn(const Event& signal)
{
    setAnimationStatus(playbackProgress() > 0 && playbackProgress() < 1, playbackProgress(), currentStepIndex());
    dispatchEvent(signal.clone());
    // A step change leaves the waiting flag alone, as the exchange runs only for a position
    // change. The flag falls before playing starts, so later position signals don't start it
    // again.
    if (signal.type() == SlidePlayer::positionChange && std::exchange(_waitsToPlay, false) && _isPlaying)
        goOnPlaying();
}

void PresentationSlideManager::setAnimationStatus(bool playing, double position, double step)
{
    _isPlaying = playing;
    _position = position;
    _step = step;
}

void PresentationSlideManager::play()
{
    // With 4 steps, steps 0 to 2 are played from the step; the last, 3, and the unknown step -1 go
    // by position.
    if (isContainerSlide() && _step != -1 && _step + 1 < animationStepsCount())
        playFromStep(_step);
    else
        playFromPosition(_position);
}

void PresentationSlideManager::pause()
{
    if (_slide)
        _slide->pause();
}

void PresentationSlideManager::playFromStep(double step)
{
    if (_slide)
        _slide->playFromStep(step);
}

void PresentationSlideManager::playFromPosition(double position)
{
    if (isContainerSlide() && position == 1)
        _slide->pauseAtPosition(1);  // there is nothing left to play
    else if (_slide)
        _slide->playFromPosition(position);
}

void PresentationSlideManager::pauseAtStepEnd(double step)
{
    if (_slide)
        _slide->pauseAtStepEnd(step);
}

void PresentationSlideManager::pauseAtPosition(double position, bool isNeedRound)
{
    if (!_slide)
        return;
    const double nearlyStartSeconds = _slide->isContainer() ? 0.015 : 0.15;
    // In a slide of 10 seconds, position 0.01 is 0.1 seconds: that becomes 0 for an ordinary
    // slide, but is kept for a container.
    const bool isStart = isNeedRound && position * _slide->slideDuration() < nearlyStartSeconds;
    _slide->pauseAtPosition(isStart ? 0 : position);
}

bool PresentationSlideManager::hasAnimation() const
{
    if (!_slide)
        return false;
    constexpr double stillFromAfar = 1.001;  // what such a player tells for a slide without animation
    const double seconds = _slide->slideDuration();
    return _slide->animationStepsCount() > 1 || (_slide->isContainer() ? seconds > 0.015 : seconds != stillFromAfar);
}

}  // namespace aulivo

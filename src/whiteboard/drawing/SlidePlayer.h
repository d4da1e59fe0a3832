#pragma once

#include "runtime/event/EventSource.h"

namespace aulivo {

/// Plays the animation of a converted slide. Positions are fractions of it, 0 to 1.
class SlidePlayer : public EventSource {
public:
    [[nodiscard]] virtual bool isContainer() const = 0;      ///< the slide brought its player along and answers at once
    [[nodiscard]] virtual double totalDuration() const = 0;  ///< seconds
    [[nodiscard]] virtual bool hasAnimation() const = 0;
    [[nodiscard]] virtual double currentStepIndex() const = 0;
    [[nodiscard]] virtual double animationStepsCount() const = 0;
    [[nodiscard]] virtual double playbackProgress() const = 0;
    [[nodiscard]] virtual double currentStepProgress() const = 0;

    virtual void playFromStep(double step) = 0;
    virtual void playFromPosition(double position) = 0;
    virtual void pause() = 0;
    virtual void pauseAtStepEnd(double step) = 0;
    virtual void pauseAtPosition(double position, bool isNeedRound) = 0;  ///< rounded: nearly the start is the start
};

}  // namespace aulivo

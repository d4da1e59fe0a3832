#pragma once

#include "runtime/display/Node.h"

namespace aulivo {

/// Shows a converted slide and plays its animation. Dispatches "complete" once it has been fetched and can play, or an
/// ErrorEvent. Positions are fractions of the slide's animation, 0 to 1.
class SlidePlayer : public Node {
public:
    static inline const QString positionChange = u"positionChange"_s;
    static inline const QString stepChange = u"stepChange"_s;

    [[nodiscard]] virtual qsizetype totalBytes() const = 0;  ///< as they were fetched
    /// Plays by itself and answers at once. Any other is driven from afar and tells later where it is.
    [[nodiscard]] virtual bool isContainer() const = 0;

    [[nodiscard]] virtual double slideDuration() const = 0;  ///< seconds
    [[nodiscard]] virtual double totalDuration() const = 0;  ///< of all that the file holds
    [[nodiscard]] virtual double animationStepsCount() const = 0;
    [[nodiscard]] virtual double currentStepIndex() const = 0;
    [[nodiscard]] virtual double currentStepProgress() const = 0;
    [[nodiscard]] virtual double playbackProgress() const = 0;

    virtual void playFromStep(double step) = 0;
    virtual void playFromPosition(double position) = 0;
    virtual void pause() = 0;
    virtual void pauseAtStepEnd(double step) = 0;
    virtual void pauseAtPosition(double position) = 0;
};

}  // namespace aulivo

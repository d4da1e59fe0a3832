/*
 * Stands in for a slide that plays: each call to play or pause is appended to one string that a
 * test can compare, while durations, step and progress are plain fields the test sets itself.
 * Playing moves nothing; the position changes through moveTo, pauseAtPosition or a direct write.
 */
#pragma once

#include "whiteboard/drawing/SlidePlayer.h"

namespace aulivo::testing {

/// A slide that writes down what it is told, and is where the test says.
class ScriptedSlide final : public SlidePlayer {
public:
    explicit ScriptedSlide(bool isContainer) : _isContainer(isContainer) {}

    QString told;
    double seconds = 4;
    double steps = 5;
    double step = 0;
    double position = 0;
    double stepProgress = 0;
    qsizetype bytes = 100;

    void moveTo(double newPosition)
    {
        // A listener that asks playbackProgress must already find the new value, so the field is
        // set before the event goes out.
        position = newPosition;
        dispatchEvent(positionChange);
    }

    [[nodiscard]] qsizetype totalBytes() const override { return bytes; }
    [[nodiscard]] bool isContainer() const override { return _isContainer; }
    [[nodiscard]] double slideDuration() const override { return seconds; }
    [[nodiscard]] double totalDuration() const override { return seconds; }
    [[nodiscard]] double animationStepsCount() const override { return steps; }
    [[nodiscard]] double currentStepIndex() const override { return step; }
    [[nodiscard]] double currentStepProgress() const override { return stepProgress; }
    [[nodiscard]] double playbackProgress() const override { return position; }

    void playFromStep(double from) override { tell(u"playStep"_s, from); }
    void playFromPosition(double from) override { tell(u"play"_s, from); }
    void pause() override { told += u"pause "_s; }
    void pauseAtStepEnd(double at) override { tell(u"pauseStep"_s, at); }
    void pauseAtPosition(double at) override
    {
        tell(u"pause"_s, at);
        // Unlike moveTo, this tells no listener that the position has changed.
        position = at;
    }

private:
    // playFromStep(2) adds "playStep2 "; the space at the end keeps the calls apart.
    void tell(const QString& what, double number) { told += what + QString::number(number) + u' '; }

    bool _isContainer;
};

}  // namespace aulivo::testing

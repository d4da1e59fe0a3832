#pragma once

#include <vector>

#include "runtime/display/Node.h"

namespace aulivo {

/// Moves a content along one axis with the finger, lets it glide on when the finger lifts, and brings it back when it
/// was pulled past an end. Its owner tells it the pointer's way and reads the content's place.
/// Each movement, if only a touch, dispatches "scrollBegin", any number of "scrollMove" and, in the end, "scrollEnd".
class TouchScroller final : public EventSource {
public:
    enum class Axis { Horizontal, Vertical };

    static inline const QString begun = QStringLiteral("scrollBegin");
    static inline const QString moved = QStringLiteral("scrollMove");
    static inline const QString ended = QStringLiteral("scrollEnd");

    /// `bounce`: how far a gliding content may run past its ends. `stopsAtEnds`: it cannot leave them at all.
    TouchScroller(std::shared_ptr<Node> holder, double contentWidth, double contentHeight, double panelWidth,
                  double panelHeight, Axis axis, double bounce = 20, bool stopsAtEnds = false);

    // The pointer's coordinate on the axis
    void scrollStart(double pointer);
    void scrollMove(double pointer);
    void scrollEnd(double pointer);
    void takeBack();  ///< in place of the end: what the finger has moved goes back
    void stop();      ///< ends the movement under way; a finger that holds the content takes it along from there
    void dispose();   ///< stops for good
    /// Content or panel have other sizes now. A movement under way goes on; content that lies past its end comes back.
    void resize(double contentWidth, double contentHeight, double panelWidth, double panelHeight);

    void setStep(double step) { _step = step; }  ///< other than 0: the content comes to rest only at multiples of this
    void glideTo(double offset);                 ///< by itself, as far as there is content

protected:
    void initialize() override;

private:
    enum class Phase { Rest, Held, Gliding };
    struct Sample {
        double at;
        double pointer;
    };

    void returnFromBeyondEnd();
    void glide();
    void step();  // of a glide, once a frame
    void springTo(double goal, double rate, double passedMs);
    void finish();

    [[nodiscard]] double lowestOffset(double contentWidth, double contentHeight, double panelWidth,
                                      double panelHeight) const;
    [[nodiscard]] double offset() const;
    void setOffset(double offset);
    [[nodiscard]] double beyondEnd(double offset) const;  ///< how far it lies outside; 0 inside
    [[nodiscard]] double releasedVelocity() const;

    std::shared_ptr<Node> _holder;
    Axis _axis;
    double _lowest;  // the offset that shows the content's end; 0 shows its beginning
    double _bounce;
    bool _stopsAtEnds;

    Phase _phase = Phase::Rest;
    bool _wasReported = false;  // as begun
    double _grabbedAt = 0;      // the pointer's place on the content
    double _grabbedFrom = 0;    // the content's offset
    std::vector<Sample> _samples;
    double _step = 0;
    std::optional<double> _goal;  // where a glide has to end; none: wherever it runs out
    double _position = 0;         // exact, while the holder stands on whole pixels
    double _velocity = 0;         // pixels a millisecond
    double _pullLimit = 0;
    double _lastStep = 0;
};

}  // namespace aulivo

#pragma once

#include <QByteArray>
#include <cmath>
#include <cstdint>
#include <deque>
#include <optional>

namespace aulivo {

/// A stream's sound, or its pictures: what has come and has not been played yet, in the order of its time.
/// Turns timestamps into places on the stream's own time (PTS), whatever its encoder counts from. It knows no clock.
class PlayLine {
public:
    struct Unit {
        bool isVideo = false;
        bool isHeader = false;  ///< what a decoder must know beforehand: due at once
        bool isKeyFrame = false;
        double positionMs = 0;
        double seenLaterMs = 0;  ///< where pictures are decoded in another order than they are seen
        QByteArray body;
    };

    /// How far the stream is when something comes.
    struct Progress {
        bool isLive = true;
        double soughtMs = 0;          ///< the place asked for; a server may have to begin earlier
        std::optional<double> endMs;  ///< of all that has come; none: nothing yet
        double passedMs = 0;          ///< on a live stream, since then
        // What lies outside belongs to another time
        double earliestMs = -INFINITY;
        double latestMs = INFINITY;
    };

    // Sound and picture of the same moment never come further apart, or they don't count from the same start
    static constexpr double farthestApartMs = 1500;

    void restart(std::optional<double> countedFromMs = {});  ///< only the headers stay
    /// What comes next goes on in place of what is held for the same time.
    void replaceFromNext() { _replaces = true; }
    /// The server may send again what has come already.
    void skipRepeated() { _skipsRepeated = true; }
    void keepPlace() { _keptEndMs = _endMs; }
    /// What has come since the place was kept is of another one.
    void goBack();

    /// Where something belongs that has just come.
    [[nodiscard]] double place(std::uint32_t timestamp, const PlayLine& other, const Progress& progress);
    [[nodiscard]] bool isRepeated() const { return _skipsRepeated; }  ///< what has come last
    /// The other line has gone on there. True if this one had been placed behind a break that there never was.
    [[nodiscard]] bool settleBreak(double otherMs);

    [[nodiscard]] std::optional<double> countedFromMs() const { return _countedFromMs; }
    void countFrom(double ms) { _countedFromMs = ms; }
    [[nodiscard]] double endMs() const { return _endMs.value_or(0); }  ///< of what has come since the restart
    /// How long it was sent without a pause, until its end. A line that stalls makes none.
    [[nodiscard]] double steadyMs() const { return _endMs ? *_endMs - _steadyFromMs : 0; }

    [[nodiscard]] static std::int64_t sizeOf(const Unit& unit);
    void hold(Unit unit);
    Unit takeFirst();
    void leaveOutBefore(double ms);
    [[nodiscard]] double lastKeyFrameMs(double untilMs) const;  ///< minus infinity if none is held
    [[nodiscard]] const std::deque<Unit>& units() const { return _units; }
    [[nodiscard]] std::int64_t heldBytes() const { return _heldBytes; }

private:
    template <class Predicate>
    void forget(Predicate isMeant);
    [[nodiscard]] double chooseStartOfCount(std::uint32_t timestamp, const PlayLine& other, const Progress& progress);
    [[nodiscard]] bool goesOn(double positionMs, const Progress& progress) const;
    [[nodiscard]] bool isKnown(double positionMs, bool isLive) const;

    std::deque<Unit> _units;
    std::int64_t _heldBytes = 0;
    std::optional<double> _countedFromMs;  // the place that has the timestamp 0; none: not known yet
    std::optional<double> _elseFromMs;     // counted from there if it didn't begin after a break
    std::optional<double> _endMs;
    std::optional<double> _keptEndMs;  // where it ended when its place was kept
    double _steadyFromMs = 0;          // behind its last pause
    bool _replaces = false;
    bool _skipsRepeated = false;
};

}  // namespace aulivo

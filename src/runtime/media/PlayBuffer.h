#pragma once

#include <QByteArray>
#include <array>
#include <deque>
#include <optional>
#include <vector>

#include "runtime/rtmp/RtmpMessage.h"

namespace aulivo {

/// What a stream has received and not played yet, and the clock it is played by.
/// The clock starts when enough is held, stands still when nothing is left, and otherwise follows real time.
class PlayBuffer {
public:
    struct Unit {
        bool isVideo = false;
        bool isHeader = false;  ///< what a decoder must know beforehand
        bool isKeyFrame = false;
        double positionMs = 0;
        QByteArray body;
    };
    enum class Change { None, Filled, RanDry };
    enum class Begin { Play, Seek };

    void setFillLength(double ms) { _fillMs = ms; }  ///< to be held before playing starts
    /// A live stream that holds more catches up; 0: it may hold any length.
    void setMaxLength(double ms) { _maxMs = ms; }
    [[nodiscard]] double maxLength() const { return _maxMs; }
    void setLive(bool isLive) { _isLive = isLive; }  ///< it catches up, and what it has missed is not waited for

    /// Forgets everything and waits to be filled. What comes before the given place, where a server has to begin at an
    /// earlier key frame, is only there to be decoded.
    void restart(double fromMs = 0, Begin begin = Begin::Play);
    /// Audio or video. True when the stream began anew from an earlier place: what was taken before is out of date.
    bool add(const RtmpMessage& message);
    /// What comes now goes on in place of what is held for the same time.
    void replaceFromNext() { _replaces = {true, true}; }
    /// The server may send again what is held already.
    void skipRepeated() { _skipsRepeated = {true, true}; }
    /// Nothing more will come: running dry is no trouble.
    void setComplete(bool isComplete) { _isComplete = isComplete; }
    void setPaused(bool isPaused);
    [[nodiscard]] bool isComplete() const { return _isComplete; }

    /// Moves the clock on. To be called often; tells what became of the buffer since the last time.
    Change update();

    [[nodiscard]] std::vector<Unit> take(double aheadMs);   ///< what is due within that time
    [[nodiscard]] bool isEmpty() const { return !_endMs; }  ///< nothing has come since the restart
    [[nodiscard]] bool isFilled() const { return _isFilled; }
    [[nodiscard]] bool isRunning() const { return _isFilled && !_isPaused; }
    [[nodiscard]] bool hasUnits() const { return !_units.empty(); }  ///< not taken yet
    [[nodiscard]] double positionMs() const;                         ///< by the clock, 0 before anything has come
    [[nodiscard]] double lengthMs() const;
    [[nodiscard]] double endMs() const { return _endMs.value_or(0); }
    /// Where on the clock there is something to do: a unit to take that long ahead, or the end of what is held.
    [[nodiscard]] std::optional<double> nextNeedMs(double aheadMs) const;

private:
    void hold(Unit unit);
    template <class Predicate>
    void forget(Predicate isMeant);
    [[nodiscard]] double extend(std::uint32_t timestamp) const;
    [[nodiscard]] bool isRepeated(const Unit& unit) const;
    [[nodiscard]] bool beginsAnew(const Unit& unit) const;
    void replace(const Unit& unit);
    [[nodiscard]] bool isCountedFromStart(const Unit& unit) const;
    void begin(Unit& unit);
    [[nodiscard]] bool hasGapAhead() const;
    void skipGap();
    void catchUp();
    bool skipAhead();

    std::deque<Unit> _units;
    std::int64_t _heldBytes = 0;
    double _fillMs = 100;
    double _maxMs = 0;
    std::optional<double> _endMs;  // of what has been received
    double _lastUnitMs = 0;        // how long the last one lasts, judged by the one before
    double _startMs = 0;           // asked for at the last restart
    Begin _begin = Begin::Play;    // likewise
    double _countedFromMs = 0;     // the place that has the timestamp 0
    double _startedMs = 0;         // where the clock began
    double _positionMs = 0;
    double _setAtMs = 0;  // when the clock was set to the position
    double _speed = 1;
    bool _isLive = true;
    bool _isFilled = false;
    bool _isPaused = false;
    bool _isComplete = false;
    std::array<bool, 2> _replaces{};  // sound, picture
    std::array<bool, 2> _skipsRepeated{};
};

}  // namespace aulivo

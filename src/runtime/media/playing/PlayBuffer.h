#pragma once

#include <array>
#include <memory>
#include <optional>
#include <vector>

#include "runtime/media/playing/Lateness.h"
#include "runtime/media/playing/LiveCourse.h"
#include "runtime/media/playing/PlayClock.h"
#include "runtime/media/playing/PlayLine.h"
#include "runtime/media/playing/Timestamps.h"
#include "runtime/rtmp/RtmpMessage.h"

namespace aulivo {

/// What a stream has received and not played yet: its jitter buffer. It steers the clock that the stream is played by.
/// Sound and pictures each stand in a line of their own. Each thing is due when the clock comes to its place, whatever
/// came before it. The clock starts when enough is held, and follows real time. When nothing is left, that of a live
/// stream stands still, and a recording goes on in silence. What comes late sets it back, and is in time from then on.
/// Only what a live stream holds beyond its patience is left out.
class PlayBuffer {
public:
    using Unit = PlayLine::Unit;
    enum class Change { None, Filled, RanDry };
    using Cause = Timestamps::Cause;

    void setFillLength(double ms);  ///< to be held before playing starts: the least playout delay
    [[nodiscard]] double fillLength() const { return _fillMs; }
    /// A live stream that holds more catches up; 0: it may hold any length.
    void setMaxLength(double ms) { _course.setMaxLength(ms); }
    [[nodiscard]] double maxLength() const { return _course.maxLength(); }
    /// Up to this length it catches up by playing a little faster, beyond it by leaving something out. By default it is
    /// in a hurry: whoever hears it answers.
    void setPatience(double ms) { _course.setPatience(ms); }
    /// Else the sound waits for none, once the last ones have come.
    void expectPictures(bool areExpected) { _lateness.expectPictures(areExpected); }
    void setLive(bool isLive) { _isLive = isLive; }  ///< it catches up, and gaps are left out
    [[nodiscard]] bool isLive() const { return _isLive; }

    /// Forgets everything and waits to be filled. What comes before the given place, where a server has to begin at an
    /// earlier key frame, is only there to be decoded.
    void restart(double fromMs = 0, Cause cause = Cause::Play);
    void add(const RtmpMessage& message);  ///< audio or video
    /// What comes now goes on in place of what is held for the same time.
    void replaceFromNext();
    /// The server may send again what is held already.
    void skipRepeated() { _timestamps.skipRepeated(); }
    void keepPlace();
    /// The server has gone on elsewhere since the place was kept, and comes back to it.
    void goBack();
    /// Nothing more will come: running dry is no trouble.
    void setComplete(bool isComplete);
    void setPaused(bool isPaused);
    /// There is nothing for this place: time goes on until something comes.
    void goOnInSilence();
    void goBackInSilence(double toMs);  ///< no further than to where that began
    void leaveOut(double ms);           ///< so much of what is held next
    [[nodiscard]] bool isComplete() const { return _isComplete; }

    /// To be called often; tells what became of the buffer since the last time.
    Change update();
    [[nodiscard]] std::shared_ptr<const PlayClock> clock() const { return _clock; }

    [[nodiscard]] std::vector<Unit> take(double aheadMs);   ///< what is due within that time, sound first
    [[nodiscard]] std::vector<Unit> takePicture();          ///< the next one, due or not, while sound goes on
    [[nodiscard]] bool isEmpty() const { return !_endMs; }  ///< nothing has come since the restart
    [[nodiscard]] bool isFilled() const { return _isFilled; }
    [[nodiscard]] bool isSilent() const { return _silentFromMs.has_value(); }
    [[nodiscard]] bool isRunning() const { return (_isFilled || isSilent()) && !_isPaused; }
    [[nodiscard]] bool hasUnits() const;                          ///< not taken yet
    [[nodiscard]] std::int64_t heldBytes() const;                 ///< by those
    [[nodiscard]] bool isNextPictureLater(double aheadMs) const;  ///< for certain; live ones may still come
    /// By the clock, cut off at the end of what has come; until anything has, the place before.
    [[nodiscard]] double positionMs() const;
    [[nodiscard]] double lengthMs() const;  ///< of what can be played
    /// What a live stream holds is less than it should, and may be all that was said: it is played then, if nothing
    /// more comes. None where there is nothing to wait for.
    [[nodiscard]] std::optional<double> playsLittleInMs() const;
    /// Since something of this place could have come at the earliest, judged by what was least late.
    [[nodiscard]] double latenessMs() const;
    [[nodiscard]] double beginMs() const { return _beginMs; }  ///< what lies before it is only there to be decoded
    [[nodiscard]] double endMs() const { return _endMs.value_or(0); }
    /// The place of what came last, also if that was held already; none since the restart.
    [[nodiscard]] std::optional<double> arrivedMs() const { return _arrivedMs; }
    /// The newest place of a live stream of which something can have been sent by now, judged by when the latest came;
    /// none since the restart.
    [[nodiscard]] std::optional<double> sentToMs() const;
    [[nodiscard]] double steadyMs(bool ofPictures) const { return _timestamps.steadyMs(ofPictures); }
    /// Where on the clock there is something to do: a unit to take that long ahead, or the end of what is held.
    [[nodiscard]] std::optional<double> nextNeedMs(double aheadMs) const;

private:
    void hold(Unit unit);
    [[nodiscard]] Timestamps::Progress progress(bool isVideo) const;

    // The clock. Whoever moves the end of what has come reads it first: it is cut off there.
    void steer(double toMs);
    void keepInTime();
    void begin(double ms);
    void endSilence(double ms);
    void extendTo(double ms);
    void waitFor(const Unit& unit);
    void leaveOutBefore(double positionMs);
    [[nodiscard]] bool isKeptInTime() const { return _isLive && isRunning(); }
    [[nodiscard]] LiveCourse::View viewFrom(double positionMs) const;
    [[nodiscard]] std::optional<double> nextUnitMs() const;
    [[nodiscard]] double runsDryAtMs() const { return endMs() + _lastUnitMs; }
    [[nodiscard]] double playableEndMs() const;

    std::shared_ptr<PlayClock> _clock = std::make_shared<PlayClock>();
    Timestamps _timestamps;
    std::array<PlayLine, 2> _lines;  // sound, pictures
    double _fillMs = 100;
    Lateness _lateness;
    LiveCourse _course{_lateness};
    std::optional<double> _endMs;           // of what has come; it begins anew with a publisher who comes back
    double _picturesToMs = 0;               // the place of the last picture, which may lie behind that
    std::optional<double> _gatheredFromMs;  // the first place of what has come since it ran dry
    std::optional<double> _arrivedMs;
    std::optional<double> _silentFromMs;  // since when time has gone on without anything
    double _receivedAtMs = 0;             // when anything last came
    double _lastUnitMs = 0;               // how long the last one lasts, judged by the one before
    double _soughtMs = 0;                 // asked for at the last restart
    PlayClock _expected;                  // where the stream would be if all had come at once since then
    double _beginMs = 0;
    bool _isLive = true;
    bool _isFilled = false;
    bool _isPaused = false;
    bool _isComplete = false;
};

}  // namespace aulivo

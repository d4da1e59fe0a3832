#include "business/video/PictureRest.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "net/video/IDynamicStream.h"
#include "runtime/media/streams/PlayStream.h"
#include "runtime/time/Clock.h"

namespace aulivo {
namespace {

constexpr double shortestSeconds = 5;
constexpr double noticeableSeconds = 0.4;

double secondsUnderway(const PlayStream& stream)
{
    return std::max(0.0, stream.secondsLate().value_or(0) - stream.bufferLength());
}

bool isHeard(const PlayStream& stream)
{
    const auto measured = stream.statistics();
    return measured && measured->audioBytesPerSecond > 0;
}

/// To pictures that need less of the line: the stream does that by itself.
bool maySwitchDown(const PlayStream& stream)
{
    const auto* bitrates = dynamic_cast<const IDynamicStream*>(&stream);
    return bitrates && bitrates->switchable() && bitrates->streamIndex() > IDynamicStream::lowestIndex();
}

}  // namespace

bool PictureRest::isLineBusy(const PlayStream& stream)
{
    constexpr double busySeconds = 1;
    return secondsUnderway(stream) >= busySeconds;
}

void PictureRest::look(const PlayStream& stream)
{
    const double before = std::exchange(_secondsUnderway, secondsUnderway(stream));
    const double more = _secondsUnderway - before;
    if (_isOn ? isOver(more) : isNeeded(more) && isHeard(stream) && !maySwitchDown(stream))
        turn();
}

void PictureRest::turn()
{
    constexpr double longestSeconds = 30;  // the line may be better by now
    constexpr double lastingSeconds = 20;
    if (!_isOn) {
        const bool isFreeWithout = _withoutPictures < noticeableSeconds;  // else others may have filled it again
        const bool isSoon = isFreeWithout && _length > 0 && secondsUnchanged() < lastingSeconds;
        _length = isSoon || isTrial() ? std::min(2 * _length, longestSeconds) : shortestSeconds;
        _worthwhile = (_secondsUnderway + _withoutPictures) / 2;
        _withoutPictures = INFINITY;
    }
    _isOn = !_isOn;
    _changedAtMs = clock::now();
    _signsOfFilling = 0;
}

double PictureRest::secondsUnchanged() const
{
    return (clock::now() - _changedAtMs) / 1000;
}

bool PictureRest::isTrial() const
{
    constexpr double seconds = 3.5;
    return !_isOn && _length > 0 && secondsUnchanged() < seconds;
}

/// The pictures fill the line while ever more is underway, and far more than without them: the more, the surer. A
/// stall, in which hardly anything comes, doesn't show whether they do; after it, ever less is underway.
bool PictureRest::isNeeded(double more)
{
    constexpr double usualUnrestSeconds = 0.03;
    constexpr double stalledSeconds = 0.85;  // of the one since the last look
    _withoutPictures = std::min(_withoutPictures, _secondsUnderway);
    const double tooMuch = _secondsUnderway - (2 * _withoutPictures + noticeableSeconds);
    if (tooMuch <= 0)
        _signsOfFilling = 0;
    else if (more > usualUnrestSeconds && (more < stalledSeconds || isTrial()))
        _signsOfFilling += tooMuch;
    return _signsOfFilling > (isTrial() ? 0 : 1);
}

/// The last pictures have to come first, and then the sound that has waited behind them: only after that it shows what
/// is underway without pictures. If that is hardly less, somebody else fills the line.
bool PictureRest::isOver(double more)
{
    constexpr double steadySeconds = 0.2;
    if (secondsUnchanged() < 2 * _secondsUnderway || std::abs(more) > steadySeconds)
        return false;
    _withoutPictures = std::min(_withoutPictures, _secondsUnderway);
    const bool isFirst = _length == shortestSeconds;
    if (isFirst && _withoutPictures > _worthwhile)
        _length = 0;
    return secondsUnchanged() >= _length;
}

}  // namespace aulivo

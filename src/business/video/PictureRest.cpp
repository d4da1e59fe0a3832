#include "business/video/PictureRest.h"

#include <algorithm>
#include <utility>

#include "net/video/IDynamicStream.h"
#include "runtime/media/streams/PlayStream.h"
#include "runtime/time/Clock.h"

namespace aulivo {
namespace {

double secondsUnderway(const PlayStream& stream)
{
    return stream.secondsLate().value_or(0) - stream.bufferLength();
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

/// Whoever has filled the line before does so again, most likely, and gets less time to show it.
void PictureRest::look(const PlayStream& stream)
{
    constexpr double inTimeSeconds = 0.3;
    constexpr double lastingMs = 20'000;
    const double now = clock::now();
    const double unchangedMs = now - _changedAtMs;
    judgeLine(stream);
    if (_isOn) {
        if (unchangedMs < _lengthMs || _secondsUnderway > inTimeSeconds)
            return;
        _isOn = false;
        _changedAtMs = now;
    } else {
        const bool isInVain = _lengthMs > 0 && unchangedMs < lastingMs;
        const int timesCertain = isInVain ? 1 : 3;
        if (_timesFilling >= timesCertain && isHeard(stream) && !maySwitchDown(stream))
            begin(isInVain);
    }
}

/// The pictures fill the line while more and more is underway, though it keeps coming. A stall, in which hardly
/// anything comes, doesn't show whether they do; after it, ever less is underway.
void PictureRest::judgeLine(const PlayStream& stream)
{
    constexpr double noticeableSeconds = 0.4;
    constexpr double usualUnrestSeconds = 0.03;
    constexpr double stalledSeconds = 0.85;  // of the one since the last look
    const double before = std::exchange(_secondsUnderway, secondsUnderway(stream));
    const double more = _secondsUnderway - before;
    if (more >= stalledSeconds)
        return;
    const bool isFilling = _secondsUnderway > noticeableSeconds && more > usualUnrestSeconds;
    _timesFilling = isFilling ? _timesFilling + 1 : 0;
}

void PictureRest::begin(bool isInVain)
{
    constexpr double shortestMs = 5000;
    constexpr double longestMs = 30'000;  // the line may be better by now
    _lengthMs = isInVain ? std::min(2 * _lengthMs, longestMs) : shortestMs;
    _isOn = true;
    _changedAtMs = clock::now();
}

}  // namespace aulivo

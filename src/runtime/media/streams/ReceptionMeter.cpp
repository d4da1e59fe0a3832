/*
 * Sums up bytes and pictures in the present second and reports the last complete one. No timer
 * runs: each call that counts audio, video, data or shown pictures, or reads the results, first
 * closes the second that has run out.
 */
#include "runtime/media/streams/ReceptionMeter.h"

#include <algorithm>

#include "runtime/time/Clock.h"

namespace aulivo {
namespace {

constexpr double secondMs = 1000;
constexpr std::size_t rememberedFillRates = 10;

}  // namespace

void ReceptionMeter::received(Kind kind, std::int64_t bytes, bool isFilling)
{
    closeSeconds();
    const auto count = static_cast<double>(bytes);
    switch (kind) {
    case Kind::Audio: _present.audioBytes += count; break;
    case Kind::Video: _present.videoBytes += count; break;
    case Kind::Data: _dataBytes += count; break;
    }
    // One filling message marks the whole second.
    _present.isFilling |= isFilling;
}

void ReceptionMeter::pictureShown()
{
    closeSeconds();
    ++_present.pictures;
}

StreamStatistics ReceptionMeter::statistics() const
{
    closeSeconds();
    const double highest = _fillRates.empty() ? 0 : *std::ranges::max_element(_fillRates);
    return {_last.audioBytes, _last.videoBytes, highest, _droppedFrames, _dataBytes};
}

double ReceptionMeter::framesPerSecond() const
{
    closeSeconds();
    return _last.pictures;
}

void ReceptionMeter::closeSeconds() const
{
    const double elapsed = clock::now() - _beganMs;
    if (elapsed < secondMs)
        return;
    // Data messages don't count here. A second without sound and picture is not remembered as a
    // rate.
    const double rate = _present.audioBytes + _present.videoBytes;
    // On a filled buffer the server sends no faster than the stream plays: that says nothing about the network.
    if (rate > 0 && (_present.isFilling || _fillRates.empty() || rate > *std::ranges::max_element(_fillRates)))
        _fillRates.push_back(rate);
    if (_fillRates.size() > rememberedFillRates)
        _fillRates.pop_front();
    // After 1300 ms the next second has already run for 300. After 2500 ms a whole second has
    // passed without a call, so the last one counts as empty and a new one begins now.
    const bool isNextSecond = elapsed < 2 * secondMs;
    _last = isNextSecond ? _present : Second();
    _present = {};
    _beganMs = isNextSecond ? _beganMs + secondMs : clock::now();
}

}  // namespace aulivo

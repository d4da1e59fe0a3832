#include "runtime/media/sound/SoundTrack.h"

#include <algorithm>
#include <cmath>

namespace aulivo {
namespace {

constexpr std::size_t toFrames(double ms)
{
    return static_cast<std::size_t>(ms * SoundTrack::sampleRate / 1000);
}

constexpr double toMs(std::size_t frames)
{
    return static_cast<double>(frames) * 1000 / SoundTrack::sampleRate;
}

constexpr double mostUnrestMs = 100;    // of timestamps; what lies further apart has silence between
constexpr double mostUnheardMs = 1000;  // where nothing plays the sound, the oldest is dropped

// What is left out or said twice
constexpr std::size_t shortestPiece = toFrames(8);  // more than a wave of any voice
constexpr std::size_t longestPiece = toFrames(22);
constexpr std::size_t seam = toFrames(8);

}  // namespace

void SoundTrack::write(std::span<const float> samples, double positionMs)
{
    const std::scoped_lock lock(_mutex);
    const double gapMs = positionMs - _endMs;
    // While its source rests, much is written ahead, and what lies before a gap has still to be heard.
    const bool isLeftBehind = gapMs < -mostAheadMs || (gapMs > mostAheadMs && _endMs <= dueMs());
    if (_samples.empty() || isLeftBehind) {
        _samples.clear();
        _endMs = positionMs;
    } else if (gapMs > mostUnrestMs) {
        _samples.resize(_samples.size() + toFrames(gapMs) * channels);
        _endMs = positionMs;
    } else {
        constexpr double trust = 0.1;
        _endMs += gapMs * trust;
    }
    append(samples);
}

void SoundTrack::write(std::span<const float> samples)
{
    const std::scoped_lock lock(_mutex);
    append(samples);
    _dueMs = _endMs - (leastAheadMs + mostAheadMs) / 2;
}

void SoundTrack::append(std::span<const float> samples)
{
    _samples.insert(_samples.end(), samples.begin(), samples.end());
    _endMs += toMs(samples.size() / channels);
    if (dueMs() - beginMs() > mostUnheardMs)
        leaveOut(toFrames(dueMs() - beginMs()));
}

void SoundTrack::clear()
{
    const std::scoped_lock lock(_mutex);
    _samples.clear();
    _earlyMs.reset();
}

void SoundTrack::setVolume(double volume)
{
    const std::scoped_lock lock(_mutex);
    _volume = volume;
}

double SoundTrack::volume() const
{
    const std::scoped_lock lock(_mutex);
    return _volume;
}

void SoundTrack::mixInto(std::span<float> mix)
{
    const std::scoped_lock lock(_mutex);
    if (_clock && !_clock->isRunning())
        return;
    const std::size_t wanted = mix.size() / channels;
    const std::size_t silent = std::min(leadToItsTime(), wanted);
    const std::size_t heard = std::min(heldFrames(), wanted - silent);
    const auto volume = static_cast<float>(_volume);
    for (std::size_t i = 0; i < heard * channels; ++i)
        mix[silent * channels + i] += volume * _samples[i];
    leaveOut(heard);
    if (heard > 0 && !_earlyMs)
        _earlyMs = 0;
    _sinceCorrection += heard;
    _dueMs += toMs(wanted);
    if (_samples.empty())
        _earlyMs.reset();
}

double SoundTrack::beginMs() const
{
    return _endMs - toMs(heldFrames());
}

double SoundTrack::dueMs() const
{
    return _clock ? _clock->positionMs() : _dueMs;
}

void SoundTrack::leaveOut(std::size_t frames)
{
    const auto count = static_cast<std::ptrdiff_t>(std::min(frames, heldFrames()) * channels);
    _samples.erase(_samples.begin(), _samples.begin() + count);
}

/// Sound that begins waits for its time, as many frames as this returns. Once it is heard, it goes on, and is only led
/// back to its time.
std::size_t SoundTrack::leadToItsTime()
{
    if (_samples.empty())
        return 0;
    constexpr double farMs = 150;
    constexpr double weight = 1.0 / 16;  // devices fetch whole blocks, and ask for them when they like
    const double earlyMs = beginMs() - dueMs();
    const bool begins = !_earlyMs || *_earlyMs > farMs;
    if (begins && earlyMs > 0) {
        _earlyMs.reset();
        return toFrames(earlyMs);
    }
    _earlyMs = begins ? earlyMs : std::lerp(*_earlyMs, earlyMs, weight);
    if (*_earlyMs < -farMs) {  // as where a device took its time to open: a jump is heard less than a long hurry
        leaveOut(toFrames(std::max(0.0, -earlyMs)));
        _earlyMs = 0;
    }
    keepInTime();
    return 0;
}

void SoundTrack::keepInTime()
{
    constexpr double toleratedMs = 25;
    constexpr std::size_t pause = toFrames(30);
    if (std::abs(*_earlyMs) < toleratedMs || _sinceCorrection < pause || heldFrames() < longestPiece + seam)
        return;
    _sinceCorrection = 0;
    const std::size_t piece = mostAlike();
    if (*_earlyMs < 0) {
        shorten(piece);
        *_earlyMs += toMs(piece);
    } else {
        lengthen(piece);
        *_earlyMs -= toMs(piece);
    }
}

/// After how many frames the sound is most like now.
std::size_t SoundTrack::mostAlike() const
{
    constexpr std::size_t step = 3;  // odd: both channels count, in turn
    std::size_t found = longestPiece;
    float least = INFINITY;
    for (std::size_t piece = longestPiece; piece >= shortestPiece; --piece) {
        float difference = 0;
        for (std::size_t i = 0; i < seam && difference < least; i += step) {
            const std::size_t sample = i * channels + i % channels;
            difference += std::abs(_samples[sample] - _samples[sample + piece * channels]);
        }
        if (difference < least) {
            least = difference;
            found = piece;
        }
    }
    return found;
}

void SoundTrack::shorten(std::size_t frames)
{
    for (std::size_t i = 0; i < seam * channels; ++i) {
        const float part = static_cast<float>(i) / (seam * channels);
        float& later = _samples[i + frames * channels];
        later = std::lerp(_samples[i], later, part);
    }
    leaveOut(frames);
}

void SoundTrack::lengthen(std::size_t frames)
{
    std::vector<float> twice(_samples.begin(), _samples.begin() + static_cast<std::ptrdiff_t>(frames * channels));
    for (std::size_t i = 0; i < seam * channels; ++i) {
        const float part = static_cast<float>(i) / (seam * channels);
        _samples[i] = std::lerp(_samples[i + frames * channels], _samples[i], part);
    }
    _samples.insert(_samples.begin(), twice.begin(), twice.end());
}

}  // namespace aulivo

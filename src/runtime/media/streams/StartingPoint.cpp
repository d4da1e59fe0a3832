/*
 * Finds the place to ask a server for, so that a picture arrives early enough. Each place set
 * begins a search: as long as pictures arrive too late, accept moves the asked place further back,
 * until one is in time or the start is reached.
 */
#include "runtime/media/streams/StartingPoint.h"

#include <algorithm>
#include <cmath>

#include "runtime/value/Value.h"

namespace aulivo {

void StartingPoint::learnFile(const Value& description)
{
    const Value seconds = description["keyframes"]["times"];
    _keyFramesMs.clear();
    for (int i = 0; i < seconds.size(); ++i) {
        const double ms = seconds[i].toNumber() * 1000;
        if (std::isfinite(ms))  // some tools divide by a frame rate that they don't know
            _keyFramesMs.push_back(ms);
    }
}

void StartingPoint::setPlace(double ms, double toleratedMs)
{
    _placeMs = ms;
    _toleratedMs = toleratedMs;
    _isSettled = false;
    // What an earlier search has shown about the server still holds for a new place.
    _askedMs = _takesNextKeyFrame ? justBeforeKeyFrame() : _placeMs;
}

bool StartingPoint::accept(double arrivedMs, bool isPicture)
{
    const bool isTooLate = arrivedMs > _placeMs + _toleratedMs;
    _isSettled |= !isTooLate || _askedMs <= 0;
    if (_isSettled || !isPicture)
        return true;
    _takesNextKeyFrame = true;
    const double known = justBeforeKeyFrame();
    // With place and question at 10000 and a picture at 14000, the next question is 2000; if 14000
    // comes again, it is 0.
    const double furtherBack = _placeMs - 2 * (arrivedMs - _askedMs);
    _askedMs = std::max(0.0, known < _askedMs ? known : furtherBack);
    return false;
}

double StartingPoint::lastKeyFrameMs(double placeMs) const
{
    // Needs the times in ascending order. A key frame exactly at the place counts.
    const auto next = std::ranges::upper_bound(_keyFramesMs, placeMs);
    return next == _keyFramesMs.begin() ? -INFINITY : *std::prev(next);
}

/// The place itself where none is known.
double StartingPoint::justBeforeKeyFrame() const
{
    const double keyFrameMs = lastKeyFrameMs(_placeMs);
    return std::isfinite(keyFrameMs) ? std::max(0.0, keyFrameMs - 1) : _placeMs;
}

}  // namespace aulivo

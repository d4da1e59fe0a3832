/*
 * Finds by trial the place to ask a server for: setPlace asks, accepts judges what arrives, and
 * false means that askedMs is to be sent. After goOnAt nothing is asked at first; goesOn judges
 * the first arrival and asks only if it seems to be from elsewhere. What this teaches about the
 * server is kept for later places.
 */
#include "runtime/media/StartingPoint.h"

#include <algorithm>
#include <utility>

#include "runtime/time/Schedule.h"
#include "runtime/value/Value.h"

namespace aulivo {
namespace {

double now()
{
    return Schedule::instance().now();
}

}  // namespace

void StartingPoint::learnFile(const Value& description)
{
    const Value seconds = description["keyframes"]["times"];
    _keyFramesMs.clear();
    for (int i = 0; i < seconds.size(); ++i)
        _keyFramesMs.push_back(seconds[i].toNumber() * 1000);
}

void StartingPoint::setPlace(double ms)
{
    _placeMs = ms;
    _toleratedMs = 1000;
    _doubtedMs.reset();
    ask();
}

void StartingPoint::goOnAt(double ms)
{
    // Comes first, because it resets what the next lines set.
    setPlace(ms);
    _toleratedMs = 200;
    _goesOnSinceMs = now();
    _isAsked = false;
    _isSettled = _goesOnWell;
}

void StartingPoint::ask()
{
    _isSettled = false;
    _isAsked = true;
    _askedMs = _takesNextKeyFrame ? justBeforeKeyFrame() : _placeMs;
}

bool StartingPoint::accepts(double arrivedMs, bool isPicture)
{
    if (_isSettled) {
        // This settles the doubt: if even after asking nothing comes before what was doubted, the
        // server is believed at once after its next rest.
        if (_doubtedMs && arrivedMs > _placeMs)
            _goesOnWell = arrivedMs >= *std::exchange(_doubtedMs, {});
        return true;
    }
    const bool isTooLate = arrivedMs > _placeMs + _toleratedMs;
    if (!_isAsked)
        return goesOn(arrivedMs, isTooLate);
    _isSettled = !isTooLate || _askedMs <= 0;
    if (_isSettled || !isPicture)
        return true;
    _takesNextKeyFrame = true;
    const double known = justBeforeKeyFrame();
    // Where no earlier key frame is known, it goes back by twice the overshoot: place and asked
    // 10000, arrived 14000, next 2000. Once 0 is asked for, anything is accepted, so the search
    // ends.
    const double furtherBack = _placeMs - 2 * (arrivedMs - _askedMs);
    _askedMs = std::max(0.0, known < _askedMs ? known : furtherBack);
    return false;
}

/// Who goes on elsewhere does so at once. What comes late after a while had nothing before it: it would only come
/// later still.
bool StartingPoint::goesOn(double arrivedMs, bool isTooLate)
{
    constexpr double certainAfterMs = 2000;
    const bool isTooEarly = !_keyFramesMs.empty() && arrivedMs < justBeforeKeyFrame() - _toleratedMs;
    if (isTooLate && now() - _goesOnSinceMs < certainAfterMs)
        _doubtedMs = arrivedMs;
    if (_doubtedMs || isTooEarly)
        ask();
    else
        _isSettled = true;
    return _isSettled;
}

/// The place itself where none is known.
double StartingPoint::justBeforeKeyFrame() const
{
    // Needs the key frames in ascending order. It is 1 ms before the last one, so that a server
    // that takes the next lands on it.
    const auto next = std::ranges::upper_bound(_keyFramesMs, _placeMs);
    return next == _keyFramesMs.begin() ? _placeMs : std::max(0.0, *std::prev(next) - 1);
}

}  // namespace aulivo

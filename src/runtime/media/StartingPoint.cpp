#include "runtime/media/StartingPoint.h"

#include <algorithm>

#include "runtime/value/Value.h"

namespace aulivo {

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
    ask();
}

void StartingPoint::goOnAt(double ms)
{
    setPlace(ms);
    _toleratedMs = 200;
    _isAsked = false;
}

void StartingPoint::ask()
{
    _isSettled = false;
    _isAsked = true;
    _askedMs = _takesNextKeyFrame ? justBeforeKeyFrame() : _placeMs;
}

bool StartingPoint::accepts(double arrivedMs, bool isPicture)
{
    const bool isTooLate = arrivedMs > _placeMs + _toleratedMs && _askedMs > 0;
    const bool isTooEarly = !_isAsked && !_keyFramesMs.empty() && arrivedMs < justBeforeKeyFrame() - _toleratedMs;
    _isSettled |= !isTooLate && !isTooEarly;
    if (_isSettled || (_isAsked && !isPicture))
        return true;
    if (!_isAsked) {
        ask();
        return false;
    }
    _takesNextKeyFrame = true;
    const double known = justBeforeKeyFrame();
    const double furtherBack = _placeMs - 2 * (arrivedMs - _askedMs);
    _askedMs = std::max(0.0, known < _askedMs ? known : furtherBack);
    return false;
}

/// The place itself where none is known.
double StartingPoint::justBeforeKeyFrame() const
{
    const auto next = std::ranges::upper_bound(_keyFramesMs, _placeMs);
    return next == _keyFramesMs.begin() ? _placeMs : std::max(0.0, *std::prev(next) - 1);
}

}  // namespace aulivo

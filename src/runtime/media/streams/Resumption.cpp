#include "runtime/media/streams/Resumption.h"

#include <utility>

#include "runtime/time/Clock.h"

namespace aulivo {

void Resumption::begin(double placeMs)
{
    _placeMs = placeMs;
    _beganAtMs = clock::now();
    _isJudged = _isReliable;
    _doubtedMs.reset();
}

/// Who goes on elsewhere does so at once. What comes late after a while had nothing before it: it would only come
/// later still.
bool Resumption::accept(double arrivedMs, double keyFrameMs)
{
    constexpr double certainAfterMs = 2000;
    constexpr double toleratedMs = 200;
    if (!_placeMs || std::exchange(_isJudged, true))
        return true;
    if (arrivedMs > *_placeMs + toleratedMs && clock::now() - _beganAtMs < certainAfterMs)
        _doubtedMs = arrivedMs;
    return !_doubtedMs && arrivedMs >= keyFrameMs - toleratedMs;
}

void Resumption::learn(double arrivedMs)
{
    if (_placeMs && _doubtedMs && arrivedMs > *_placeMs)
        _isReliable = arrivedMs >= *std::exchange(_doubtedMs, {});
}

}  // namespace aulivo

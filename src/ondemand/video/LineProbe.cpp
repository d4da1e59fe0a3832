#include "ondemand/video/LineProbe.h"

#include <algorithm>

#include "runtime/time/Clock.h"

namespace aulivo {

void LineProbe::ask()
{
    constexpr double usualPauseMs = 200;
    if (_isAsked || clock::now() < _askedAtMs + usualPauseMs)
        return;
    _isAsked = true;
    _askedAtMs = clock::now();
    _question({this, &LineProbe::didAnswer});
}

void LineProbe::didAnswer()
{
    _isAsked = false;
    _answerTookMs = clock::now() - _askedAtMs;
    _wayMs = std::min(_wayMs, _answerTookMs);
    onAnswer(_askedAtMs);
}

bool LineProbe::isBusy() const
{
    constexpr double toleratedMs = 500;  // by which an answer may come later than over a free line
    constexpr double validMs = 1000;     // the line may have changed by then
    const double passedMs = clock::now() - _askedAtMs;
    const double takesMs = _isAsked ? passedMs : 0;
    const double tookMs = _isAsked || passedMs < _answerTookMs + validMs ? _answerTookMs : 0;
    return std::max(tookMs, takesMs) > _wayMs + toleratedMs;
}

}  // namespace aulivo

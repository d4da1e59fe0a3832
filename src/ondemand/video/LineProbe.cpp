#include "ondemand/video/LineProbe.h"

#include <algorithm>

#include "runtime/time/Clock.h"

namespace aulivo {

void LineProbe::begin(Question question)
{
    _question = std::move(question);
    _isAsked = false;
    _wayMs = longestWayMs;
}

void LineProbe::ask()
{
    constexpr double usualPauseMs = 200;
    const double pauseMs = _isAsked ? longestWayMs : usualPauseMs;
    if ((_isAsked && _hasAnswered) || clock::now() < _askedAtMs + pauseMs)
        return;
    _isAsked = true;
    _askedAtMs = clock::now();
    _question({this, [this, askedAtMs = _askedAtMs] { didAnswer(askedAtMs); }});
}

void LineProbe::didAnswer(double askedAtMs)
{
    _isAsked = false;
    _hasAnswered = true;
    _answerTookMs = clock::now() - askedAtMs;
    _wayMs = std::min(_wayMs, _answerTookMs);
    onAnswer(askedAtMs);
}

bool LineProbe::isBusy() const
{
    constexpr double toleratedMs = 500;  // by which an answer may come later than over a free line
    constexpr double validMs = 1000;     // the line may have changed by then
    const double passedMs = clock::now() - _askedAtMs;
    const double takesMs = _isAsked ? passedMs : 0;
    const double tookMs = _isAsked || passedMs < _answerTookMs + validMs ? _answerTookMs : 0;
    return _hasAnswered && std::max(tookMs, takesMs) > _wayMs + toleratedMs;
}

}  // namespace aulivo

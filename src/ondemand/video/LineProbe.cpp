#include "ondemand/video/LineProbe.h"

#include <algorithm>

#include "ondemand/join/OndemandServerConnectionManager.h"
#include "runtime/time/Clock.h"

namespace aulivo {

void LineProbe::begin(std::shared_ptr<OndemandServerConnectionManager> server)
{
    _server = std::move(server);
    _isAsked = false;
}

void LineProbe::ask()
{
    constexpr double usualPauseMs = 200;
    if (_isAsked || clock::now() < _askedAtMs + usualPauseMs)
        return;
    _isAsked = true;
    _askedAtMs = clock::now();
    _server->ping({this, &LineProbe::didAnswer});
}

void LineProbe::didAnswer()
{
    _isAsked = false;
    _hasAnswered = true;
    _answerTookMs = clock::now() - _askedAtMs;
    onAnswer(_askedAtMs);
}

bool LineProbe::isBusy() const
{
    constexpr double usualMs = 500;
    constexpr double validMs = 1000;  // the line may have changed by then
    const double passedMs = clock::now() - _askedAtMs;
    const double takesMs = _isAsked ? passedMs : 0;
    const double tookMs = _isAsked || passedMs < _answerTookMs + validMs ? _answerTookMs : 0;
    return _hasAnswered && std::max(tookMs, takesMs) > usualMs;
}

}  // namespace aulivo

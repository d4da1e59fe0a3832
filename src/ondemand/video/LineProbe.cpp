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
    const double takesMs = _isAsked ? clock::now() - _askedAtMs : 0;
    return _hasAnswered && std::max(_answerTookMs, takesMs) > usualMs;
}

}  // namespace aulivo

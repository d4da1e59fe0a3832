#include "ondemand/video/OndemandStreamKeeper.h"

#include "business/video/VideoPlayModeManager.h"
#include "ondemand/join/OndemandServerConnectionManager.h"
#include "ondemand/timeline/OndemandTimelineManager.h"
#include "ondemand/video/OndemandVideoComponentModel.h"
#include "runtime/media/PlayStream.h"

namespace aulivo {

using Self = OndemandStreamKeeper;
using Server = OndemandServerConnectionManager;

void OndemandStreamKeeper::initialize()
{
    Object::initialize();
    _clock = OndemandTimelineManager::getInstance();
    _clock->addEventListener(OndemandTimelineManagerEvent::DID_START_TIMELINE, {this, &Self::forget});
    Server::streamSource()->addResultHandler(u"ping"_s, {this, [this](const auto&) { answered(); }});
    ask();
    _timer->addEventListener(Timer::timer, {this, &Self::look});
    _timer->start();
}

OndemandStreamKeeper::~OndemandStreamKeeper()
{
    _timer->stop();
}

void OndemandStreamKeeper::look()
{
    using Models = VideoPlayModeManager;
    constexpr double usualSeconds = 1;  // that a stream takes to begin
    bool isSilent = false;
    bool hasStopped = false;
    for (const auto& model : {Models::presenterVideoModel(), Models::speakerVideoModel(), Models::sharingVideoModel(),
                              Models::movieVideoModel()}) {
        const auto recorded = std::dynamic_pointer_cast<OndemandVideoComponentModel>(model);
        if (!recorded || !recorded->ns())
            continue;
        recorded->catchUp();
        if (recorded->ns()->secondsOfSilence() <= usualSeconds)
            continue;
        isSilent = true;
        hasStopped |= !recorded->ns()->isReady();
    }
    if (!_clock->isPlaying())
        return forget();
    if (!hasStopped)
        _stoppedAt.reset();
    else if (!_stoppedAt)
        _stoppedAt = _clock->currentTime();
    watchServer(isSilent);
}

void OndemandStreamKeeper::forget()
{
    _question.reset();
    _stoppedAt.reset();
}

/// It is asked while there is still something to play, so that the clock doesn't run on when that is used up.
void OndemandStreamKeeper::watchServer(bool isSilent)
{
    constexpr double patienceMs = 3000;
    if (!isSilent)
        return _question.reset();
    if (!_question)
        return ask();
    if (Schedule::instance().now() - _question->askedAtMs < patienceMs)
        return;
    if (_question->isAnswered)
        ask();
    else if (_stoppedAt && _isAnswering)
        _clock->waitAt(*_stoppedAt);
}

void OndemandStreamKeeper::ask()
{
    _question = {.askedAtMs = Schedule::instance().now()};
    Server::streamSource()->ping();
}

void OndemandStreamKeeper::answered()
{
    _isAnswering = true;
    _stoppedAt.reset();  // so far only the stream has been silent
    if (_question)
        _question->isAnswered = true;
}

}  // namespace aulivo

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
    _clock->addEventListener(OndemandTimelineManagerEvent::DID_START_TIMELINE, {this, [this] { _question.reset(); }});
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
    for (const auto& model : {Models::presenterVideoModel(), Models::speakerVideoModel(), Models::sharingVideoModel(),
                              Models::movieVideoModel()}) {
        const auto recorded = std::dynamic_pointer_cast<OndemandVideoComponentModel>(model);
        if (!recorded || !recorded->ns())
            continue;
        recorded->catchUp();
        isSilent |= recorded->ns()->secondsOfSilence() > usualSeconds;
    }
    watchSilence(isSilent && _clock->isPlaying());
}

void OndemandStreamKeeper::watchSilence(bool isSilent)
{
    constexpr double patienceMs = 3000;
    if (!isSilent)
        return _question.reset();
    if (!_question)
        return ask();
    if (Schedule::instance().now() - _question->askedAtMs < patienceMs)
        return;
    const Question asked = *std::exchange(_question, std::nullopt);
    if (_isAnswering && !asked.isAnswered)
        _clock->waitAt(asked.clockTime);
}

void OndemandStreamKeeper::ask()
{
    _question = {.askedAtMs = Schedule::instance().now(), .clockTime = _clock->currentTime()};
    Server::streamSource()->ping();
}

void OndemandStreamKeeper::answered()
{
    _isAnswering = true;
    if (_question)
        _question->isAnswered = true;
}

}  // namespace aulivo

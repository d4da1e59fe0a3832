#include "ondemand/video/OndemandStreamKeeper.h"

#include "business/video/VideoPlayModeManager.h"
#include "net/NetworkWatch.h"
#include "ondemand/join/ConnectOndemandAction.h"
#include "ondemand/join/ConnectOndemandErrorEvent.h"
#include "ondemand/join/ConnectOndemandEvent.h"
#include "ondemand/join/OndemandLoginArgument.h"
#include "ondemand/join/OndemandViewingLogger.h"
#include "ondemand/timeline/OndemandTimelineManager.h"
#include "ondemand/video/OndemandVideoComponentModel.h"
#include "runtime/media/PlayStream.h"
#include "runtime/time/Clock.h"

namespace aulivo {
namespace {

using Self = OndemandStreamKeeper;
using Server = OndemandServerConnectionManager;

std::vector<std::shared_ptr<OndemandVideoComponentModel>> recordedModels()
{
    using Models = VideoPlayModeManager;
    std::vector<std::shared_ptr<OndemandVideoComponentModel>> recorded;
    for (const auto& model : {Models::presenterVideoModel(), Models::speakerVideoModel(), Models::sharingVideoModel(),
                              Models::movieVideoModel()}) {
        if (auto found = std::dynamic_pointer_cast<OndemandVideoComponentModel>(model))
            recorded.push_back(std::move(found));
    }
    return recorded;
}

std::vector<std::shared_ptr<PlayStream>> recordedStreams()
{
    std::vector<std::shared_ptr<PlayStream>> streams;
    for (const auto& model : recordedModels()) {
        if (model->ns())
            streams.push_back(model->ns());
    }
    return streams;
}

/// It has a stream, which doesn't await something in vain.
bool isServed(const OndemandVideoComponentModel& model)
{
    constexpr double certainAfterSeconds = 8;
    return model.isStreamStart() && model.ns() && model.ns()->secondsOfSilence() < certainAfterSeconds;
}

bool isOnItsWay(const std::shared_ptr<OndemandVideoComponentModel>& model)
{
    return isServed(*model) && model->ns()->isOnItsWay();
}

bool awaitsAnswer(const std::shared_ptr<OndemandVideoComponentModel>& model)
{
    return isServed(*model) && !model->ns()->isReady() && model->ns()->secondsUnanswered() > 0;
}

bool isBeginning(const std::shared_ptr<OndemandVideoComponentModel>& model)
{
    return isServed(*model) && model->ns()->isBeginning();
}

bool isReady(const std::shared_ptr<OndemandVideoComponentModel>& model)
{
    return model->isStreamStart() && model->ns() && model->ns()->isReady();
}

}  // namespace

void OndemandStreamKeeper::initialize()
{
    Object::initialize();
    _clock = OndemandTimelineManager::getInstance();
    _clock->addEventListener(OndemandTimelineManagerEvent::DID_START_TIMELINE, {this, [this] { _stoppedAt.reset(); }});
    _network = make<NetworkWatch>();
    keepSource();
    _timer->addEventListener(Timer::timer, {this, &Self::look});
    _timer->start();
}

OndemandStreamKeeper::~OndemandStreamKeeper()
{
    _timer->stop();
}

// The clock

/// The clock begins with the first stream, and stands still for what is on its way to the place that is wanted. Until
/// it is certain whether the network is away, it also does so for what the server hasn't begun. Streams that are there
/// stand still with it.
void OndemandStreamKeeper::look()
{
    const bool isSound = _keeper->isSound();
    const auto models = recordedModels();
    if (isSound) {
        for (const auto& model : models)
            model->catchUp();
    }
    const bool hasStopped = std::ranges::any_of(models, [&](const auto& model) {
        const auto stream = model->ns();
        return model->isStreamStart() && !(stream && stream->isReady() && (isSound || stream->bufferLength() > 0));
    });
    const bool isAnswerAwaited = std::ranges::any_of(models, awaitsAnswer);
    const bool isSilent = secondsOfSilence() > 1;
    const bool isFirstAwaited = std::ranges::any_of(models, isBeginning) && std::ranges::none_of(models, isReady);
    const bool isHeld = isFirstAwaited || std::ranges::any_of(models, isOnItsWay) || (isAnswerAwaited && isSilent);
    if (isSound && !isAnswerAwaited)
        _clock->goOn();
    _clock->setHeld(isHeld);
    for (const auto& stream : recordedStreams())
        stream->setHeld(_clock->isWaiting() || (isHeld && stream->isReady()));
    if (!_clock->isPlaying() || !hasStopped || (isSound && !isSilent))
        return _stoppedAt.reset();
    if (!_stoppedAt)
        _stoppedAt = _clock->currentTime();
    if (!isSound)
        _clock->waitAt(*_stoppedAt);
}

/// For how long nothing has come although a stream awaits something. One alone may have nothing to show.
double OndemandStreamKeeper::secondsOfSilence()
{
    double longest = 0;
    for (const auto& stream : recordedStreams())
        longest = std::max(longest, stream->secondsOfSilence());
    return std::min(longest, (clock::now() - _keeper->heardAtMs()) / 1000);
}

// The connection

void OndemandStreamKeeper::keepSource()
{
    _source = Server::streamSource();
    _keeper = make<ConnectionKeeper>(_source, Callback<void()>(this, &Self::connect));
    _keeper->question = {_source.get(), &Server::ping};
    _keeper->secondsOfSilence = {this, &Self::secondsOfSilence};
    _keeper->triesAllWays = true;
    _network->keep(_keeper);
}

/// As viewers do it who leave and come back.
void OndemandStreamKeeper::connect()
{
    using Failed = ConnectOndemandErrorEvent;
    for (const auto& server : {Server::cdnStreaming(), Server::streaming()})
        server->close();
    _connecting = make<ConnectOndemandAction>();
    _connecting->addEventListener(ConnectOndemandEvent::DID_COMPLETE_CONNECT_ONDEMAND, {this, &Self::didConnect});
    _connecting->addEventListener(
        {Failed::DID_PROTOCOL_ERROR_ON_CENTER_SERVER, Failed::DID_PROTOCOL_ERROR_ON_WHITEBOARD_SERVER,
         Failed::DID_CONNECT_ERROR_ON_STREAMING_SERVER},
        {this, &Self::didNotConnect});
    _connecting->run(OndemandLoginArgument::createWith(OndemandViewingLogger::getInstance()->myUserName));
}

void OndemandStreamKeeper::didConnect()
{
    if (_source == Server::streamSource())
        _keeper->connected();
    else
        keepSource();
    for (const auto& model : recordedModels())
        model->renewStream();
}

void OndemandStreamKeeper::didNotConnect(ConnectOndemandErrorEvent& failure)
{
    if (failure.isRefusal())
        onRefusal(failure);
    else
        _keeper->lost();
}

bool OndemandStreamKeeper::mendsLoss()
{
    // While a stream is awaited, something comes all the time; else the core asks every 30 seconds.
    const double usualMs = secondsOfSilence() > 0 ? 5000 : 35'000;
    // Some servers hang up on who asks for another place while the line is stuck: often at once, before the next look
    const bool isUnanswered =
        std::ranges::any_of(recordedStreams(), [](const auto& stream) { return stream->secondsUnanswered() > 0; });
    if (!isUnanswered && _keeper->isSound() && !_network->wasAsleep() && clock::now() - _keeper->heardAtMs() < usualMs)
        return false;
    _keeper->lost();
    return true;
}

}  // namespace aulivo

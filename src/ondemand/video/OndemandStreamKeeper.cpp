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
#include "runtime/media/streams/PlayStream.h"
#include "runtime/rtmp/StatusEvent.h"
#include "runtime/time/Clock.h"

namespace aulivo {
namespace {

using Self = OndemandStreamKeeper;
using Server = OndemandServerConnectionManager;
using State = PlayStream::State;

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

using Streams = std::vector<std::shared_ptr<PlayStream>>;

Streams recordedStreams()
{
    Streams streams;
    for (const auto& model : recordedModels()) {
        if (model->ns())
            streams.push_back(model->ns());
    }
    return streams;
}

/// Not in vain: where a file is missing, some servers wait for ever until somebody sends it. That shows only while the
/// line is free.
bool isAny(const Streams& streams, State state, double lineStuckAtMs)
{
    constexpr double certainAfterSeconds = 8;
    const double freeSeconds = (clock::now() - lineStuckAtMs) / 1000;
    return std::ranges::any_of(streams, [=](const auto& stream) {
        return stream->state() == state && std::min(stream->secondsUnheard(), freeSeconds) < certainAfterSeconds;
    });
}

/// It will have to be known soon whether more is on its way.
bool isNearItsEnd(const std::shared_ptr<PlayStream>& stream)
{
    constexpr double soonSeconds = 3;
    return stream->state() == State::There && stream->bufferLength() < soonSeconds;
}

/// A stream that is short of something has the line for itself. What it leaves fills the reserves of all, for times
/// when it carries less than they need.
void shareLine(const Streams& streams)
{
    constexpr double reserveSeconds = 60;
    constexpr double enoughSeconds = 8;
    constexpr double nothingToSendSeconds = 2;
    const bool isAnyShort = std::ranges::any_of(streams, [](const auto& stream) {
        return stream->isAwaited() && stream->bufferLength() < enoughSeconds &&
               stream->secondsUnheard() < nothingToSendSeconds;
    });
    for (const auto& stream : streams)
        stream->setReserve(isAnyShort ? 0 : reserveSeconds);
}

}  // namespace

void OndemandStreamKeeper::initialize()
{
    Object::initialize();
    _clock = OndemandTimelineManager::getInstance();
    _clock->addEventListener(OndemandTimelineManagerEvent::DID_START_TIMELINE, {this, [this] {
                                                                                    _stoppedAt.reset();
                                                                                    _suppliedAtMs = clock::now();
                                                                                }});
    _suppliedAtMs = clock::now();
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

/// The clock stands still until a first stream is there, and for each that is on its way to the place that is wanted.
/// While nothing at all is heard, it also does so for a server that hasn't answered, until it is certain whether the
/// network is away. On a busy line it waits for whatever a stream lacks: that is only late, and who were sent elsewhere
/// for it would wait behind all that is underway. The streams stand still with it.
void OndemandStreamKeeper::look()
{
    const bool isSound = _keeper->isSound();
    const bool isSilent = secondsOfSilence() > 1;
    const bool isBusy = isSound && !isSilent && isLineBusy();
    if (!isSound || isBusy) {
        _stuckAtMs = clock::now();
    } else {
        for (const auto& model : recordedModels())
            model->catchUp();
    }
    const auto streams = recordedStreams();
    for (const auto& stream : streams)
        stream->addEventListener(StatusEvent::netStatus, {this, &Self::streamChanged});
    const bool isAnswerAwaited = isAny(streams, State::Asked, _stuckAtMs);
    const bool isOnItsWay = isAny(streams, State::OnItsWay, _stuckAtMs);
    const bool isGathering = isAny(streams, State::Gathering, _stuckAtMs);
    constexpr double reserveSeconds = 1;  // or it would run dry again the next moment
    const double neededSeconds = _hasRunDry ? reserveSeconds : 0;
    const bool isLate =
        isBusy && std::ranges::any_of(streams, [=](const auto& stream) { return stream->isLacking(neededSeconds); });
    _hasRunDry &= isLate;
    const bool isFirstThere = std::ranges::any_of(streams, &PlayStream::isReady);
    const bool isFirstAwaited = !isFirstThere && (isAnswerAwaited || isGathering);
    const bool isHeld = isFirstAwaited || isOnItsWay || isLate || (isAnswerAwaited && isSilent);
    constexpr double usualMs = 1000;  // after a seek; a question then would only put off those that count
    if (!isAnswerAwaited && std::ranges::none_of(streams, isNearItsEnd))
        _suppliedAtMs = clock::now();
    if (isOnItsWay || isGathering || isLate || clock::now() - _suppliedAtMs > usualMs)
        ask();
    if (isSound && !isAnswerAwaited)
        _clock->goOn();
    shareLine(streams);
    _clock->setHeld(isHeld);
    for (const auto& stream : streams)
        stream->setHeld(isHeld || _clock->isWaiting());

    if (!_clock->isPlaying() || !hasStopped() || (isSound && !isSilent))
        return _stoppedAt.reset();
    if (!_stoppedAt)
        _stoppedAt = _clock->currentTime();
    if (!isSound)
        _clock->waitAt(*_stoppedAt);
}

/// Something is missing. Where nothing has moved since before the network went, nothing is, as long as others play on.
bool OndemandStreamKeeper::hasStopped()
{
    constexpr double certainlyEarlierSeconds = 1;
    const double silentSeconds = secondsOfSilence();
    bool isAnyPlaying = false;
    bool isAnyStill = false;
    for (const auto& model : recordedModels()) {
        const auto stream = model->ns();
        if (!model->isStreamStart())
            continue;
        if (stream && stream->isReady() && (_keeper->isSound() || stream->bufferLength() > 0))
            isAnyPlaying = true;
        else if (stream && stream->state() == State::Silent &&
                 stream->secondsOfSilence() > silentSeconds + certainlyEarlierSeconds)
            isAnyStill = true;
        else
            return true;
    }
    return isAnyStill && !isAnyPlaying;
}

/// A moment later the clock and the other streams would be ahead.
void OndemandStreamKeeper::streamChanged(StatusEvent& event)
{
    const bool isDry = event.code() == u"NetStream.Buffer.Empty";
    _hasRunDry |= isDry;
    if (isLineBusy() && (isDry || event.code() == u"NetStream.Buffer.Full"))
        look();
}

/// Who answers is reached: the line isn't stuck, and what had been sent before has come.
void OndemandStreamKeeper::ask()
{
    constexpr double usualPauseMs = 200;
    if (_isAsked || clock::now() < _askedAtMs + usualPauseMs)
        return;
    _isAsked = true;
    _askedAtMs = clock::now();
    _source->ping({this, &Self::didAnswer});
}

void OndemandStreamKeeper::didAnswer()
{
    _isAsked = false;
    _hasAnswered = true;
    _answerTookMs = clock::now() - _askedAtMs;
    const auto streams = recordedStreams();
    const bool isAwake = std::ranges::any_of(streams, &PlayStream::hasBegun);
    for (const auto& stream : streams)
        stream->questionAnswered(_askedAtMs, isAwake);
    look();
}

/// Answers wait behind all that is underway.
bool OndemandStreamKeeper::isLineBusy() const
{
    constexpr double usualMs = 500;
    const double takesMs = _isAsked ? clock::now() - _askedAtMs : 0;
    return _hasAnswered && std::max(_answerTookMs, takesMs) > usualMs;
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
    _isAsked = false;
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

bool OndemandStreamKeeper::mendLoss()
{
    // While a stream is awaited, something comes all the time; else the core asks every 30 seconds.
    const double usualMs = secondsOfSilence() > 0 ? 5000 : 35'000;
    // Some servers hang up on who asks for something else while the line is stuck: often at once, before the next look
    const bool isUnanswered = std::ranges::any_of(recordedStreams(), &PlayStream::isUnanswered);
    if (!isUnanswered && _keeper->isSound() && !_network->wasAsleep() && clock::now() - _keeper->heardAtMs() < usualMs)
        return false;
    _keeper->lost();
    return true;
}

}  // namespace aulivo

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

using Streams = Self::Streams;

Streams recordedStreams()
{
    Streams streams;
    for (const auto& model : recordedModels()) {
        if (model->ns())
            streams.push_back(model->ns());
    }
    return streams;
}

/// Without those that are waited for in vain: where a file is missing, some servers wait for ever until somebody sends
/// it. That shows only while the line is free.
Streams withoutMissing(Streams streams, double lineStuckAtMs)
{
    constexpr double certainAfterSeconds = 8;
    const double freeSeconds = (clock::now() - lineStuckAtMs) / 1000;
    std::erase_if(streams, [=](const auto& stream) {
        return !stream->isReady() && std::min(stream->secondsUnheard(), freeSeconds) >= certainAfterSeconds;
    });
    return streams;
}

bool isAny(const Streams& streams, State state)
{
    return std::ranges::any_of(streams, [=](const auto& stream) { return stream->state() == state; });
}

/// The clock stands still until a first stream is there, and for each that is on its way to the place that is wanted.
/// While nothing at all is heard, it also does so for a server that hasn't answered, until it is certain whether the
/// network is away.
bool isPlaceAwaited(const Streams& streams, bool isSilent)
{
    const bool isFirstThere = std::ranges::any_of(streams, &PlayStream::isReady);
    const bool isFirstAwaited = !isFirstThere && (isAny(streams, State::Asked) || isAny(streams, State::Gathering));
    return isFirstAwaited || isAny(streams, State::OnItsWay) || (isSilent && isAny(streams, State::Asked));
}

/// It need not be known soon whether more is on its way.
bool areSupplied(const Streams& streams)
{
    constexpr double soonSeconds = 3;
    return std::ranges::none_of(streams, [](const auto& stream) {
        const State state = stream->state();
        const bool isPlayingOn = state == State::There && stream->isAwaited();
        return state == State::Asked || (isPlayingOn && stream->bufferLength() < soonSeconds);
    });
}

/// A stream that is short of something has the line for itself. What it leaves fills the reserves of all, for times
/// when it carries less than they need.
void shareLine(const Streams& streams)
{
    constexpr double reserveSeconds = 60;
    constexpr double enoughSeconds = 8;
    constexpr double nothingToSendSeconds = 2;
    const bool isAnyShort = std::ranges::any_of(streams, [](const auto& stream) {
        const bool isMoreToCome = stream->state() == State::OnItsWay || stream->secondsUnheard() < nothingToSendSeconds;
        return stream->isAwaited() && stream->bufferLength() < enoughSeconds && isMoreToCome;
    });
    for (const auto& stream : streams)
        stream->setReserve(isAnyShort ? 0 : reserveSeconds);
}

/// Whether it is still there, and how busy the line from it is. Not all answer pings, but all answer this, unless they
/// hang up as too much is on its way.
LineProbe::Question questionTo(const Server& server)
{
    return {server.connectionProxy()->netConnection().get(), &RtmpConnection::ask};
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
    watchLine();
    _timer->addEventListener(Timer::timer, {this, &Self::look});
    _timer->start();
}

OndemandStreamKeeper::~OndemandStreamKeeper()
{
    _timer->stop();
}

// The clock

/// The streams stand still with the clock, whatever it waits for.
void OndemandStreamKeeper::look()
{
    const bool isSound = _keeper->isSound();
    const bool isSilent = secondsOfSilence() > 1;
    const bool isBusy = isSound && !isSilent && _line->isBusy();
    if (!isSound || isBusy)
        _stuckAtMs = clock::now();
    else
        sendAfterClock();

    const Streams streams = recordedStreams();
    listenTo(streams);
    const Streams awaited = withoutMissing(streams, _stuckAtMs);
    const bool isLate = isBusy && isAnyLate(awaited);
    const bool isHeld = isLate || isPlaceAwaited(awaited, isSilent);
    if (!isHeld && !streams.empty())
        _needsReserve = false;
    if (isLate || isInDoubt(awaited))
        _line->ask();
    if (isSound && !isAny(awaited, State::Asked))
        _clock->goOn();
    shareLine(streams);
    _clock->setHeld(isHeld);
    for (const auto& stream : streams)
        stream->setHeld(isHeld || _clock->isWaiting());
    stopWithPicture(isSilent);
}

void OndemandStreamKeeper::sendAfterClock()
{
    for (const auto& model : recordedModels())
        model->catchUp();
}

/// On a busy line the clock waits for whatever a stream lacks: who were sent elsewhere for it would wait behind all
/// that is underway.
bool OndemandStreamKeeper::isAnyLate(const Streams& streams) const
{
    constexpr double reserveSeconds = 1;  // or it would run dry the next moment
    const double neededSeconds = _needsReserve ? reserveSeconds : 0;
    return std::ranges::any_of(streams, [=](const auto& stream) { return stream->isLacking(neededSeconds); });
}

/// Whether more is on its way. Not at once after a seek: a question would only put off the answers that count.
bool OndemandStreamKeeper::isInDoubt(const Streams& streams)
{
    constexpr double usualMs = 1000;
    if (areSupplied(streams))
        _suppliedAtMs = clock::now();
    return isAny(streams, State::OnItsWay) || isAny(streams, State::Gathering) ||
           clock::now() - _suppliedAtMs > usualMs;
}

/// In an outage: there the clock waits until the network is back.
void OndemandStreamKeeper::stopWithPicture(bool isSilent)
{
    const bool isSound = _keeper->isSound();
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

void OndemandStreamKeeper::listenTo(const Streams& streams)
{
    for (const auto& stream : streams)
        stream->addEventListener(StatusEvent::netStatus, {this, &Self::streamChanged});
}

/// A moment later the clock and the other streams would be ahead.
void OndemandStreamKeeper::streamChanged(StatusEvent& event)
{
    const bool isDry = event.code() == u"NetStream.Buffer.Empty";
    _needsReserve |= isDry;
    if (_line->isBusy() && (isDry || event.code() == u"NetStream.Buffer.Full"))
        look();
}

/// Who answers is reached: the line isn't stuck.
void OndemandStreamKeeper::didAnswer(double askedAtMs)
{
    const Streams streams = recordedStreams();
    const bool isAwake = std::ranges::any_of(streams, &PlayStream::hasBegun);
    for (const auto& stream : streams)
        stream->questionAnswered(askedAtMs, isAwake);
    look();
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
    _keeper = _network->keep(_source, {this, &Self::connect});
    _keeper->question = questionTo(*_source);
    _keeper->secondsOfSilence = {this, &Self::secondsOfSilence};
    _keeper->triesAllWays = true;
}

void OndemandStreamKeeper::watchLine()
{
    _line = make<LineProbe>(questionTo(*_source));
    _line->onAnswer = {this, &Self::didAnswer};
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
    watchLine();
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
    // Some servers hang up on who asks for anything while the line is stuck: often at once, before the next look
    const bool isStuck = _line->isBusy() || std::ranges::any_of(recordedStreams(), &PlayStream::isUnanswered);
    if (!isStuck && _keeper->isSound() && !_network->wasAsleep() && clock::now() - _keeper->heardAtMs() < usualMs)
        return false;
    _keeper->lost();
    return true;
}

}  // namespace aulivo

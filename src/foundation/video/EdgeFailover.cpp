/*
 * Watches whether a refreshed stream really arrives, and looks for another edge if it doesn't.
 * Each refresh starts a wait under the stream's name, which `bufferFull` ends. A wait that is lost
 * puts the relay's address on the black list, gives notice of the trouble and starts the answer
 * timer. A new edge address stops that timer; if it runs out, the LiveCore refreshes the streams.
 */
#include "foundation/video/EdgeFailover.h"

#include <algorithm>

#include "clientAnalyzer/logs/ClientEventLogger.h"
#include "data/LiveClientEventNames.h"
#include "foundation/LiveCore.h"
#include "foundation/LiveRoomDataPropertyChangeEvent.h"
#include "foundation/users/MyUserData.h"
#include "net/LiveServerConnectionManager.h"
#include "runtime/time/Clock.h"

namespace aulivo {
namespace {

constexpr double THRESHOLD_OF_RESPONSE_FROM_FMS = 5;
constexpr double REFRESH_NOT_WORK_TIME_BASE = 3;  // beyond the stream's buffer

double heardFromEdgeAtMs()
{
    const auto relay = LiveServerConnectionManager::relay();
    // Without a connection the time is 0, as if nothing had ever been heard.
    return relay->isConnected() ? relay->connectionProxy()->netConnection()->lookWhenHeard() : 0;
}

}  // namespace

EdgeFailover::EdgeFailover(const std::shared_ptr<LiveCore>& core, BlameCheck mayBlameEdge)
    : _core(core),
      _mayBlameEdge(std::move(mayBlameEdge)),
      _answerTimer(make<Timer>(THRESHOLD_OF_RESPONSE_FROM_FMS * 1000, 1))
{
}

void EdgeFailover::initialize()
{
    _answerTimer->addEventListener(Timer::timer, {this, &EdgeFailover::noAnswer});
    // The core is held weakly but used here without a check, so it must still be alive at this
    // point.
    const auto core = _core.lock();
    core->addEventListener(LiveCoreEvent::DID_RECEIVED_NEW_EDGE_IP, {this, &EdgeFailover::answered});
    core->addEventListener(LiveCoreEvent::ACCEPT_NOTICE_CLEAR_DEPRECATED_EDGE, {this, [this] { _blackList.clear(); }});
}

void EdgeFailover::destroy()
{
    _blackList.clear();
    _refreshed.clear();
    _answerTimer->stop();
    stopListening();
}

void EdgeFailover::didRefreshed(const QString& streamName, double bufferTime)
{
    await(streamName, bufferTime, heardFromEdgeAtMs, _mayBlameEdge);
}

void EdgeFailover::feignRefreshInVain(const QString& streamName)
{
    constexpr double bufferTime = 2;
    // Hearing nothing and blaming without a question leaves just the buffer and the state of the
    // user to prevent the failover.
    await(streamName, bufferTime, [] { return 0.0; }, [](const QString&) { return true; });
}

/// On a busy line the new stream comes behind all that is underway.
void EdgeFailover::await(const QString& streamName, double bufferTime, const Callback<double()>& heardAtMs,
                         const BlameCheck& mayBlameEdge)
{
    constexpr double silenceMs = 1000;
    // A buffer of 2 seconds gives (3 + 2) * 1000 = 5000 ms to fill it, next to the 1000 ms of
    // silence.
    const Patience::Limits limits{(REFRESH_NOT_WORK_TIME_BASE + bufferTime) * 1000, silenceMs};
    const auto patience = make<Patience>(limits, heardAtMs);
    patience->addEventListener(
        Patience::lost, {this, [this, streamName, mayBlameEdge] { refreshDidNotWork(streamName, mayBlameEdge); }});
    patience->ask();
    // A further refresh of the same stream replaces the entry of the earlier one.
    _refreshed[streamName] = patience;
}

void EdgeFailover::bufferFull(const QString& streamName)
{
    _refreshed.erase(streamName);
    if (streamName == _troubledStream)  // it came late, and needs no other edge
        _answerTimer->stop();
}

void EdgeFailover::refreshDidNotWork(const QString& streamName, const BlameCheck& mayBlameEdge)
{
    const auto core = _core.lock();
    const bool isAskingAlready = _answerTimer->isRunning();
    // Only a listener who is not yet waiting for an answer goes on. `mayBlameEdge` stands last, so
    // it is asked only when all else speaks for blaming the edge.
    if (!core || !core->publishing() || !MyUserData::getInstance()->isListening() || isAskingAlready ||
        !mayBlameEdge(streamName))
        return;
    const auto relay = LiveServerConnectionManager::relay()->connectionProxy();
    // An edge already listed isn't added twice, but the service is asked all the same.
    if (relay && !_blackList.contains(relay->identifiedIp()))
        _blackList.append(relay->identifiedIp());
    // Lets `bufferFull` recognise the stream and call the timer off if it recovers by itself.
    _troubledStream = streamName;
    ClientEventLogger::noticeStreamingTrouble(streamName, ClientEventLogger::DONOT_WORK_REFRESH);
    _answerTimer->restart();
}

void EdgeFailover::noAnswer()
{
    const auto core = _core.lock();
    // Asked again because seconds have passed: the user may have become a speaker, or publishing
    // may have ended.
    if (!core || !core->publishing() || !MyUserData::getInstance()->isListening())
        return;
    ClientEventLogger::submit(LiveClientEventNames::WARNING_EFO_NO_RESPONSE_FROM_FMS, _troubledStream);
    dispatchEvent(EFO_NO_RESPONSE_FROM_FMS_START_REFRESH);
    core->startRefreshStreams();
}

void EdgeFailover::answered()
{
    _answerTimer->stop();
}

}  // namespace aulivo

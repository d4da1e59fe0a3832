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
    return relay->isConnected() ? relay->connectionProxy()->netConnection()->lookWhenHeard() : 0;
}

}  // namespace

EdgeFailover::EdgeFailover(const std::shared_ptr<LiveCore>& core, std::function<bool(const QString&)> isMissed)
    : _core(core), _isMissed(std::move(isMissed)), _answerTimer(make<Timer>(THRESHOLD_OF_RESPONSE_FROM_FMS * 1000, 1))
{
}

void EdgeFailover::initialize()
{
    _answerTimer->addEventListener(Timer::timer, {this, &EdgeFailover::noAnswer});
    const auto core = _core.lock();
    core->addEventListener(LiveCoreEvent::DID_RECEIVED_NEW_EDGE_IP, {this, &EdgeFailover::answered});
    core->addEventListener(LiveCoreEvent::ACCEPT_NOTICE_CLEAR_DEPRECATED_EDGE, {this, [this] { _blackList.clear(); }});
    core->addEventListener(LiveRoomDataPropertyChangeEvent::DID_CHANGE_PUBLISHING, {this, &EdgeFailover::lookAgain});
}

void EdgeFailover::destroy()
{
    _blackList.clear();
    _refreshed.clear();
    _nextSearches.clear();
    _answerTimer->stop();
    stopListening();
}

void EdgeFailover::didRefreshed(const QString& streamName, double bufferTime)
{
    await(streamName, bufferTime, heardFromEdgeAtMs);
}

void EdgeFailover::feignRefreshInVain(const QString& streamName)
{
    constexpr double bufferTime = 2;
    await(streamName, bufferTime, [] { return 0.0; });
}

/// On a busy line the new stream comes behind all that is underway.
void EdgeFailover::await(const QString& streamName, double bufferTime, const Callback<double()>& heardAtMs)
{
    constexpr double silenceMs = 1000;
    const Patience::Limits limits{(REFRESH_NOT_WORK_TIME_BASE + bufferTime) * 1000, silenceMs};
    const auto patience = make<Patience>(limits, heardAtMs);
    patience->addEventListener(Patience::lost, {this, [this, streamName] { refreshDidNotWork(streamName); }});
    patience->ask();
    _refreshed[streamName] = patience;
}

void EdgeFailover::bufferFull(const QString& streamName)
{
    _refreshed.erase(streamName);
    _nextSearches.erase(streamName);
    if (streamName == _troubledStream)  // it came late, and needs no other edge
        _answerTimer->stop();
}

bool EdgeFailover::isDue(const QString& streamName) const
{
    const auto next = _nextSearches.find(streamName);
    return next == _nextSearches.end() || clock::now() >= next->second.dueMs;
}

/// The first edges are left as soon as it shows that they bring nothing.
void EdgeFailover::postponeSearch(const QString& streamName)
{
    constexpr double shortestPauseMs = 5000;
    constexpr double longestPauseMs = 120'000;  // somebody may begin to send while the present edge brings nothing
    auto& next = _nextSearches[streamName];
    next.pauseMs = std::clamp(2 * next.pauseMs, shortestPauseMs, longestPauseMs);
    next.dueMs = clock::now() + next.pauseMs;
}

void EdgeFailover::refreshDidNotWork(const QString& streamName)
{
    const auto core = _core.lock();
    const bool isAskingAlready = _answerTimer->isRunning();
    if (!core || !core->publishing() || !MyUserData::getInstance()->isListening() || isAskingAlready ||
        !_isMissed(streamName))
        return;
    postponeSearch(streamName);
    const auto relay = LiveServerConnectionManager::relay()->connectionProxy();
    if (relay && !_blackList.contains(relay->identifiedIp()))
        _blackList.append(relay->identifiedIp());
    _troubledStream = streamName;
    ClientEventLogger::noticeStreamingTrouble(streamName, ClientEventLogger::DONOT_WORK_REFRESH);
    _answerTimer->restart();
}

void EdgeFailover::noAnswer()
{
    const auto core = _core.lock();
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

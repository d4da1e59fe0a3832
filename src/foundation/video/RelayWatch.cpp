#include "foundation/video/RelayWatch.h"

#include "data/ConnectLiveErrorEvent.h"
#include "foundation/LiveRoomDataManager.h"
#include "net/LiveServerConnectionManager.h"
#include "net/relay/ConnectLiveRelayServerAction.h"
#include "runtime/rtmp/Transport.h"

namespace aulivo {
namespace {

using Change = ConnectLiveRelayServerAction;

}  // namespace

void RelayWatch::initialize()
{
    _timer->addEventListener(Timer::timer, {this, &RelayWatch::check});
}

void RelayWatch::check()
{
    if (Change::isAnyRunning())
        return;
    if (!LiveRoomDataManager::getInstance()->publishing() || !isHanging())
        _newcomer.reset();
    else if (_isReachable)
        replace();
    else
        knock();
}

bool RelayWatch::isHanging()
{
    constexpr double usualSilenceMs = 5000;
    constexpr double answerWithinMs = 2000;
    constexpr double greetingMs = 1000;
    const auto manager = LiveServerConnectionManager::relay();
    if (!manager->isConnected())
        return _failures > 0;
    const auto relay = manager->connectionProxy()->netConnection();
    const double now = Schedule::instance().now();
    if (now - relay->heardAtMs() < usualSilenceMs)
        return false;
    if (_askedAtMs <= relay->heardAtMs())
        ask(*relay);
    const bool hasSpoken = relay->heardAtMs() > _replacedAtMs + greetingMs;  // else it is no use to ask it
    return hasSpoken && now - _askedAtMs >= answerWithinMs;
}

/// It may only have nothing to say.
void RelayWatch::ask(RtmpConnection& relay)
{
    _uri = relay.uri();
    _askedAtMs = Schedule::instance().now();
    _isReachable = false;
    relay.call(u"monitorAlive"_s, RtmpConnection::Responder());  // who doesn't know it answers, too
}

void RelayWatch::knock()
{
    constexpr double intervalMs = 3000;  // a lost greeting is repeated ever later
    const double now = Schedule::instance().now();
    if (_newcomer && now - _knockedAtMs < intervalMs)
        return;
    _knockedAtMs = now;
    _newcomer = Transport::to(*RtmpAddress::parse(_uri));
    _newcomer->onOpened = {this, [this] { _isReachable = true; }};
    _newcomer->open();
}

void RelayWatch::replace()
{
    _newcomer.reset();
    _isReachable = false;
    const auto change = make<Change>();
    change->addEventListener(ConnectionManagerEvent::DID_CONNECT, {this, &RelayWatch::didReplace});
    change->addEventListener(
        {ConnectionManagerEvent::CONNECTION_ERROR, ConnectLiveErrorEvent::DID_PROTOCOL_ERROR_ON_RELAY_SERVER},
        {this, &RelayWatch::didNotReplace});
    change->run(Change::CAUSE_CHANGE_EDGE);
}

/// The center's connection may hang as well, but the network is back: the streams needn't wait for it.
void RelayWatch::didReplace()
{
    _failures = 0;
    _replacedAtMs = Schedule::instance().now();
    LiveRoomDataManager::getInstance()->keepAlive.set(true);
}

/// The network may only be away again.
void RelayWatch::didNotReplace()
{
    constexpr int mostFailures = 3;
    if (++_failures < mostFailures)
        return;
    _timer->stop();
    onFailed();
}

}  // namespace aulivo

#include "foundation/video/RelayWatch.h"

#include "foundation/LiveRoomDataManager.h"
#include "net/LiveServerConnectionManager.h"
#include "runtime/rtmp/Transport.h"
#include "runtime/time/Schedule.h"

namespace aulivo {
namespace {

constexpr double usualSilenceMs = 5000;
constexpr double answerWithinMs = 2000;
constexpr double knockEveryMs = 3000;  // a lost greeting is repeated ever later

}  // namespace

void RelayWatch::initialize()
{
    _timer->addEventListener(Timer::timer, {this, &RelayWatch::check});
}

void RelayWatch::check()
{
    const auto manager = LiveServerConnectionManager::relay();
    const bool isNeeded = manager->isConnected() && LiveRoomDataManager::getInstance()->publishing();
    const auto relay = isNeeded ? manager->connectionProxy()->netConnection() : nullptr;
    const double now = Schedule::instance().now();
    if (!relay || now - relay->heardAtMs() < usualSilenceMs)
        _newcomer.reset();
    else if (_askedAtMs <= relay->heardAtMs())
        ask(*relay);
    else if (std::exchange(_isReachable, false))  // and still no answer
        onHanging();
    else if (now - _askedAtMs >= answerWithinMs && (!_newcomer || now - _knockedAtMs >= knockEveryMs))
        knock(*relay);
}

/// It may only have nothing to say.
void RelayWatch::ask(RtmpConnection& relay)
{
    _askedAtMs = Schedule::instance().now();
    _isReachable = false;
    relay.call(u"monitorAlive"_s, RtmpConnection::Responder());  // who doesn't know it answers, too
}

void RelayWatch::knock(const RtmpConnection& relay)
{
    _knockedAtMs = Schedule::instance().now();
    _newcomer = Transport::to(*RtmpAddress::parse(relay.uri()));
    _newcomer->onOpened = {this, [this] { _isReachable = true; }};
    _newcomer->open();
}

}  // namespace aulivo

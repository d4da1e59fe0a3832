/*
 * Adds a second to the elapsed time at each tick of a CountTimer and dispatches the new total.
 * Publishing starts and stops the ticks, and a logout also sets the time to zero. The time is a
 * public field, so counting goes on from whatever was last written there.
 */
#include "business/room/LiveElapsedTimeManager.h"

#include "business/room/CountTimer.h"
#include "business/room/LiveElapsedTimeManagerEvent.h"
#include "foundation/LiveRoomDataManager.h"

namespace aulivo {
namespace {

constexpr int SECOND_MS = 1000;

}  // namespace

void LiveElapsedTimeManager::initialize()
{
    ComponentModel::initialize();
    _timer = make<CountTimer>(SECOND_MS);
    _timer->addEventListener(Timer::timer, {this, &LiveElapsedTimeManager::count});
    using Changed = LiveRoomDataPropertyChangeEvent;
    const auto room = LiveRoomDataManager::getInstance();
    room->addEventListener(Changed::DID_CHANGE_LOGINED, {this, &LiveElapsedTimeManager::onLogin});
    room->follow({Changed::DID_CHANGE_PUBLISHING}, this, &LiveElapsedTimeManager::onPublishing);
}

void LiveElapsedTimeManager::destroy()
{
    _timer->stop();
    LiveRoomModel::destroy();
}

void LiveElapsedTimeManager::onPublishing()
{
    if (LiveRoomDataManager::getInstance()->publishing())
        _timer->start();
    else
        _timer->stop();
}

void LiveElapsedTimeManager::onLogin(LiveRoomDataPropertyChangeEvent& event)
{
    if (event.newValue().truth())
        return;
    _timer->stop();
    timeMiliseconds = 0;
}

void LiveElapsedTimeManager::count()
{
    // A fixed step is right only because CountTimer makes up for missed ticks: after three lost
    // seconds, three ticks add 3000.
    timeMiliseconds += SECOND_MS;
    dispatchEvent(make<LiveElapsedTimeManagerEvent>(LiveElapsedTimeManagerEvent::DID_UPDATE_TIME, timeMiliseconds));
}

}  // namespace aulivo

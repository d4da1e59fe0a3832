/*
 * Asks the center server for the size of the audience at an interval and puts the answer into
 * LiveRoomDataManager. The timer's ask() sends the request, and the result handler take() receives
 * the reply later. Showing the number starts the asking; hiding it or logging out stops it.
 */
#include "business/room/LiveAudienceLengthUpdater.h"

#include "foundation/LiveRoomDataManager.h"
#include "foundation/users/MyUserData.h"
#include "net/LiveServerConnectionManager.h"

namespace aulivo {
namespace {

const QString REMOTE_METHOD_REQUEST_AUDIENCES_LENGTH = u"getAudienceUsersLength"_s;

}  // namespace

void LiveAudienceLengthUpdater::initialize()
{
    ComponentModel::initialize();
    using Changed = LiveRoomDataPropertyChangeEvent;
    const auto room = LiveRoomDataManager::getInstance();
    room->addEventListener(Changed::DID_CHANGE_LOGINED, {this, &LiveAudienceLengthUpdater::onLogin});
    room->addEventListener(Changed::DID_CHANGE_PERTICIPANTS_LENGTH_OPENED,
                           {this, &LiveAudienceLengthUpdater::onShownOrHidden});
    LiveServerConnectionManager::center()->addResultHandler(REMOTE_METHOD_REQUEST_AUDIENCES_LENGTH,
                                                            {this, &LiveAudienceLengthUpdater::take});
    const auto me = MyUserData::getInstance();
    // Has to come before start(), because the timer takes the interval when it is made: 5000 ms
    // for others, 10000 ms for the audience.
    if (me->asAudience())
        countIntervalSeconds *= 2;
    if (room->isPerticipantsLengthOpened() || me->asHost())
        start();
}

void LiveAudienceLengthUpdater::destroy()
{
    stop();
    LiveServerConnectionManager::center()->removeResultHandler(REMOTE_METHOD_REQUEST_AUDIENCES_LENGTH,
                                                               {this, &LiveAudienceLengthUpdater::take});
    LiveRoomModel::destroy();
}

void LiveAudienceLengthUpdater::start()
{
    // Starting while it runs begins the interval anew and keeps the one timer, so requests never
    // double.
    stop();
    if (!_timer) {
        _timer = make<Timer>(countIntervalSeconds);
        _timer->addEventListener(Timer::timer, {this, &LiveAudienceLengthUpdater::ask});
    }
    _timer->start();
}

void LiveAudienceLengthUpdater::stop()
{
    if (_timer)
        _timer->stop();
}

void LiveAudienceLengthUpdater::ask()
{
    tellCenter(REMOTE_METHOD_REQUEST_AUDIENCES_LENGTH);
}

void LiveAudienceLengthUpdater::take(const ConnectionProxy::Answer& answer)
{
    // An error also sets the length, from a missing value, so the last count does not stay.
    const Value count = answer.isError ? Value() : answer.value[0];
    LiveRoomDataManager::getInstance()->audienceLength.set(count.toUInt32());
}

void LiveAudienceLengthUpdater::onLogin(PropertyChangeEvent& event)
{
    if (!event.newValue().truth())
        stop();
}

void LiveAudienceLengthUpdater::onShownOrHidden(PropertyChangeEvent& event)
{
    if (!event.newValue().truth())
        return stop();
    // Whoever opens the number need not wait a whole interval for it; a running timer asks soon
    // enough.
    if (!_timer || !_timer->isRunning())
        ask();
    start();
}

}  // namespace aulivo

/*
 * Compares the time of the last ping with the clock once a second and tells each change between
 * silence and life once. The proxy's status events start and stop the watch, its pings feed it,
 * and _hasAlert remembers that a silence was told and its end wasn't.
 */
#include "net/KeepAliveObserver.h"

#include "net/ConnectionProxyEvent.h"
#include "runtime/time/Clock.h"

namespace aulivo {

void KeepAliveObserver::initialize()
{
    _checkTimer->addEventListener(Timer::timer, {this, &KeepAliveObserver::check});
    _proxy->addEventListener(StatusEvent::netStatus, {this, &KeepAliveObserver::statusReceived});
    startObservation();
}

void KeepAliveObserver::startObservation()
{
    // The start counts as a ping, so a new connection has the full 20 seconds before an alert.
    _lastPingTime = clock::now();
    if (!_proxy->isConnected())
        return;
    _proxy->addEventListener(StatusEvent::netStatus, {this, &KeepAliveObserver::statusReceived});
    _proxy->addEventListener(ConnectionProxyEvent::PING, {this, &KeepAliveObserver::pinged});
    _checkTimer->start();
    _hasAlert = false;
}

void KeepAliveObserver::stopObservation()
{
    _checkTimer->reset();
    // Takes the status listener away as well: a later success isn't heard until startObservation()
    // is called again.
    _proxy->removeEventListenersOf(this);
    _hasAlert = false;
}

void KeepAliveObserver::statusReceived(StatusEvent& event)
{
    if (event.code() == u"NetConnection.Connect.Closed")
        stopObservation();
    else if (event.code() == u"NetConnection.Connect.Success")
        startObservation();
}

void KeepAliveObserver::pinged()
{
    _lastPingTime = clock::now();
    if (!std::exchange(_hasAlert, false))
        return;
    _checkTimer->start();
    dispatchEvent(DID_KEEP_ALIVE_RECOVER);
}

void KeepAliveObserver::check()
{
    if (clock::now() - _lastPingTime < DEFAULT_ALERT_DURATION_MS)
        return;
    // Stopped so that one silence gives one alert; pinged() starts it again.
    _checkTimer->stop();
    _hasAlert = true;
    dispatchEvent(DID_KEEP_ALIVE_ALERT);
}

}  // namespace aulivo

/*
 * Sends one remote call at a time and turns its result, fault, transport error or timeout into a
 * single AMFGetResultEvent. While a call runs, _self holds a reference to the object itself, so it
 * lives on even if nobody else keeps it. All outcomes meet in finish(), which gives up that
 * reference, and release() takes down call and timer. After forceStop() no event follows.
 */
#include "core/AMFAction.h"

#include "core/AMFGetResultEvent.h"
#include "core/DebugTrace.h"
#include "runtime/event/ErrorEvent.h"

namespace aulivo {

// With a timeout of 0 or less there is no timer, and the call may wait without limit. Otherwise
// the timer fires once per run.
AMFAction::AMFAction(const char* methodName, int timeoutMs)
    : _methodName(QString::fromLatin1(methodName)), _timeoutTimer(timeoutMs > 0 ? make<Timer>(timeoutMs, 1) : nullptr)
{
}

void AMFAction::initialize()
{
    if (_timeoutTimer)
        _timeoutTimer->addEventListener(Timer::timerComplete, {this, &AMFAction::onTimeout});
}

void AMFAction::run(const QString& amfURL, std::vector<Value> arguments)
{
    // A call still running is dropped without an outcome event, so listeners hear only of the
    // latest run.
    release();
    _self = share(this);
    _url = amfURL;
    if (_timeoutTimer)
        _timeoutTimer->start();
    _call = make<RemotingCall>();
    _call->addEventListener(RemotingCall::result, {this, &AMFAction::onResult});
    _call->addEventListener(RemotingCall::fault, {this, &AMFAction::onFault});
    _call->addEventListener(ErrorEvent::ioError, {this, &AMFAction::onTransportError});
    _call->addEventListener(ErrorEvent::securityError, {this, &AMFAction::onTransportError});
    _call->send(amfURL, SERVICE_NAME + u'.' + _methodName, std::move(arguments));
}

void AMFAction::forceStop()
{
    // Held in a local until the end of the method: _self may have been the last reference, and
    // release() still needs the object.
    const auto self = std::exchange(_self, nullptr);
    release();
}

void AMFAction::onResult(const Event& event)
{
    finish(AMFGetResultEvent::SUCCESS, event.payload());
}

void AMFAction::onFault(const Event& event)
{
    finish(AMFGetResultEvent::ERROR, event.payload());
}

void AMFAction::onTransportError(ErrorEvent& event)
{
    DebugTrace::sendLog(u"[AMFAction] "_qs + _methodName, {event.type(), event.text()});
    // Here the data is the error event itself, whereas a fault passes on its payload.
    finish(AMFGetResultEvent::ERROR, share(&event));
}

void AMFAction::onTimeout()
{
    finish(AMFGetResultEvent::TIMEOUT, nullptr);
}

void AMFAction::finish(const QString& outcome, const Value& data)
{
    const auto self = std::exchange(_self, nullptr);
    // Comes before the dispatch, so a listener may call run() again at once. Afterwards it would
    // close the call that the listener had just started.
    release();
    if (self)
        dispatchEvent(make<AMFGetResultEvent>(outcome, _url, data));
}

void AMFAction::release()
{
    if (const auto call = std::exchange(_call, nullptr)) {
        // Taken off before close(), so that closing can't come back here as another outcome.
        call->removeEventListenersOf(this);
        call->close();
    }
    if (_timeoutTimer)
        _timeoutTimer->reset();
}

}  // namespace aulivo

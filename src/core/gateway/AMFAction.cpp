/*
 * Runs one remoting call at a time and turns whichever outcome comes first into a result event.
 * The result, fault, transport error and timeout handlers all meet in finish, which releases the
 * run before it dispatches. A shared set owns each action from run until release, so a caller need
 * not keep it. Stopping takes the same release without the event.
 */
#include "core/gateway/AMFAction.h"

#include <set>

#include "core/DebugTrace.h"
#include "core/gateway/AMFGetResultEvent.h"
#include "runtime/event/ErrorEvent.h"
#include "runtime/object/Singletons.h"

namespace aulivo {
namespace {

/// Holds the calls under way, which their callers may have dropped; those that are left end with the process.
struct CallsUnderWay {
    std::set<std::shared_ptr<AMFAction>> calls;
};

std::set<std::shared_ptr<AMFAction>>& callsUnderWay()
{
    return Singletons::get<CallsUnderWay>([] { return std::make_shared<CallsUnderWay>(); })->calls;
}

}  // namespace

// The timer fires once per run. With a timeout of 0 or less there is none, which is why later uses
// test for it.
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
    // Ends an earlier run silently. It must precede the insert, because release takes the action
    // out of the set.
    release();
    callsUnderWay().insert(share(this));
    _url = amfURL;
    if (_timeoutTimer)
        _timeoutTimer->start();
    _call = make<RemotingCall>();
    _call->addEventListener(RemotingCall::result, {this, &AMFAction::onResult});
    _call->addEventListener(RemotingCall::fault, {this, &AMFAction::onFault});
    _call->addEventListener({ErrorEvent::ioError, ErrorEvent::securityError}, {this, &AMFAction::onTransportError});
    _call->send(amfURL, SERVICE_NAME + u'.' + _methodName, std::move(arguments));
}

void AMFAction::forceStop()
{
    // The set may hold the last reference. Without this one, release could destroy the action and
    // then still reach for its timer.
    const auto self = share(this);
    release();
}

void AMFAction::onResult(const Event& event)
{
    finish(AMFGetResultEvent::SUCCESS, event.value());
}

void AMFAction::onFault(const Event& event)
{
    finish(AMFGetResultEvent::ERROR, event.value());
}

void AMFAction::onTransportError(ErrorEvent& event)
{
    DebugTrace::sendLog(u"[AMFAction] "_s + _methodName, {event.type(), event.text()});
    // Listeners get the error event itself as data, not just its text.
    finish(AMFGetResultEvent::ERROR, share(&event));
}

void AMFAction::onTimeout()
{
    finish(AMFGetResultEvent::TIMEOUT, nullptr);
}

void AMFAction::finish(const QString& outcome, const Value& data)
{
    // No call means that the run is already over, so a second outcome is dropped.
    if (!_call)
        return;
    const auto self = share(this);
    // Releasing first lets a listener call run again: released afterwards, the new run would be
    // ended at once.
    release();
    dispatchEvent(make<AMFGetResultEvent>(outcome, _url, data));
}

void AMFAction::release()
{
    // The member is emptied before the call is closed, so an outcome arriving during the closing
    // would find no run in finish.
    if (const auto call = std::exchange(_call, nullptr)) {
        call->removeEventListenersOf(this);
        call->close();
        callsUnderWay().erase(share(this));
    }
    if (_timeoutTimer)
        _timeoutTimer->reset();
}

}  // namespace aulivo

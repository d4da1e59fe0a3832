/*
 * Derives the tool's state from two sources: its own calls through the proxy, and the center
 * server's news about sharing. Pings keep _keepAlive true until _silence runs out. A status goes
 * through setStatus(), which drops repeats and dispatches changes; _termination supplies the end
 * if the tool doesn't report it.
 */
#include "business/sharing/Skiro3ControlStatusManager.h"

#include "business/sharing/Skiro3ApplicationStatusChangeEvent.h"
#include "business/sharing/Skiro3ControlProxy.h"
#include "business/sharing/Skiro3ControlStatusManagerEvent.h"
#include "data/sharing/DesktopSharingStatusData.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"

namespace aulivo {

using Status = Skiro3Status;

void Skiro3ControlStatusManager::initialize()
{
    const auto tool = Skiro3ControlProxy::getInstance();
    tool->setLocalConnectionMethod(u"sharingStatus"_s, {this, &Skiro3ControlStatusManager::sharingStatus});
    tool->setLocalConnectionMethod(u"ping"_s, {this, &Skiro3ControlStatusManager::ping});
    LiveRemoteEventDispatcher::getInstance()->addEventListener(RemoteEvent::UPDATE_SHARING_ACTIVATION,
                                                               {this, &Skiro3ControlStatusManager::sharingChanged});
    _silence->addEventListener(Timer::timer, {this, [this] { setKeepAlive(false); }});
    _termination->addEventListener(Timer::timer, {this, [this] { setStatus(Status::TERMINATED); }});
}

Value Skiro3ControlStatusManager::sharingStatus(const std::vector<Value>& arguments)
{
    // The tool also forwards codes of its own connection; a failed one counts as ended. Anything
    // not listed yields an empty text and is ignored.
    static const QHash<QString, QString> meanings = {
        {Status::START_ACCEPT, Status::START_ACCEPT},
        {Status::STARTED, Status::STARTED},
        {Status::STOPPING, Status::STOPPING},
        {Status::TERMINATED, Status::TERMINATED},
        {u"NetConnection.Connect.Failed"_s, Status::TERMINATED},
        {u"NetConnection.Connect.Rejected"_s, Status::REJECTED},
    };
    const QString status = meanings.value(arguments.empty() ? QString() : arguments.front().toText());
    // A late STOPPING must not reopen a sharing that has already ended.
    const bool isOver = status == Status::STOPPING && _status == Status::TERMINATED;
    if (!status.isEmpty() && !isOver)
        setStatus(status);
    return {};
}

void Skiro3ControlStatusManager::setStatus(const QString& status)
{
    if (status == _status)
        return;
    // These two leave a running _termination alone, since the end is still to come. If sharing
    // goes off at 0 s and STOPPING arrives at 1 s, TERMINATED follows at 12 s at the latest. Other
    // changes of status cancel the timer.
    const bool isExpectedToEnd = status == Status::STOPPING || status == Status::REJECTED;
    if (!isExpectedToEnd)
        _termination->reset();
    _status = status;
    dispatchEvent(make<Skiro3ApplicationStatusChangeEvent>(status));
}

void Skiro3ControlStatusManager::sharingChanged(RemoteEvent& event)
{
    // No record counts as no sharing.
    const auto sharing = event.record<DesktopSharingStatusData>();
    if (sharing && sharing->activation)
        return;
    // Repeated news must not put off the end.
    if (!_termination->isRunning())
        _termination->restart();
}

Value Skiro3ControlStatusManager::ping(const std::vector<Value>& /*arguments*/)
{
    // Each ping grants another 11 seconds.
    _silence->restart();
    setKeepAlive(true);
    // Goes back to the tool as the result of its ping.
    return true;
}

void Skiro3ControlStatusManager::setKeepAlive(bool isAlive)
{
    using Told = Skiro3ControlStatusManagerEvent;
    if (_keepAlive == isAlive)
        return;
    // The first ping sets the flag without an event, as success here means heard again after a
    // silence.
    const bool isFirst = !_keepAlive;
    _keepAlive = isAlive;
    if (!isAlive)
        dispatchEvent(make<Told>(Told::DID_FAIL_KEEP_ALIVE));
    else if (!isFirst)
        dispatchEvent(make<Told>(Told::DID_SUCCESS_KEEP_ALIVE));
}

}  // namespace aulivo

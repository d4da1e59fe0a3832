/*
 * Holds the steps that joins share: a race between ways, a connector, and the telling of success,
 * failure and cancelling. _isRunning carries the control: start() sets it, cancel(), destroy() and
 * failed() clear it, and goOn() reads it between steps. A cleared flag found there becomes
 * DID_CANCEL_CONNECT_SEMINAR, so a derived class must end its work when goOn() or passed() returns
 * false.
 */
#include "foundation/join/ConnectingAction.h"

#include "core/postNotification.h"
#include "data/ConnectLiveErrorEvent.h"
#include "data/ConnectLiveEvent.h"
#include "data/settings/LiveDefine.h"
#include "net/ProtocolListParser.h"

namespace aulivo {

bool ConnectingAction::start(InternedName notification)
{
    if (std::exchange(_isRunning, true))
        return false;
    postNotification(notification, share(this));
    return true;
}

void ConnectingAction::destroy()
{
    _isRunning = false;
    _race.reset();
    // Taken out of the member first, so that a destroy() called from within finds nothing left to
    // end.
    if (const auto connector = std::exchange(_connector, nullptr))
        connector->destroy();
}

void ConnectingAction::race(const QString& host, const EventHandler& won, const EventHandler& lost)
{
    const auto define = LiveDefine::getInstance();
    _race = make<ProtocolCheckAction>(host, define->seminarId(),
                                      ProtocolListParser::getProtocolTypeList(define->protocolList()));
    // Both are registered before run(), so an outcome told at once is not missed.
    _race->addEventListener(ProtocolCheckActionEvent::PROTOCOL_FIX, won);
    _race->addEventListener(ProtocolCheckActionEvent::PROTOCOL_ERROR, lost);
    _race->run();
}

std::shared_ptr<ConnectServerAction> ConnectingAction::makeConnector()
{
    _connector = make<ConnectServerAction>();
    return _connector;
}

bool ConnectingAction::goOn()
{
    if (_isRunning)
        return true;
    destroy();
    dispatchEvent(make<ConnectLiveEvent>(ConnectLiveEvent::DID_CANCEL_CONNECT_SEMINAR));
    return false;
}

bool ConnectingAction::passed(const QString& eventType, InternedName notification)
{
    // A step that ends after cancel() tells the cancelling instead of its success.
    if (!goOn())
        return false;
    dispatchEvent(make<ConnectLiveEvent>(eventType));
    postNotification(notification, share(this));
    return goOn();  // listeners may have had enough
}

void ConnectingAction::failed(const QString& eventType, std::uint32_t reason, InternedName notification,
                              const Value& object)
{
    _isRunning = false;  // first: who hears of it may run this action again
    dispatchEvent(make<ConnectLiveErrorEvent>(eventType, reason));
    postNotification(notification, object);
}

}  // namespace aulivo

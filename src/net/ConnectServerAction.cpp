/*
 * Follows one connection attempt at a time: connect() drops the one before, and ended() lets go of
 * the manager before it passes the outcome on.
 */
#include "net/ConnectServerAction.h"

namespace aulivo {

std::shared_ptr<LiveServerConnectionManager> ConnectServerAction::connect(std::uint32_t connectionType,
                                                                          const QString& uri,
                                                                          ConnectionProxy::Arguments arguments)
{
    destroy();
    const auto manager = LiveServerConnectionManager::getInstanceOf(connectionType);
    _serverConnection = manager;
    // Listens before connecting, so that an outcome reported during connect() isn't missed.
    manager->addEventListener({ConnectionManagerEvent::DID_CONNECT, ConnectionManagerEvent::CONNECTION_ERROR},
                              {this, &ConnectServerAction::ended});
    manager->connect(uri, std::move(arguments));
    return manager;
}

void ConnectServerAction::destroy()
{
    if (const auto manager = std::exchange(_serverConnection, nullptr))
        manager->removeEventListenersOf(this);
}

void ConnectServerAction::ended(Event& event)
{
    // Comes before the dispatch: a listener may start the next attempt at once, and destroy()
    // would drop that one.
    destroy();
    dispatchEvent(share(&event));
}

}  // namespace aulivo

/*
 * Closes the four connections of a recording or document and reports when the last one that was
 * connected has closed. Connected servers wait in a list that didClose shortens; the others are
 * closed without waiting.
 */
#include "ondemand/join/DisconnectOndemandAction.h"

#include "ondemand/join/DisconnectOndemandEvent.h"

namespace aulivo {

void DisconnectOndemandAction::run()
{
    using Servers = OndemandServerConnectionManager;
    _self = share(this);
    dispatchEvent(make<DisconnectOndemandEvent>(DisconnectOndemandEvent::WILL_START_DISCONNECT_SEMINAR));
    for (const auto& server :
         {Servers::center(), Servers::whiteboard(), Servers::streaming(), Servers::cdnStreaming()}) {
        if (server->isConnected())
            _waiting.push_back(server);
        else
            server->close();  // a connect that is under way ends without a word
    }
    // All waits come before the first close, which may be reported at once.
    const auto connected = _waiting;
    for (const auto& server : connected)
        server->addEventListener(ConnectionManagerEvent::CLOSE, {this, &DisconnectOndemandAction::didClose});
    for (const auto& server : connected)
        server->close();
    // Asks the copy, not _waiting: that may have been emptied by closes reported at once, and
    // complete would then run a second time.
    if (connected.empty())
        complete();
}

void DisconnectOndemandAction::didClose(Event& event)
{
    const auto closed = std::ranges::find(_waiting, event.target());
    if (closed == _waiting.end())
        return;
    // Copied first, since erasing makes the iterator invalid.
    const auto server = *closed;
    _waiting.erase(closed);
    server->removeEventListenersOf(this);
    if (_waiting.empty())
        complete();
}

void DisconnectOndemandAction::complete()
{
    // Keeps the object alive until the dispatch is over, even if nobody else holds it.
    const auto self = std::exchange(_self, nullptr);
    dispatchEvent(make<DisconnectOndemandEvent>(DisconnectOndemandEvent::DID_COMPLETE_DISCONNECT_SEMINAR));
}

}  // namespace aulivo

/*
 * Leaves the room in a fixed order: listeners are silenced, the own stream ends, the connections
 * close, and then the room data is cleared. Each connected manager stays in _waiting until its
 * CLOSE event reaches didClose(), and the last one leads to complete(). With nothing connected,
 * complete() follows directly within run().
 */
#include "foundation/join/DisconnectLiveAction.h"

#include "core/postNotification.h"
#include "data/SeminarSDKNotificationNames.h"
#include "foundation/LiveRoomDataManager.h"
#include "foundation/join/DisconnectLiveEvent.h"
#include "foundation/join/DisconnectLiveStreamingServerAction.h"
#include "foundation/messages/LiveCommunicationStreamListener.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "foundation/users/MyUserData.h"
#include "foundation/video/HostPublishStream.h"
#include "net/LiveCommunicationStream.h"
#include "net/relay/ConnectLiveRelayServerAction.h"
#include "net/relay/LiveRelayConfiguration.h"

namespace aulivo {
namespace {

using Notices = SeminarSDKNotificationNames;

struct Server {
    std::uint32_t id;
    InternedName nDidDisconnect;
};

/// In the order in which they are closed.
const std::vector<Server>& servers()
{
    static const std::vector<Server> servers = {
        {ConnectionType::CENTER, Notices::nDidDisconnectFromCenterServer},
        {ConnectionType::RELAY, Notices::nDidDisconnectFromRelayServer},
        {ConnectionType::STREAMING, Notices::nDidDisconnectFromStreamingServer},
        {ConnectionType::WHITEBOARD, Notices::nDidDisconnectFromWhiteboardServer},
        {ConnectionType::MOVIE, Notices::nDidDisconnectFromMovieServer},
    };
    return servers;
}

void clearRoom()
{
    const auto room = LiveRoomDataManager::getInstance();
    room->logined.set(false);
    room->publishing.set(false);
    room->recording.set(false);
    room->assignedInterface.set(0);
    room->audienceRemarkPermission.set(false);
    room->isPerticipantsLengthOpened.set(false);
    room->isQuickEnqueteOpened.set(false);
    room->linkPermission.set(false);
    room->printPermission.set(false);
    room->selectedResearchKey.set(QString());
    room->socialStreamPermission.set(false);
    room->fmleOriginKey.set(QString());
}

}  // namespace

bool DisconnectLiveAction::isAnyServerConnected()
{
    return std::ranges::any_of(servers(), [](const Server& server) {
        return LiveServerConnectionManager::getInstanceOf(server.id)->isConnected();
    });
}

void DisconnectLiveAction::run()
{
    // The object holds itself from here on, so the caller may let go of it while closes are
    // pending. complete() ends this; without that the object would never be freed.
    _self = share(this);
    postNotification(Notices::nWillDisconnectSeminar, _self);
    dispatchEvent(make<DisconnectLiveEvent>(DisconnectLiveEvent::WILL_START_DISCONNECT_SEMINAR));
    silenceServers();
    endOwnStream();
    closeConnections();
}

void DisconnectLiveAction::silenceServers()
{
    LiveRemoteEventDispatcher::getInstance()->allRemoveEventListener();
    LiveCommunicationStreamListener::getInstance()->destroy();
    LiveCommunicationStream::emptyStreams();
    ConnectLiveRelayServerAction::destroyRunning();
}

void DisconnectLiveAction::endOwnStream()
{
    const auto me = MyUserData::getInstance();
    // The streaming connection of a host is left to closeConnections().
    if (me->asHost())
        return HostPublishStream::getInstance()->unpublish();
    me->audienceRandomPlay.set(false);  // a speaker's turn has ended with the list of users
    make<DisconnectLiveStreamingServerAction>()->run();
}

void DisconnectLiveAction::closeConnections()
{
    // With center and whiteboard connected and the other three not, those three are closed in this
    // loop and get no notification from didClose(), while two managers wait.
    for (const Server& server : servers()) {
        const auto manager = LiveServerConnectionManager::getInstanceOf(server.id);
        if (manager->isConnected())
            _waiting.push_back(manager);
        else
            manager->close();  // a connect that is under way ends without a word
    }
    // All waits come before the first close, which may be reported at once.
    const auto connected = _waiting;
    for (const Manager& manager : connected)
        manager->addEventListener(ConnectionManagerEvent::CLOSE, {this, &DisconnectLiveAction::didClose});
    LiveRelayConfiguration::reset();
    // Runs over the copy, because didClose() may erase from _waiting during close(), which would
    // break an iteration over it.
    for (const Manager& manager : connected)
        manager->close();
    // Asks the copy, not _waiting: if all closes were reported within the loop, _waiting is empty
    // as well, but didClose() has called complete() already.
    if (connected.empty())
        complete();
}

void DisconnectLiveAction::didClose(Event& event)
{
    const auto closed = std::ranges::find(_waiting, event.target());
    // A manager that is no longer waited for is ignored, so a second CLOSE cannot complete the run
    // twice.
    if (closed == _waiting.end())
        return;
    const Manager manager = *closed;
    _waiting.erase(closed);
    manager->removeEventListenersOf(this);
    // Each waiting manager was fetched with an id from servers(), and the search relies on finding
    // it there.
    postNotification(std::ranges::find(servers(), manager->id(), &Server::id)->nDidDisconnect, _self);
    if (_waiting.empty())
        complete();
}

void DisconnectLiveAction::complete()
{
    // Cleared before the end is told, so that its listeners find the room reset.
    clearRoom();
    LiveServerConnectionManager::center()->destroy();
    LiveServerConnectionManager::whiteboard()->destroy();
    // The local pointer keeps the object alive until the last event has been dispatched, while
    // _self no longer holds it.
    const auto self = std::exchange(_self, nullptr);
    postNotification(Notices::nDidDisconnectSeminar, self);
    dispatchEvent(make<DisconnectLiveEvent>(DisconnectLiveEvent::DID_COMPLETE_DISCONNECT_SEMINAR));
}

}  // namespace aulivo

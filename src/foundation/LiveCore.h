#pragma once

#include "data/ConnectLiveErrorEvent.h"
#include "data/LiveCoreEnvironmentalVariables.h"
#include "foundation/LiveCoreEvent.h"
#include "net/relay/ConnectLiveRelayServerAction.h"
#include "runtime/object/Singleton.h"
#include "runtime/time/Timer.h"

namespace aulivo {

class ConnectLiveAction;
class InitializeLiveAction;
class LiveConnectionObserver;
class LiveRoomUpdater;
class NetworkWatch;
class RelayOrigins;
class RelayTrouble;
struct Notification;

/// The live seminar: joins it, keeps its room up to date and ends it when a server says so or is lost. Each login gets
/// a new one. Screens and models hear everything here: LiveCoreEvents, the progress of the join (ConnectLiveEvent,
/// ConnectLiveErrorEvent), changes of the room (LiveRoomDataPropertyChangeEvent), some RemoteEvents and
/// AlertDisruptionPresenterEvents.
class LiveCore final : public Singleton<LiveCore, EventSource> {
public:
    using Singleton::Singleton;

    /// Joins; ends in "didInitializeSeminar" or a failure. Ignored while a join is under way. None: the variables of
    /// the last run.
    void run(const Value& loginArgument, std::optional<LiveCoreEnvironmentalVariables> environmentVars = {});
    void cancel();             ///< gives the join up; what it has connected is left when its present step is over
    void removeFromSeminar();  ///< leaves and destroys itself; nobody calls it yet
    void destroy();            ///< lets go of everything and forgets this instance; connections stay as they are

    /// Asks everybody who plays a stream to start it anew; at most once in five seconds.
    void startRefreshStreams();
    void reconnectWhiteboardServer(bool force = true);  ///< else only when no refresh was just begun

    [[nodiscard]] bool publishing() const;  ///< the presenter is on air
    [[nodiscard]] const std::shared_ptr<NetworkWatch>& network() const { return _network; }
    [[nodiscard]] const LiveCoreEnvironmentalVariables& environmentVars() const { return _environmentVars; }
    [[nodiscard]] static bool publishAsH264();
    [[nodiscard]] static QString cdnOriginPath();  ///< nobody reads it here: relays connect from a lower floor

    // For its parts
    void passOn(Event& event) { dispatchEvent(share(&event)); }  ///< to all who listen here
    [[nodiscard]] bool endAsTold();  ///< now, if the end of the seminar still waits for its picture
    void closeFromServer(const std::shared_ptr<Event>& event);  ///< leaves, passes the event on and destroys itself
    void connectFailed(ConnectLiveErrorEvent& event);           ///< the seminar can't go on: leaves a little later
    void changeRelay(ConnectLiveRelayServerAction::Cause cause, bool isEdgeFailover);

protected:
    void initialize() override;

private:
    void disposeConnectAction();
    void cancelConnectSeminar();
    void completeConnectLive(const Notification& notification);
    void startServices();
    void completeInitializeSeminar();
    void disposeInitializeAction();
    void startDisconnectSeminar();
    void completeDisconnectSeminar();
    [[nodiscard]] bool isInRoom() const;

    bool _runningLoginProcess = false;
    bool _isDestroyed = false;
    LiveCoreEnvironmentalVariables _environmentVars;
    std::shared_ptr<ConnectLiveAction> _connectSeminarAction;
    std::shared_ptr<InitializeLiveAction> _initializeAction;
    std::shared_ptr<NetworkWatch> _network;  // over all connections of the seminar
    std::shared_ptr<LiveConnectionObserver> _connections;
    std::shared_ptr<LiveRoomUpdater> _room;
    std::shared_ptr<RelayOrigins> _relayOrigins;
    std::shared_ptr<RelayTrouble> _relayTrouble;
    std::shared_ptr<Timer> _leaveAfterFailure = make<Timer>(5000, 1);
    std::shared_ptr<Timer> _validRefreshStreamsTimer = make<Timer>(5000, 1);  // no further refresh while it runs
};

}  // namespace aulivo

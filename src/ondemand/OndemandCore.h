#pragma once

#include "data/recording/OndemandStartPositionData.h"
#include "ondemand/OndemandCoreEvent.h"
#include "runtime/event/EventSource.h"
#include "runtime/object/Singleton.h"
#include "runtime/time/Timer.h"

namespace aulivo {

class ConnectOndemandAction;
class ConnectOndemandErrorEvent;
class ConnectionManagerEvent;
class DisconnectOndemandAction;
class OndemandDataLoadAction;
class OndemandStreamKeeper;
class OndemandTimelineManager;

/// The recording that the client is in: connects to it, loads what it consists of, leads from scene to scene, and
/// leaves. Passes on the events of connecting, loading and disconnecting. A lost connection ends it, unless only the
/// network was away and the server lets the viewer in again. When it can't be entered, the connections stay open until
/// the next `run` or `runDisconnect`.
class OndemandCore final : public Singleton<OndemandCore, EventSource> {
public:
    using Singleton::Singleton;

    void run();  ///< after the login

    /// Returns where playback has begun.
    OndemandStartPositionData playStart(const OndemandStartPositionData& localResumeData = OndemandStartPositionData());

    /// Ends whatever is open or being opened, a document as well. Right at any time; may be done before it returns.
    void runDisconnect();

protected:
    void initialize() override;

private:
    static constexpr double PING_DURATION_MSEC = 30'000;

    void didInitialize();
    void didConnect();
    void ping();

    // The connections that must hold
    void watchConnections();
    void leaveConnections();
    void connectionChanged(ConnectionManagerEvent& event);
    void refused(ConnectOndemandErrorEvent& refusal);

    void didLoad();
    void didNotLoad(Event& event);
    void endLoading();

    // From scene to scene
    void didCompleteScene();
    void goToNextScene();
    void clockWasMoved();
    void forgetNextScene();

    void endConnecting();
    void passOn(Event& event);
    void report(const QString& type);

    std::shared_ptr<ConnectOndemandAction> _connecting;
    std::shared_ptr<DisconnectOndemandAction> _disconnecting;
    std::shared_ptr<OndemandDataLoadAction> _loading;
    std::shared_ptr<Timer> _pingTimer = make<Timer>(PING_DURATION_MSEC);
    std::shared_ptr<OndemandTimelineManager> _clock;  // while scenes are played
    std::shared_ptr<OndemandStreamKeeper> _streams;   // likewise
    Schedule::Ticket _nextScene = 0;
    bool _pausesAtEnd = false;  // the clock is about to, by itself
};

}  // namespace aulivo

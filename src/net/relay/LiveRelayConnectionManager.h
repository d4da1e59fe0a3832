#pragma once

#include "core/Notification.h"
#include "data/PropertyChangeEvent.h"
#include "net/LiveServerConnectionManager.h"
#include "runtime/event/ErrorEvent.h"
#include "runtime/time/Timer.h"

namespace aulivo {

/// The connection that brings the streams to the audience: over the service's own protocol or a CDN, as the relay in
/// use wants it. It gets a new proxy at each join and whenever the kind of relay may change; hosts have none.
/// An error of the CDN comes as "connectionError" without a reason, then as "error".
class LiveRelayConnectionManager final : public LiveServerConnectionManager {
public:
    explicit LiveRelayConnectionManager(Key key) : LiveServerConnectionManager(key, ConnectionType::RELAY) {}
    static std::shared_ptr<LiveRelayConnectionManager> getInstance();

    void switchToAkamaiCdn() { buildProxy(true); }
    void switchToNonAkamaiCdn() { buildProxy(false); }
    [[nodiscard]] bool usesCdnProxy() const;

    [[nodiscard]] static QString getEdgeIP();  ///< for logs; empty for hosts

protected:
    void init() override;
    void applyPingSettings() override {}  ///< those of the seminar are for its own servers
    void statusReceived(StatusEvent& event) override;

private:
    void joinStarts();
    void onWillStartConnectLiveAction();
    void onWillSwitchCdn(PropertyChangeEvent& event);
    void buildProxy(bool forCdn);
    void cdnFailed(ErrorEvent& event);
    void keepWarm();

    std::shared_ptr<Timer> _observation = make<Timer>(OBSERVATION_INTERVAL_MS);

    static constexpr double OBSERVATION_INTERVAL_MS = 900'000;
};

}  // namespace aulivo

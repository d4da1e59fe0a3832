#pragma once

#include "net/ConnectionProxy.h"
#include "runtime/rtmp/StatusEvent.h"
#include "runtime/time/Timer.h"

namespace aulivo {

/// Watches the pings of one server more closely than its proxy does: tells when 20 seconds have passed without any, and
/// when they come again. Ends with the connection.
class KeepAliveObserver final : public EventSource {
public:
    static inline const QString DID_KEEP_ALIVE_ALERT = QStringLiteral("didKeepAliveAlert");
    static inline const QString DID_KEEP_ALIVE_RECOVER = QStringLiteral("didKeepAliveRecover");
    static constexpr double PING_CHECK_DURATION_MS = 1000;
    static constexpr double DEFAULT_ALERT_DURATION_MS = 20'000;

    explicit KeepAliveObserver(std::shared_ptr<ConnectionProxy> proxy) : _proxy(std::move(proxy)) {}

    void startObservation();
    void stopObservation();

protected:
    void initialize() override;

private:
    void statusReceived(StatusEvent& event);
    void pinged();
    void check();

    std::shared_ptr<ConnectionProxy> _proxy;
    std::shared_ptr<Timer> _checkTimer = make<Timer>(PING_CHECK_DURATION_MS);
    double _lastPingTime = 0;
    bool _hasAlert = false;
};

}  // namespace aulivo

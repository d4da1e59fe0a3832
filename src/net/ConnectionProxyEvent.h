#pragma once

#include <limits>

#include "runtime/event/Event.h"

namespace aulivo {

/// What a server's calls told its connection's proxy: that it is alive, or how fast the line is.
class ConnectionProxyEvent final : public Event {
public:
    static inline const QString PING = QStringLiteral("ping");
    static inline const QString PING_OUT = QStringLiteral("pingOut");  ///< too long without a ping
    static inline const QString ON_BANDWIDTH_CHECK = QStringLiteral("onBandwidthCheck");
    static inline const QString ON_BANDWIDTH_DONE = QStringLiteral("onBandwidthDone");

    struct Measurement {
        int receiveDataLength = 0;
        double bandwidth = std::numeric_limits<double>::quiet_NaN();
        double waitTime = std::numeric_limits<double>::quiet_NaN();
    };

    explicit ConnectionProxyEvent(const QString& type) : Event(type) {}
    ConnectionProxyEvent(const QString& type, const Measurement& measurement) : Event(type), _measurement(measurement)
    {
    }

    [[nodiscard]] const Measurement& measurement() const { return _measurement; }
    [[nodiscard]] std::shared_ptr<Event> clone() const override
    {
        return make<ConnectionProxyEvent>(type(), _measurement);
    }

private:
    Measurement _measurement;
};

}  // namespace aulivo

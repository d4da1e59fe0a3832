#pragma once

#include <limits>

#include "runtime/event/EventClass.h"

namespace aulivo {

/// What a server's calls told its connection's proxy: that it is alive, or how fast the line is.
class ConnectionProxyEvent final : public EventClass<ConnectionProxyEvent> {
public:
    static inline const QString PING = QStringLiteral("ping");
    static inline const QString PING_OUT = QStringLiteral("pingOut");  ///< too long without a ping
    static inline const QString ON_BANDWIDTH_CHECK = QStringLiteral("onBandwidthCheck");
    static inline const QString ON_BANDWIDTH_DONE = QStringLiteral("onBandwidthDone");

    struct Measurement {
        int receiveDataLength = 0;
        double bandwidth = std::numeric_limits<double>::quiet_NaN();
        double waitTime = std::numeric_limits<double>::quiet_NaN();  ///< nobody reads it yet
    };

    using EventClass::EventClass;
    ConnectionProxyEvent(const QString& type, const Measurement& measurement)
        : EventClass(type), _measurement(measurement)
    {
    }

    [[nodiscard]] const Measurement& measurement() const { return _measurement; }

private:
    Measurement _measurement;
};

}  // namespace aulivo

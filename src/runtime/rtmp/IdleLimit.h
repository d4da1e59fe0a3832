#pragma once

#include <optional>

#include "runtime/rtmp/SocketTransport.h"

namespace aulivo {

/// Learns for how long a way keeps connections open without a request. Some web proxies end them after a second, and
/// what is sent then is lost; where answers take longer than that anyway, a new connection for each would make them
/// later still. The first one that had to be left tells how patient the way is.
class IdleLimit final : public Object {
public:
    [[nodiscard]] bool isSurelyOpenAfter(double idleMs) const;
    void leave(std::shared_ptr<SocketTransport> connection);
    /// An answer to what was asked at that time, over any connection, has begun to come.
    void answered(double askedAtMs);

private:
    std::shared_ptr<SocketTransport> _left;  // until it ends
    std::optional<double> _leftAtMs;
    double _keptMs = 1000;  // at least
};

}  // namespace aulivo

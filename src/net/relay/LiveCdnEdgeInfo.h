#pragma once

#include <QString>
#include <cstdint>

namespace aulivo {

/// A server of a relay network that is near to some of the audience.
struct LiveCdnEdgeInfo {
    QString ip;
    std::uint32_t cdnType = 0;  ///< its relay's kind, see RelayServerType

    friend bool operator==(const LiveCdnEdgeInfo&, const LiveCdnEdgeInfo&) = default;
};

}  // namespace aulivo

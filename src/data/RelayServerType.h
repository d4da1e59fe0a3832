#pragma once

#include <cstdint>

namespace aulivo {

/// The kinds of relay that bring the streams to the audience, as the server numbers them.
struct RelayServerType {
    enum Kind : std::uint32_t {
        QUAZEL = 1,  ///< the service's own
        J_STREAM = 2,
        AKAMAI = 3,  ///< has no relay address of its own
        CUSTOM = 4,  ///< an address from the seminar's own list
    };
};

}  // namespace aulivo

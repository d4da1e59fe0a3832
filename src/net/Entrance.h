#pragma once

namespace aulivo {

/// Whether a server that was lost lets newcomers in.
enum class Entrance {
    Unknown,
    Shut,       ///< it has vanished
    OpenAgain,  ///< after it was shut
};

}  // namespace aulivo

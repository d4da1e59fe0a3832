#pragma once

namespace aulivo::testing {

/// Whether anything is on its way between two connected sockets of this process: bytes that one has sent and the other
/// has not got, a greeting, a farewell. What waits because nobody reads doesn't move.
[[nodiscard]] bool doSocketsMove();

}  // namespace aulivo::testing

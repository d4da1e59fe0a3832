#pragma once

namespace aulivo::testing {

/// Runs the event loop until nothing moves in this process any more: all that was sent within it has arrived and been
/// dealt with, however busy the machine is. For tests whose time goes by hand; others never come to rest.
void letSettle();

}  // namespace aulivo::testing

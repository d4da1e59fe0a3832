#pragma once

#include "runtime/rtmp/MethodTable.h"

namespace aulivo {

/// What servers may call on a connection that is only measured: they expect answers, but there is nothing to do.
[[nodiscard]] std::shared_ptr<MethodTable> probeClient();

}  // namespace aulivo

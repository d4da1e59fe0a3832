#pragma once

#include <memory>

namespace aulivo {

class LiveCore;

/// Lets the connections and the logs, which stand below, know of the live seminar.
void provideLiveSession(const std::shared_ptr<LiveCore>& core);

}  // namespace aulivo

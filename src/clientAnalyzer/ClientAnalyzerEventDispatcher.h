#pragma once

#include "runtime/event/EventSource.h"

namespace aulivo {

/// Tells what concerns the whole pipeline: see ClientAnalyzerEvent and ClientAnalyzerDataPoolEvent.
class ClientAnalyzerEventDispatcher final : public EventSource {
    struct Key {};

public:
    explicit ClientAnalyzerEventDispatcher(Key) {}
    static std::shared_ptr<ClientAnalyzerEventDispatcher> getInstance();
};

}  // namespace aulivo

#pragma once

#include "runtime/event/EventSource.h"
#include "runtime/object/Singleton.h"

namespace aulivo {

/// Tells what concerns the whole pipeline: see ClientAnalyzerEvent and ClientAnalyzerDataPoolEvent.
class ClientAnalyzerEventDispatcher final : public Singleton<ClientAnalyzerEventDispatcher, EventSource> {
public:
    using Singleton::Singleton;
};

}  // namespace aulivo

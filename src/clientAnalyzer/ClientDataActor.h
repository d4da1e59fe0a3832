#pragma once

#include "clientAnalyzer/ClientAnalyzerEvent.h"
#include "runtime/event/EventSource.h"

namespace aulivo {

/// Base of those who work in the analyzer pipeline: collectors, analyzers and senders. Each works only while it is
/// active and the pipeline isn't frozen. Dispatches ClientAnalyzerEvents.
class ClientDataActor : public EventSource {
public:
    static void stop();  ///< freezes the whole pipeline; timers go on, without effect
    static void restart();

    virtual void activate();  ///< an actor that is active already begins anew
    virtual void deactivate();
    [[nodiscard]] bool isActive() const;

protected:
    ClientDataActor() = default;
    void report(const QString& type) { dispatchEvent(make<ClientAnalyzerEvent>(type)); }

private:
    bool _isActive = false;
};

}  // namespace aulivo

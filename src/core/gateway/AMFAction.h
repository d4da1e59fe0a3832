#pragma once

#include "runtime/event/EventSource.h"
#include "runtime/http/RemotingCall.h"
#include "runtime/time/Timer.h"

namespace aulivo {

class ErrorEvent;

/// Base of the gateway calls. Each run ends in one AMFGetResultEvent unless it is stopped; the first outcome counts.
/// A call under way lives until its outcome, and it may be run again, also from inside its own result.
class AMFAction : public EventSource {
public:
    static inline const QString SERVICE_NAME = QStringLiteral("FlashGateway");
    static constexpr int DEFAULT_TIMEOUT_MS = 20000;

    void forceStop();  ///< ends the run without an event

protected:
    explicit AMFAction(const char* methodName, int timeoutMs = DEFAULT_TIMEOUT_MS);  ///< 0: waits without limit

    void initialize() override;
    void run(const QString& amfURL, std::vector<Value> arguments = {});

private:
    void onResult(const Event& event);
    void onFault(const Event& event);
    void onTransportError(ErrorEvent& event);
    void onTimeout();
    void finish(const QString& outcome, const Value& data);
    void release();

    QString _methodName;
    QString _url;
    std::shared_ptr<Timer> _timeoutTimer;  // none: waits without limit
    std::shared_ptr<RemotingCall> _call;   // while a run is under way
};

}  // namespace aulivo

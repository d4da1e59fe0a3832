#pragma once

#include "runtime/event/EventSource.h"
#include "runtime/http/HttpExchange.h"

namespace aulivo {

/// One call of a method behind a gateway, over HTTP. Dispatches one event, always in a later turn: "result" with what
/// the method returned, "fault" with the gateway's fault record, or an ErrorEvent "ioError" or "securityError" when no
/// answer could be had. Closed or dropped it is silent, yet the gateway still gets the call.
class RemotingCall final : public EventSource {
public:
    static inline const QString result = QStringLiteral("result");
    static inline const QString fault = QStringLiteral("fault");

    void send(const QString& gatewayUrl, const QString& method, std::vector<Value> arguments);
    void close() { _exchange.abandon(); }

    /// What a fault has to say to people: its detail, else its code; empty when it holds neither.
    [[nodiscard]] static QString reasonOf(const Value& fault);

private:
    void onOutcome(const HttpOutcome& outcome);

    HttpExchange _exchange{HttpLimits::call};
};

}  // namespace aulivo

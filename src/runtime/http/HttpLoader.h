#pragma once

#include "runtime/event/EventSource.h"
#include "runtime/http/HttpExchange.h"

namespace aulivo {

/// Fetches something from a web server or the client's own files. Dispatches "complete", or an ErrorEvent "ioError"
/// (HTTP error statuses included) or "securityError", always in a later turn. Closed or dropped it is silent.
class HttpLoader : public EventSource {
public:
    static inline const QString complete = QStringLiteral("complete");

    HttpLoader() : HttpLoader(HttpLimits::text) {}

    void load(const HttpRequest& request);  ///< replaces the request under way
    virtual void close();                   ///< also forgets what was fetched
    void setUrgency(Urgency urgency) { _exchange.setUrgency(urgency); }

    [[nodiscard]] const QByteArray& body() const { return _body; }
    [[nodiscard]] QString text() const { return QString::fromUtf8(_body); }  ///< without its byte-order mark

protected:
    explicit HttpLoader(const HttpLimits& limits) : _exchange(limits) {}

    /// The body has come whole. Who has to look at it before it is complete may take time for that.
    virtual void received() { dispatchEvent(complete); }
    void refuse(const QString& reason);  ///< the body is not what was wanted: an "ioError"

    HttpExchange _exchange;

private:
    void onOutcome(const HttpOutcome& outcome);

    QByteArray _body;
};

}  // namespace aulivo

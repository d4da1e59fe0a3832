#pragma once

#include "runtime/event/EventSource.h"
#include "runtime/http/HttpExchange.h"
#include "runtime/http/LocalFile.h"

namespace aulivo {

/// Sends a file to a web server, as the one part of a form. Dispatches "progress" ({sent, total}, in bytes) on the way
/// and one outcome, always in a later turn: "complete" with the reply's text, "httpStatus" with an error status, or an
/// ErrorEvent "ioError" or "securityError". Cancelled or dropped it ends the transfer and is silent.
class Upload final : public EventSource {
public:
    static inline const QString progress = QStringLiteral("progress");
    static inline const QString complete = QStringLiteral("complete");
    static inline const QString httpStatus = QStringLiteral("httpStatus");

    ~Upload() override { cancel(); }

    void send(const std::shared_ptr<LocalFile>& file, const QString& url);  ///< throws Error when it cannot be read
    void cancel() { _exchange.abort(); }

private:
    void onProgress(qint64 sent, qint64 total);
    void onOutcome(const HttpOutcome& outcome);

    HttpExchange _exchange{HttpLimits::upload};
};

}  // namespace aulivo

#pragma once

#include <QObject>
#include <QPointer>
#include <memory>
#include <optional>

#include "runtime/http/HttpLimits.h"
#include "runtime/http/HttpRequest.h"
#include "runtime/object/Callback.h"
#include "runtime/time/Schedule.h"

class QNetworkReply;

namespace aulivo {

/// How a request ended.
struct HttpOutcome {
    enum class Kind { Complete, IoError, SecurityError };

    Kind kind = Kind::Complete;
    QByteArray body;
    QString errorText;
    int status = 0;  ///< of HTTP; 0: it never came to an answer

    [[nodiscard]] QString errorType() const;  ///< as an ErrorEvent names it
};

/// A request on its way. Its outcome comes in a later turn, and never once this object or the callback's owner is gone.
class HttpExchange {
public:
    using Done = Callback<void(const HttpOutcome&)>;
    using Progress = Callback<void(qint64 sent, qint64 total)>;

    explicit HttpExchange(const HttpLimits& limits) : _limits(limits) {}
    ~HttpExchange() { abandon(); }
    HttpExchange(const HttpExchange&) = delete;
    HttpExchange& operator=(const HttpExchange&) = delete;

    void start(const HttpRequest& request, Done done, Progress progress = {});  ///< abandons the one before
    void abandon();  ///< no outcome follows; the server still gets what has been sent
    void abort();    ///< no outcome follows, and nothing more is sent

    [[nodiscard]] bool isArriving() const;  ///< a part of the answer has come just now

private:
    void drop();  ///< one that hasn't been sent

    HttpLimits _limits;
    QPointer<QNetworkReply> _reply;
    std::unique_ptr<QObject> _listener;  // ends the connections to the reply's signals
    std::optional<double> _heardAtMs;    // the last part of the answer; none before the first
    Schedule::Ticket _held = 0;          // the start, while the way out isn't known
};

}  // namespace aulivo

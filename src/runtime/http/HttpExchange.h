#pragma once

#include <QObject>
#include <QPointer>
#include <memory>
#include <optional>

#include "runtime/http/HttpLimits.h"
#include "runtime/http/HttpRequest.h"
#include "runtime/http/PartialAnswer.h"
#include "runtime/http/RightOfWay.h"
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
/// Only what is awaited goes at once, and can't be interrupted: the RightOfWay says when the rest may go.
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

    [[nodiscard]] Urgency urgency() const { return _urgency; }
    void setUrgency(Urgency urgency);  ///< of this request, and of those that follow

    [[nodiscard]] bool isArriving() const;                              ///< a part of the answer has come just now
    [[nodiscard]] qint64 keptBytes() const { return _partial.size(); }  ///< of an interrupted answer

    // For the RightOfWay
    void goOn();     ///< where it has been interrupted, if its server can do that
    void giveWay();  ///< until it may go on
    [[nodiscard]] bool isUnderway() const;
    [[nodiscard]] bool isAlive() const;  ///< something comes, or it is too early to tell
    [[nodiscard]] bool isSlow() const;   ///< likewise, and for more than a moment

private:
    struct Errand {
        HttpRequest request;
        Done done;
        Progress progress;
    };

    void listen();
    void finish();
    void stop();
    void end();

    HttpLimits _limits;
    Urgency _urgency = Urgency::Awaited;
    std::shared_ptr<RightOfWay> _way;  // from the start to the outcome
    std::optional<Errand> _errand;     // likewise
    QPointer<QNetworkReply> _reply;
    std::unique_ptr<QObject> _listener;  // ends the connections to the reply's signals
    double _sentAtMs = 0;
    std::optional<double> _heardAtMs;  // the last part of the answer; none before the first
    Schedule::Ticket _held = 0;        // the start, while the way out isn't known
    PartialAnswer _partial;
    bool _wasInVain = false;  // once it gave way with nothing in hand: it could go on like that for ever
};

}  // namespace aulivo

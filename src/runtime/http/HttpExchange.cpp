#include "runtime/http/HttpExchange.h"

#include <QDir>
#include <QNetworkAccessManager>
#include <QNetworkReply>
#include <QTimer>
#include <chrono>

#include "runtime/encoding/PercentEncoding.h"
#include "runtime/event/ErrorEvent.h"
#include "runtime/files/Folders.h"
#include "runtime/http/RacingProxy.h"
#include "runtime/http/statusOf.h"
#include "runtime/network/Proxies.h"
#include "runtime/object/Singletons.h"
#include "runtime/object/UncaughtErrors.h"
#include "runtime/time/Clock.h"
#include "runtime/time/Timer.h"

namespace aulivo {
namespace {

QNetworkAccessManager& network()
{
    return *Singletons::get<QNetworkAccessManager>([] {
        auto manager = std::make_shared<QNetworkAccessManager>();
        manager->setAutoDeleteReplies(true);
        manager->setProxyFactory(std::make_unique<RacingProxy>().release());  // becomes the manager's
        return manager;
    });
}

void connectAnew()
{
    static_cast<RacingProxy&>(*network().proxyFactory()).connectAnew();
}

QString encoded(const HttpRequest::Pairs& variables)
{
    QStringList pairs;
    for (const auto& [name, value] : variables)
        pairs.append(percent::encodeQuery(name) + u'=' + percent::encodeQuery(value));
    return pairs.join(u'&');
}

QUrl packageFile(const QString& path)
{
    const QString cleaned = QDir::cleanPath(path);
    return cleaned.startsWith(u"assets/") ? QUrl::fromLocalFile(folders::package() + u'/' + cleaned) : QUrl();
}

/// Empty for what must not be fetched: addresses come from servers, and Qt would read local files too.
QUrl addressOf(const HttpRequest& request)
{
    if (request.url.startsWith(u"assets/"))
        return packageFile(request.url);
    QString url = request.url;
    if (request.method == HttpRequest::Method::Get && !request.variables.empty())
        url += (url.contains(u'?') ? u'&' : u'?') + encoded(request.variables);
    const QUrl address(url);
    const bool isWeb = address.scheme() == u"http" || address.scheme() == u"https";
    return isWeb ? address : QUrl();
}

/// Where only a proxy leads out, a request that goes before its name is known is lost. True: it isn't known yet.
bool awaitProxy(const HttpRequest& request)
{
    const QUrl address = addressOf(request);
    return !address.isEmpty() && !address.isLocalFile() && proxies::awaitFirstAnswer(QNetworkProxyQuery(address));
}

QNetworkReply* send(const HttpRequest& request, const PartialAnswer& partial)
{
    QNetworkRequest message(addressOf(request));
    partial.askForRest(message);
    for (const auto& [name, value] : request.headers)
        message.setRawHeader(name.toLatin1(), value.toUtf8());
    // Headers of the caller's own carry logins: they must not follow a redirection to somebody else.
    if (!request.headers.empty())
        message.setAttribute(QNetworkRequest::RedirectPolicyAttribute, QNetworkRequest::SameOriginRedirectPolicy);
    if (request.method == HttpRequest::Method::Get || message.url().isLocalFile())
        return network().get(message);

    const bool isForm = request.contentType.isEmpty();
    message.setHeader(QNetworkRequest::ContentTypeHeader,
                      isForm ? QStringLiteral("application/x-www-form-urlencoded") : request.contentType);
    return network().post(message, isForm ? encoded(request.variables).toLatin1() : request.body);
}

/// A request that still waits for one of Qt's few connections to a host waits for no server.
void onSilence(QNetworkReply& reply, double limitMs, const std::function<void()>& act)
{
    const auto silence = make<Timer>(limitMs, 1);
    silence->addEventListener(Timer::timer, act);
    const auto beginAnew = [silence] { silence->restart(); };
    QObject::connect(&reply, &QNetworkReply::socketStartedConnecting, &reply, beginAnew);
    QObject::connect(&reply, &QNetworkReply::uploadProgress, &reply, beginAnew);
    QObject::connect(&reply, &QNetworkReply::requestSent, &reply, beginAnew);
    QObject::connect(&reply, &QNetworkReply::readyRead, &reply, beginAnew);
    QObject::connect(&reply, &QNetworkReply::finished, &reply, [silence] { silence->stop(); });
}

constexpr const char* tooLong = "tooLong";

/// Nobody reads it before it is whole. It may only be the rest of what is kept already.
void endBeyond(QNetworkReply& reply, qint64 limit, qint64 keptBytes = 0)
{
    QObject::connect(&reply, &QNetworkReply::readyRead, &reply, [&reply, limit, keptBytes] {
        constexpr int isRest = 206;
        if (reply.bytesAvailable() + (statusOf(reply) == isRest ? keptBytes : 0) <= limit)
            return;
        reply.setProperty(tooLong, true);
        reply.abort();
    });
}

HttpOutcome outcomeOf(QNetworkReply& reply)
{
    using Kind = HttpOutcome::Kind;
    const int status = statusOf(reply);
    switch (reply.error()) {
    case QNetworkReply::NoError: return {Kind::Complete, reply.readAll(), {}, status};
    case QNetworkReply::ProtocolUnknownError:
        return {Kind::SecurityError, {}, QStringLiteral("Only http and https addresses are fetched"), status};
    case QNetworkReply::OperationCanceledError:
        if (reply.property(tooLong).toBool())
            return {Kind::IoError, {}, QStringLiteral("The answer is too long"), status};
        return {Kind::IoError, {}, QStringLiteral("The server has fallen silent")};
    case QNetworkReply::SslHandshakeFailedError:
    case QNetworkReply::InsecureRedirectError: return {Kind::SecurityError, {}, reply.errorString(), status};
    default: break;
    }
    // Qt's own text for a status holds the whole address, session key included.
    const QString reason = reply.attribute(QNetworkRequest::HttpReasonPhraseAttribute).toString();
    const QString text =
        status >= 400 ? QStringLiteral("HTTP status %1 %2").arg(status).arg(reason) : reply.errorString();
    return {Kind::IoError, {}, text.trimmed(), status >= 400 ? status : 0};  // cut off, it is no answer
}

}  // namespace

QString HttpOutcome::errorType() const
{
    return kind == Kind::SecurityError ? ErrorEvent::securityError : ErrorEvent::ioError;
}

void HttpExchange::start(const HttpRequest& request, Done done, Progress progress)
{
    abandon();
    _errand = Errand{request, std::move(done), std::move(progress)};
    _way = RightOfWay::instance();
    _way->enter(*this);
}

void HttpExchange::setUrgency(Urgency urgency)
{
    if (std::exchange(_urgency, urgency) != urgency && _way)
        _way->enter(*this);
}

void HttpExchange::goOn()
{
    if (isUnderway())
        return;
    _sentAtMs = clock::now();
    _heardAtMs.reset();
    if (awaitProxy(_errand->request)) {
        constexpr double periodMs = 100;
        _held = Schedule::instance().after(periodMs, [this] {
            _held = 0;
            goOn();
        });
        return;
    }
    _reply = send(_errand->request, _partial);
    // The connections that Qt keeps may lead into a network that the device has left: nobody would tell.
    constexpr double doubtfulMs = 10'000;
    onSilence(*_reply, doubtfulMs, connectAnew);
    if (_limits.silenceMs > 0)  // a silent server must not hold its connection for ever
        onSilence(*_reply, _limits.silenceMs, [reply = _reply.data()] { reply->abort(); });
    endBeyond(*_reply, _limits.bytes, _partial.size());
    listen();
}

void HttpExchange::listen()
{
    _listener = std::make_unique<QObject>();
    QObject::connect(_reply, &QNetworkReply::readyRead, _listener.get(), [this] { _heardAtMs = clock::now(); });
    QObject::connect(_reply, &QNetworkReply::finished, _listener.get(), [this] { finish(); });
    if (!_errand->progress)
        return;
    QObject::connect(_reply, &QNetworkReply::uploadProgress, _listener.get(),
                     [progress = _errand->progress](qint64 sent, qint64 total) {
                         if (total > 0)
                             UncaughtErrors::guard([&] { progress(sent, total); });
                     });
}

void HttpExchange::finish()
{
    if (_partial.isRefusedBy(*_reply)) {
        _partial = {};
        stop();
        goOn();
        return;
    }
    HttpOutcome outcome = outcomeOf(*_reply);
    if (_partial.isContinuedBy(*_reply))
        outcome.body = _partial.with(outcome.body);
    const Done done = _errand->done;
    end();
    UncaughtErrors::guard([&] { done(outcome); });
}

void HttpExchange::giveWay()
{
    if (_reply && !_partial.keep(*_reply) && std::exchange(_wasInVain, true))
        return;
    stop();
}

bool HttpExchange::isArriving() const
{
    constexpr double momentMs = 2000;
    return _reply && _heardAtMs && clock::now() - *_heardAtMs < momentMs;
}

bool HttpExchange::isUnderway() const
{
    return _reply || _held;
}

bool HttpExchange::isAlive() const
{
    constexpr double silenceMs = 5000;
    constexpr double longestMs = 60'000;  // a server may also send a byte now and then
    const double now = clock::now();
    return isUnderway() && now - _heardAtMs.value_or(_sentAtMs) < silenceMs && now - _sentAtMs < longestMs;
}

bool HttpExchange::isSlow() const
{
    constexpr double momentMs = 500;
    return isAlive() && clock::now() - _sentAtMs > momentMs;
}

void HttpExchange::abandon()
{
    _listener.reset();
    if (_reply) {
        // Qt keeps few connections to a host: those that nobody waits for must not block it for ever.
        constexpr auto patience = std::chrono::seconds(30);
        QTimer::singleShot(patience, _reply, &QNetworkReply::abort);
        endBeyond(*_reply, 0);  // a server that answers has got the request
    }
    end();
}

void HttpExchange::abort()
{
    stop();
    end();
}

void HttpExchange::stop()
{
    _listener.reset();
    if (_reply)
        _reply->abort();
    _reply = nullptr;
    if (_held)
        Schedule::instance().cancel(std::exchange(_held, 0));
}

void HttpExchange::end()
{
    _reply = nullptr;  // it may go on by itself
    stop();
    _errand.reset();
    _partial = {};
    _wasInVain = false;
    if (const auto way = std::exchange(_way, nullptr))
        way->leave(*this);
}

}  // namespace aulivo

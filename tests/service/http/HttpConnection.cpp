/*
 * Takes requests from the bytes of a link, hands them one by one to the answer function and sends
 * what it returns, with the delay, slowness, cut or silence that the response asks for. _answering
 * holds back the next request until the current answer is sent. _next is the one timer, either for
 * a delayed answer or for the end of a kept connection. Callbacks hold a share of the connection,
 * since its owner may drop it in onClosed.
 */
#include "service/http/HttpConnection.h"

namespace aulivo::service {
namespace {

/// Who has its beginning gets the rest, if the file is still the same.
void leaveOutWhatIsThere(const HttpRequest& request, HttpResponse& response)
{
    if (request.method != "GET" || response.status != 200)
        return;
    const QByteArray version = '"' + QByteArray::number(qHash(response.body)) + '"';
    response.headers.emplace_back("Accept-Ranges", "bytes");
    response.headers.emplace_back("ETag", version);
    const QByteArray range = request.headers["range"];
    const bool asksForRest = range.startsWith("bytes=") && range.endsWith('-');
    // "bytes=100-" gives 100. Other forms, such as "bytes=0-99", give 0 and with it the whole
    // body.
    const qsizetype begin = asksForRest ? range.sliced(6).chopped(1).toLongLong() : 0;
    const qsizetype size = response.body.size();
    // If-Range must repeat the ETag of the present body; if it is absent or differs, the whole
    // body goes out with status 200.
    if (begin <= 0 || begin >= size || request.headers["if-range"] != version)
        return;
    response.status = 206;
    response.headers.emplace_back("Content-Range", "bytes " + QByteArray::number(begin) + '-' +
                                                       QByteArray::number(size - 1) + '/' + QByteArray::number(size));
    response.body = response.body.sliced(begin);
}

}  // namespace

HttpConnection::HttpConnection(std::shared_ptr<Link> link, Answer answer)
    : _link(std::move(link)), _answer(std::move(answer))
{
}

HttpConnection::~HttpConnection()
{
    Schedule::instance().cancel(_next);
    _link->close();
}

void HttpConnection::initialize()
{
    Object::initialize();
    _link->onBytes = [this](const QByteArray& bytes) {
        const auto self = share(this);
        _requests.feed(bytes);
        answerNext();
    };
    _link->onClosed = [this] {
        const auto self = share(this);
        if (onClosed)
            onClosed();
    };
}

void HttpConnection::answerNext()
{
    while (!_answering && _link->isOpen()) {
        const auto request = _requests.next();
        if (!request)
            return;
        // A new request ends the waiting that keptMs began.
        Schedule::instance().cancel(std::exchange(_next, 0));
        auto response = _answer(*request);
        leaveOutWhatIsThere(*request, response);
        _answering = true;
        // _answering stays true, so later requests are taken in but not answered.
        if (response.never)
            return;
        if (response.delayMs == 0) {
            send(response);
            continue;
        }
        _next = Schedule::instance().after(response.delayMs, [this, response] {
            const auto self = share(this);
            send(response);
            answerNext();
        });
    }
}

void HttpConnection::send(const HttpResponse& response)
{
    _answering = false;
    QByteArray head = "HTTP/1.1 " + QByteArray::number(response.status) + (response.status < 400 ? " OK" : " Error");
    head += "\r\nServer: aulivo_service";  // scripts/run knows it by this
    head += "\r\nContent-Type: " + response.type;
    head += "\r\nContent-Length: " + QByteArray::number(response.body.size());
    for (const auto& [name, value] : response.headers)
        head += "\r\n" + name + ": " + value;
    head += "\r\n\r\n";
    if (response.bytesPerSecond > 0)
        _link->setBytesPerSecond(response.bytesPerSecond);
    // cutAfter counts bytes of the body alone, so the head is added: with a head of 200 bytes, a
    // cut after 50 comes at 250.
    if (response.cutAfter)
        _link->cutAfter(head.size() + *response.cutAfter);
    _link->send(head + response.body);
    // If no request comes in time, onClosed lets HttpSite drop this connection, and the destructor
    // closes the link.
    if (response.keptMs)
        _next = Schedule::instance().after(*response.keptMs, [this] {
            const auto self = share(this);
            onClosed();
        });
}

}  // namespace aulivo::service

/*
 * Finds the answer to a request: a remoting packet goes to methods by name, anything else to the
 * handler of its path or of the nearest folder above. answer() notes the request if history is
 * kept, makes it current() while handlers and methods run, and lets disturb change the result
 * last. serve() keeps connections in a map until they report their end. They call back into this
 * object, so it must not move while they live.
 */
#include "service/http/HttpSite.h"

#include <QDir>

#include "runtime/http/RemotingPacket.h"

namespace aulivo::service {

void HttpSite::set(const QString& path, Handler handler)
{
    _handlers[path] = std::move(handler);
}

void HttpSite::set(const QString& path, HttpResponse response)
{
    set(path, [response = std::move(response)](const HttpRequest&) { return response; });
}

void HttpSite::setFolder(const QString& path, const QString& folder)
{
    const auto below = path.endsWith(u'/') ? path : path + u'/';
    set(below, [below, folder](const HttpRequest& request) {
        // cleanPath() resolves "..", so the comparison sees the final path: folder "data" with
        // "../x" gives "x", which is outside and gets a 404.
        const auto path = QDir::cleanPath(folder + u'/' + request.path.mid(below.size()));
        const bool inside = path.startsWith(QDir::cleanPath(folder) + u'/');
        return inside ? HttpResponse::file(path) : HttpResponse::error(404);
    });
}

void HttpSite::setMethod(const QString& name, Method method)
{
    _methods[name] = std::move(method);
}

HttpSite::Method HttpSite::method(const QString& name) const
{
    const auto found = _methods.find(name);
    return found == _methods.end() ? Method() : found->second;
}

std::vector<std::vector<Value>> HttpSite::calls(const QString& method) const
{
    std::vector<std::vector<Value>> calls;
    for (const auto& [name, arguments] : _calls) {
        if (name == method)
            calls.push_back(arguments);
    }
    return calls;
}

void HttpSite::serve(std::shared_ptr<Link> link)
{
    const auto connection = make<HttpConnection>(std::move(link), std::bind_front(&HttpSite::answer, this));
    connection->onClosed = [this, key = connection.get()] { _connections.erase(key); };
    _connections[connection.get()] = connection;
}

HttpResponse HttpSite::answer(const HttpRequest& request)
{
    if (_keepsHistory)
        _requests.push_back(request);
    _current = &request;
    auto response = find(request);
    // From here on current() must not be used, not even in disturb, which gets the request as an
    // argument.
    _current = nullptr;
    if (disturb)
        disturb(request, response);
    return response;
}

HttpResponse HttpSite::find(const HttpRequest& request)
{
    if (request.headers["content-type"] == RemotingPacket::contentType.toUtf8())
        return answerCalls(request.body);
    for (auto path = request.path;;) {
        if (const auto found = _handlers.find(path); found != _handlers.end())
            return found->second(request);
        // "/a/b" is followed by "/a/" and then "/". Where the path ends in a slash, -2 starts the
        // search before it; otherwise the same slash would be found for ever.
        const auto slash = path.lastIndexOf(u'/', path.endsWith(u'/') ? -2 : -1);
        if (slash < 0)
            return HttpResponse::error(404, u"Nothing here"_s);
        path.truncate(slash + 1);
    }
}

HttpResponse HttpSite::answerCalls(const QByteArray& bytes)
{
    RemotingPacket answers;
    for (const auto& call : RemotingPacket::fromBytes(bytes).messages) {
        const std::vector<Value> arguments(call.content.items().begin(), call.content.items().end());
        if (_keepsHistory)
            _calls.emplace_back(call.target, arguments);
        // One answer per call, in the order of the calls. A Refusal, also that for an unknown
        // method, fails its own call alone, and the loop goes on with the next.
        try {
            const auto method = _methods.find(call.target);
            if (method == _methods.end())
                throw Refusal{Value::record(
                    {{"faultCode", "Server.ResourceUnavailable"}, {"faultString", u"No method "_s + call.target}})};
            answers.messages.push_back({call.response + u"/onResult"_s, "null", method->second(arguments)});
        } catch (const Refusal& refusal) {
            answers.messages.push_back({call.response + u"/onStatus"_s, "null", refusal.info});
        }
    }
    return {.body = answers.toBytes(), .type = RemotingPacket::contentType.toUtf8()};
}

}  // namespace aulivo::service

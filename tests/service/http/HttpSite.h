#pragma once

#include <map>

#include "service/Refusal.h"
#include "service/http/HttpConnection.h"

namespace aulivo::service {

/// What a web server has to offer, and what it was asked for.
class HttpSite {
public:
    using Handler = HttpConnection::Answer;
    using Method = std::function<Value(const std::vector<Value>& arguments)>;

    void set(const QString& path, Handler handler);  ///< a path that ends in "/" holds for all below it
    void set(const QString& path, HttpResponse response);
    void setFolder(const QString& path, const QString& folder);
    /// Called with a remoting packet, posted to any path. A Refusal becomes the fault.
    void setMethod(const QString& name, Method method);
    [[nodiscard]] Method method(const QString& name) const;  ///< empty when there is none

    /// May change every answer before it goes out: delay it, cut it, put an error in its place.
    std::function<void(const HttpRequest&, HttpResponse&)> disturb;

    /// The request that a handler or method is answering.
    [[nodiscard]] const HttpRequest& current() const { return *_current; }
    [[nodiscard]] const std::vector<HttpRequest>& requests() const { return _requests; }
    [[nodiscard]] std::vector<std::vector<Value>> calls(const QString& method) const;  ///< the arguments of each

    void serve(std::shared_ptr<Link> link);
    void setKeepsHistory(bool keeps) { _keepsHistory = keeps; }  ///< no: requests are forgotten once answered

private:
    HttpResponse answer(const HttpRequest& request);
    HttpResponse find(const HttpRequest& request);
    HttpResponse answerCalls(const QByteArray& packet);

    std::map<QString, Handler> _handlers;
    std::map<QString, Method> _methods;
    const HttpRequest* _current = nullptr;
    std::vector<HttpRequest> _requests;
    std::vector<std::pair<QString, std::vector<Value>>> _calls;
    std::map<const void*, std::shared_ptr<HttpConnection>> _connections;
    bool _keepsHistory = true;
};

}  // namespace aulivo::service

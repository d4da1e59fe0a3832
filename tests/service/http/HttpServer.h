#pragma once

#include "service/http/HttpSite.h"
#include "service/net/Listener.h"

namespace aulivo::service {

/// A web server on a port of its own, for http and https alike.
class HttpServer final : public HttpSite {
public:
    explicit HttpServer(quint16 port = 0);  ///< 0: any free port

    [[nodiscard]] quint16 port() const { return _listener.port(); }
    [[nodiscard]] QString url(const QString& path, const QString& scheme = "http") const;
    void stop() { _listener.stop(); }  ///< further clients are refused

private:
    Listener _listener;
};

}  // namespace aulivo::service

#pragma once

#include "service/http/HttpSite.h"
#include "service/net/Listener.h"
#include "service/rtmp/TunnelLink.h"

namespace aulivo::service {

/// Lets clients reach the RTMP server with HTTP requests: makes one link of all requests of a session.
class Tunnels {
public:
    Tunnels(HttpSite& site, Listener::Accept accept);
    ~Tunnels();

private:
    struct Session {
        std::shared_ptr<TunnelLink> link;
        Schedule::Ticket timeOut = 0;
        int nextNumber = 0;
    };

    HttpResponse open();
    HttpResponse exchange(const HttpRequest& request);
    HttpResponse close(const HttpRequest& request);
    void end(const QString& id);
    void awaitNextRequest(const QString& id);

    Listener::Accept _accept;
    std::map<QString, Session> _sessions;
    int _lastId = 0;
};

}  // namespace aulivo::service

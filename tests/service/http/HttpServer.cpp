/*
 * Gives its listener serve() to call with links, and builds URLs with the port that the listener
 * reports.
 */
#include "service/http/HttpServer.h"

namespace aulivo::service {

HttpServer::HttpServer(quint16 port) : _listener(port, std::bind_front(&HttpServer::serve, this)) {}

QString HttpServer::url(const QString& path, const QString& scheme) const
{
    return u"%1://%2:%3%4"_s.arg(scheme, Listener::thisMachine).arg(port()).arg(path);
}

}  // namespace aulivo::service

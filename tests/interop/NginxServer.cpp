#include "interop/NginxServer.h"

#include <QTcpServer>
#include <QTcpSocket>

namespace aulivo::testing {
namespace {

int freePort()
{
    QTcpServer server;
    server.listen(QHostAddress::LocalHost);
    return server.serverPort();
}

}  // namespace

NginxServer::NginxServer(const QString& service) : _port(freePort())
{
    _program.emplace("/usr/sbin/nginx", QStringList{"-p", _folder.path(), "-c", writeConfiguration(service)});
}

bool NginxServer::isReady() const
{
    QTcpSocket socket;
    socket.connectToHost(QHostAddress::LocalHost, _port);
    return socket.waitForConnected(100);
}

QString NginxServer::uri(const QString& path) const
{
    return u"rtmp://127.0.0.1:%1/%2"_s.arg(_port).arg(path);
}

QString NginxServer::writeConfiguration(const QString& service) const
{
    QFile file(_folder.filePath("nginx.conf"));
    if (file.open(QIODevice::WriteOnly)) {
        file.write(
            "load_module /usr/lib/nginx/modules/ngx_rtmp_module.so;\n"
            "daemon off;\n"
            "master_process off;\n"
            "pid nginx.pid;\n"
            "error_log stderr;\n"
            "events {}\n" +
            service.arg(_port).toUtf8());
    }
    return file.fileName();
}

}  // namespace aulivo::testing

/*
 * Starts a real nginx for a test, either with streams or as a proxy before a web server. The
 * configuration texts leave "%1" open for nginx's own port, which is found at construction and
 * filled in when the file is written. The process starts in the constructor, but begins() has to
 * confirm that it takes connections before a test relies on it.
 */
#include "interop/NginxServer.h"

#include <QTcpServer>
#include <QTcpSocket>

#include "support/waitFor.h"

namespace aulivo::testing {
namespace {

int freePort()
{
    // Without a given port the system picks a free one. It is released on return, so that nginx
    // can take it.
    QTcpServer server;
    server.listen(QHostAddress::LocalHost);
    return server.serverPort();
}

}  // namespace

QString NginxServer::recordingsIn(const QString& folder)
{
    return u"rtmp { access_log off; server { listen 127.0.0.1:%1; application films { play "_s + folder + u"; } } }"_s;
}

QString NginxServer::proxyFor(int port, const QString& customs)
{
    // The temporary paths are relative and so lie in the folder given by "-p". The target's port
    // is put in at once, while "%1" stays open for the proxy's own.
    return u"http { access_log off; client_body_temp_path passing; proxy_temp_path passing; fastcgi_temp_path passing;"
           " uwsgi_temp_path passing; scgi_temp_path passing; "_s +
           customs + u" server { listen 127.0.0.1:%1; location / { proxy_pass http://127.0.0.1:"_s +
           QString::number(port) + u"; } } }"_s;
}

NginxServer::NginxServer(const QString& service) : _port(freePort())
{
    // The configuration is written and closed before the process starts, since it is an argument
    // of it.
    _program.emplace("/usr/sbin/nginx",
                     QStringList{"-e", "stderr", "-p", _folder.path(), "-c", writeConfiguration(service)});
}

bool NginxServer::begins()
{
    // The wait also ends when nginx exits, for instance over a bad directive; the second look at
    // isRunning() turns that into false.
    return waitFor([this] { return !_program->isRunning() || takesConnections(); }) && _program->isRunning();
}

bool NginxServer::takesConnections() const
{
    QTcpSocket socket;
    socket.connectToHost(QHostAddress::LocalHost, _port);
    return socket.waitForConnected(100);
}

QString NginxServer::uri(const QString& path) const
{
    // The port goes in first, so a "%1" within the path would stay untouched.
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

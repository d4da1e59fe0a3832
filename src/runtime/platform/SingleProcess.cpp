#include "runtime/platform/SingleProcess.h"

#include <QDataStream>
#include <QDebug>
#include <QLocalServer>
#include <QLocalSocket>
#include <QLockFile>
#include <QStandardPaths>

#include "runtime/object/UncaughtErrors.h"
#include "runtime/platform/ProcessEvents.h"
#include "runtime/platform/WaylandFront.h"

namespace aulivo {
namespace {

constexpr int patienceMs = 2000;
constexpr qint64 longestMessage = 1 << 20;

}  // namespace

SingleProcess::SingleProcess(const QString& applicationName)
    : _path(QStandardPaths::writableLocation(QStandardPaths::RuntimeLocation) + u'/' + applicationName + u".socket"_s)
{
}

SingleProcess::~SingleProcess() = default;

bool SingleProcess::handOver(const QStringList& arguments)
{
    QLockFile turn(_path + u".lock"_s);  // of two that start at the same moment, one asks after the other listens
    turn.tryLock(patienceMs);
    QLocalSocket first;
    first.connectToServer(_path);
    if (first.waitForConnected(patienceMs)) {
        QByteArray message;
        QDataStream stream(&message, QIODevice::WriteOnly);
        stream << arguments << qgetenv(waylandFront::leaveName);
        first.write(message);
        first.disconnectFromServer();
        return first.state() == QLocalSocket::UnconnectedState || first.waitForDisconnected(patienceMs);
    }
    listen();
    return false;
}

void SingleProcess::listen()
{
    QLocalServer::removeServer(_path);  // nobody has answered: a dead process has left it behind
    _server = std::make_unique<QLocalServer>();
    _server->setSocketOptions(QLocalServer::UserAccessOption);
    if (!_server->listen(_path)) {
        qWarning().noquote() << "[SingleProcess] cannot hear later starts:" << _server->errorString();
        return;
    }
    QObject::connect(_server.get(), &QLocalServer::newConnection, _server.get(), [this] {
        QLocalSocket* socket = _server->nextPendingConnection();
        QObject::connect(socket, &QLocalSocket::disconnected, socket, [socket] {
            QStringList arguments;
            QByteArray token;
            QDataStream stream(socket->read(longestMessage));
            stream >> arguments >> token;
            if (stream.status() == QDataStream::Ok) {
                if (!token.isEmpty())
                    qputenv(waylandFront::leaveName, token);
                UncaughtErrors::guard([&] { ProcessEvents::getInstance()->tellOfStart(arguments); });
            }
            socket->deleteLater();
        });
    });
}

}  // namespace aulivo

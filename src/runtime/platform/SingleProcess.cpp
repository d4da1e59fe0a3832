#include "runtime/platform/SingleProcess.h"

#include <QDataStream>
#include <QDebug>
#include <QGuiApplication>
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
constexpr int longestClosingMs = 10'000;
constexpr qint64 longestMessage = 1 << 20;

/// False when the first process has ended without them. One that is just busy finds them later.
bool areTaken(const QStringList& arguments, QLocalSocket& first)
{
    QDataStream stream(&first);
    stream << arguments << qgetenv(waylandFront::leaveName);
    return first.waitForReadyRead(longestClosingMs) || first.state() == QLocalSocket::ConnectedState;
}

}  // namespace

SingleProcess::SingleProcess(const QString& applicationName)
    : _path(QStandardPaths::writableLocation(QStandardPaths::RuntimeLocation) + u'/' + applicationName + u".socket"_s)
{
}

SingleProcess::~SingleProcess()
{
    if (!_server)
        return;
    QLockFile turn(_path + u".lock"_s);  // else it would remove the socket of the next one, which waits for this moment
    turn.tryLock(patienceMs);
    _server.reset();
}

bool SingleProcess::handOver(const QStringList& arguments)
{
    while (true) {
        QLockFile turn(_path + u".lock"_s);  // of two that start at the same moment, one asks after the other listens
        turn.tryLock(patienceMs);
        QLocalSocket first;
        first.connectToServer(_path);
        if (!first.waitForConnected(patienceMs)) {
            listen();
            return false;
        }
        turn.unlock();
        if (areTaken(arguments, first))
            return true;
    }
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
        socket->setReadBufferSize(longestMessage);
        QObject::connect(socket, &QLocalSocket::readyRead, socket, [this, socket] { hear(*socket); });
        QObject::connect(socket, &QLocalSocket::disconnected, socket, &QObject::deleteLater);
    });
    QObject::connect(qGuiApp, &QGuiApplication::lastWindowClosed, _server.get(), [this] { _isClosing = true; });
}

void SingleProcess::hear(QLocalSocket& laterStart)
{
    QStringList arguments;
    QByteArray token;
    QDataStream stream(&laterStart);
    stream.startTransaction();
    stream >> arguments >> token;
    if (!stream.commitTransaction() || _isClosing)
        return;
    if (!token.isEmpty())
        qputenv(waylandFront::leaveName, token);
    UncaughtErrors::guard([&] { ProcessEvents::getInstance()->tellOfStart(arguments); });
    laterStart.write("taken");
}

}  // namespace aulivo

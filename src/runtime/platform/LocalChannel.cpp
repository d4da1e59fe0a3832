/*
 * Carries calls between programs over a local socket in the user's runtime folder. `open` takes a
 * lock file, then listens; `accept` passes callers of the same user to `read`, which cuts the
 * bytes into messages for `carryOut` to call on the client. `send` goes the other way, over a
 * connection that it keeps for each channel, and tells later whether somebody was there.
 */
#include "runtime/platform/LocalChannel.h"

#include <sys/socket.h>
#include <unistd.h>

#include <QDataStream>
#include <QLocalServer>
#include <QLocalSocket>
#include <QLockFile>
#include <QRegularExpression>
#include <QStandardPaths>

#include "runtime/amf/AmfReader.h"
#include "runtime/amf/AmfWriter.h"
#include "runtime/event/ErrorEvent.h"
#include "runtime/object/Error.h"
#include "runtime/object/UncaughtErrors.h"
#include "runtime/time/Schedule.h"

namespace aulivo {
namespace {

constexpr int patienceMs = 500;
constexpr qint64 longestMessage = 1 << 20;

/// In the user's own folder. Names also come from other programs.
QString pathOf(const QString& name)
{
    // Without a slash, no name leads out of the folder: "a/b" throws, "seminar-1" becomes
    // "seminar-1.channel".
    static const QRegularExpression allowed(QRegularExpression::anchoredPattern(u"[\\w.-]+"));
    if (!allowed.match(name).hasMatch())
        throw Error(u"No name for a channel: "_s + name);
    return QStandardPaths::writableLocation(QStandardPaths::RuntimeLocation) + u'/' + name + u".channel"_s;
}

// Both ends use this: who calls and who is called must be the same user. The system says who the
// peer is, not the peer itself.
bool isOfThisUser(const QLocalSocket& socket)
{
    ucred peer{};
    socklen_t size = sizeof peer;
    return getsockopt(static_cast<int>(socket.socketDescriptor()), SOL_SOCKET, SO_PEERCRED, &peer, &size) == 0 &&
           peer.uid == geteuid();
}

}  // namespace

void LocalChannel::Later::operator()(QObject* object) const
{
    object->disconnect();
    object->deleteLater();
}

LocalChannel::LocalChannel() = default;

LocalChannel::~LocalChannel()
{
    close();
}

void LocalChannel::open(const QString& name)
{
    const QString path = pathOf(name);
    if (_server && name == _name)
        return;
    // A name that isn't allowed has thrown by now, with the old channel still open; from here on a
    // failure leaves none open.
    close();
    // The lock comes first: without it, the removal below could take the socket from a program
    // that still listens.
    auto ownership = std::make_unique<QLockFile>(path + u".lock"_s);
    ownership->setStaleLockTime(0);  // it ends with its process, not by itself
    if (!ownership->tryLock(0)) {
        const bool isTaken = ownership->error() == QLockFile::LockFailedError;
        throw Error(u"Cannot open the channel "_s + name, isTaken ? NAME_IS_TAKEN : 0);
    }
    QLocalServer::removeServer(path);  // a dead process has left it behind
    std::unique_ptr<QLocalServer, Later> server(std::make_unique<QLocalServer>().release());
    server->setSocketOptions(QLocalServer::UserAccessOption);
    if (!server->listen(path))
        throw Error(u"Cannot open the channel %1: %2"_s.arg(name, server->errorString()));
    QObject::connect(server.get(), &QLocalServer::newConnection, server.get(), [this] { accept(); });
    // Stored only when all has worked; after an error the lock goes with its local variable.
    _name = name;
    _ownership = std::move(ownership);
    _server = std::move(server);
}

void LocalChannel::close()
{
    if (!_server)
        return;
    // The server and its sockets are deleted in a later turn; until then they must not call `read`
    // any more.
    for (QLocalSocket* socket : _server->findChildren<QLocalSocket*>())
        socket->disconnect();
    _server->close();
    _server.reset();
    _ownership.reset();
}

// Calls from others

void LocalChannel::accept()
{
    // The server is looked at anew on every turn, as a call or a listener may close the channel.
    while (QLocalSocket* socket = _server ? _server->nextPendingConnection() : nullptr) {
        QObject::connect(socket, &QLocalSocket::disconnected, socket, &QObject::deleteLater);
        if (isOfThisUser(*socket)) {
            QObject::connect(socket, &QLocalSocket::readyRead, socket, [this, socket] { read(*socket); });
            // Bytes that arrived before the signal was connected would otherwise wait for the next
            // ones.
            read(*socket);
        } else {
            socket->abort();
            dispatchEvent(make<ErrorEvent>(ErrorEvent::securityError, u"Another user has called."_s));
        }
    }
}

void LocalChannel::read(QLocalSocket& socket)
{
    // A call may drop the last reference to this channel.
    const auto self = share(this);
    QDataStream stream(&socket);
    while (socket.parent() == _server.get()) {  // else a call has closed the channel
        QByteArray message;
        // An incomplete message is rolled back and stays in the socket until more arrives.
        stream.startTransaction();
        stream >> message;
        if (!stream.commitTransaction())
            break;
        UncaughtErrors::guard([&] { carryOut(message); });
    }
    if (socket.bytesAvailable() > longestMessage)
        socket.abort();
}

void LocalChannel::carryOut(const QByteArray& message)
{
    try {
        const auto values = AmfReader(message, AmfVersion::Amf3).readAll();
        const QString name = values.empty() ? QString() : values.front().toText();
        const auto method = _client ? _client->find(name) : MethodTable::Method();
        if (!method)
            throw Error(u"Nobody can be called for "_s + name);
        method({values.begin() + 1, values.end()});
    } catch (const Error& error) {
        dispatchEvent(make<ErrorEvent>(ErrorEvent::asyncError, error.message(), error.id()));
    }
}

// Calls to others

void LocalChannel::send(const QString& channel, const QString& method, const std::vector<Value>& arguments)
{
    AmfWriter message(AmfVersion::Amf3);
    message.write(method);
    for (const Value& argument : arguments)
        message.write(argument);
    // The receiving end drops a connection with more than this waiting: 1 << 20, or 1,048,576
    // bytes.
    if (message.bytes().size() > longestMessage)
        throw Error(u"Too long for a channel: "_s + method);

    QLocalSocket* target = connectTo(channel);
    if (target) {
        QDataStream stream(target);
        stream << message.bytes();
        target->flush();
    }
    const QString outcome = target ? u"status"_s : u"error"_s;
    Schedule::instance().after(0, Callback<void()>(this, [this, outcome] { dispatchEvent(status, outcome); }));
}

/// None when nobody has the channel.
QLocalSocket* LocalChannel::connectTo(const QString& channel)
{
    const QString path = pathOf(channel);
    auto& target = _targets[channel];
    if (target && target->state() == QLocalSocket::ConnectedState)
        return target.get();
    target.reset(std::make_unique<QLocalSocket>().release());
    target->connectToServer(path, QIODevice::WriteOnly);
    if (target->waitForConnected(patienceMs) && isOfThisUser(*target))
        return target.get();
    // The lookup above has made an entry even for a channel that nobody has.
    _targets.erase(channel);
    return nullptr;
}

}  // namespace aulivo

/*
 * Takes one client's request, connects to the server it names and then passes bytes both ways.
 * readRequest() waits for a whole header with the password, connectTo() lets the server's
 * addresses race, and join() couples the two sockets. refuse() answers a wrong password or a lost
 * race with a status and hangs up. The tunnel is a child of the client socket and is deleted with
 * it.
 */
#include "runtime/http/ProxyTunnel.h"

namespace aulivo {
namespace {

constexpr qint64 mostInHand = 64 * 1024;  // the rest waits at its sender

void pass(QTcpSocket& from, QTcpSocket& to)
{
    // The limit is checked before each read: with 60 KiB waiting, up to 64 KiB more still go in,
    // so the total stays below 128 KiB.
    while (from.bytesAvailable() > 0 && to.bytesToWrite() < mostInHand)
        to.write(from.read(mostInHand));
}

void passAll(QTcpSocket& from, QTcpSocket& to)
{
    from.setReadBufferSize(mostInHand);
    to.setSocketOption(QAbstractSocket::LowDelayOption, 1);
    const auto passMore = [&from, &to] { pass(from, to); };
    // Bytes left behind by a full receiver bring no new readyRead, so its bytesWritten has to set
    // off the passing as well.
    QObject::connect(&from, &QIODevice::readyRead, &to, passMore);
    QObject::connect(&to, &QIODevice::bytesWritten, &from, passMore);
    passMore();
}

}  // namespace

ProxyTunnel::ProxyTunnel(QTcpSocket& client, QByteArray password, std::shared_ptr<void> placeOfStranger,
                         double patienceMs)
    : QObject(&client), _client(client), _password(std::move(password)), _placeOfStranger(std::move(placeOfStranger))
{
    _patience = Schedule::instance().after(patienceMs, [this] { losePatience(); });
    client.setReadBufferSize(mostInHand);
    connect(&client, &QAbstractSocket::disconnected, &client, [this] {
        _placeOfStranger.reset();
        _client.deleteLater();
    });
    connect(&client, &QIODevice::readyRead, this, &ProxyTunnel::readRequest);
    readRequest();  // it may have come before the client was let in
}

ProxyTunnel::~ProxyTunnel()
{
    Schedule::instance().cancel(_patience);
}

void ProxyTunnel::losePatience()
{
    _client.waitForReadyRead(0);  // we may have been busy, and not have heard it
    // The wait above can run readRequest(), which frees the place if the password has come, so
    // this is tested only afterwards.
    if (_placeOfStranger)
        _client.abort();
}

void ProxyTunnel::readRequest()
{
    // Peeking leaves an incomplete header in the buffer until its blank line arrives.
    if (!_client.peek(mostInHand).endsWith("\r\n\r\n"))
        return;
    // Later bytes are for the server. The handler of disconnected has the client as its context,
    // so it survives this and still deletes the client.
    _client.disconnect(this);
    const QByteArray request = _client.readAll();
    if (!request.contains(_password))
        return refuse("403 Forbidden");
    _placeOfStranger.reset();
    Schedule::instance().cancel(std::exchange(_patience, 0));
    const QString server = QString::fromLatin1(request.split(' ').value(1));
    const qsizetype colon = server.lastIndexOf(u':');
    // "CONNECT example.com:443 HTTP/1.1" gives the host example.com and the port 443.
    connectTo({server.left(colon), server.mid(colon + 1).toInt()});
}

void ProxyTunnel::connectTo(const hosts::Address& server)
{
    _race = make<AddressRace>(hosts::reach(server));
    _race->onWon = [this](AddressRace::Socket socket) { join(std::move(socket)); };
    _race->onFailed = [this](const QString&) {
        refuse(_race->isServerKnown() ? "503 Service Unavailable" : "404 Not Found");  // Qt knows what these two mean
    };
    _race->run();
}

void ProxyTunnel::join(AddressRace::Socket server)
{
    _server = std::move(server);
    // Has to be written before passAll(), which may send bytes of the server at once.
    _client.write("HTTP/1.1 200 OK\r\n\r\n");
    passAll(_client, *_server);
    passAll(*_server, _client);
    const auto end = [this] {
        _client.write(_server->readAll());
        _client.disconnectFromHost();
    };
    connect(_server.get(), &QAbstractSocket::disconnected, this, end);
    // A server that has already hung up won't emit disconnected again.
    if (_server->state() != QAbstractSocket::ConnectedState)
        end();
}

void ProxyTunnel::refuse(const QByteArray& status)
{
    _client.write("HTTP/1.1 " + status + "\r\nContent-Length: 0\r\n\r\n");
    _client.disconnectFromHost();
}

}  // namespace aulivo

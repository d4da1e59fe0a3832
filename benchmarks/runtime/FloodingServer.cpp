/*
 * Plays the server's part of RTMP for one client: the handshake, the answers to connect and
 * createStream, then the same block of messages until the client disconnects. The constructor
 * starts run() on a thread and blocks until the port is known, so uri() is complete from then on;
 * the destructor waits for run() to end. The sockets work with blocking waits, as the thread runs
 * no event loop.
 */
#include "runtime/FloodingServer.h"

#include <QTcpServer>
#include <QTcpSocket>

#include "runtime/rtmp/ChunkWriter.h"
#include "runtime/rtmp/Handshake.h"
#include "runtime/rtmp/RtmpValues.h"

namespace aulivo {
namespace {

// number has to be that of the client's request: 1 for connect, 2 for createStream.
RtmpMessage answer(int number, const Value& value)
{
    return {.type = RtmpMessage::Type::CommandAmf0,
            .body = rtmpValues::encode({"_result", number, nullptr, value}, AmfVersion::Amf0)};
}

void awaitBytes(QTcpSocket& client, const char* bytes)
{
    QByteArray heard;
    // Searches everything heard so far, so a word split over two reads is found too. It also ends
    // when the client goes or stays silent too long.
    while (!heard.contains(bytes) && client.waitForReadyRead())
        heard += client.readAll();
}

QByteArray flood(ChunkWriter& writer)
{
    const Value content = Value::record({{"id", 1234}, {"name", "somebody"}, {"isOn", true}});
    const RtmpMessage message{.type = RtmpMessage::Type::DataAmf0,
                              .streamId = 1,
                              .body = rtmpValues::encode({"onStatusChanged", content}, AmfVersion::Amf0)};
    QByteArray bytes;
    for (int i = 0; i < 1000; ++i)
        bytes += writer.write(message);
    return bytes;
}

}  // namespace

FloodingServer::FloodingServer()
{
    std::promise<int> port;
    auto known = port.get_future();
    _thread = std::thread([this, port = std::move(port)]() mutable { run(std::move(port)); });
    _port = known.get();
}

FloodingServer::~FloodingServer()
{
    _thread.join();
}

void FloodingServer::run(std::promise<int> port) const
{
    QTcpServer server;
    server.listen(QHostAddress::LocalHost);
    port.set_value(server.serverPort());
    server.waitForNewConnection(-1);
    const std::unique_ptr<QTcpSocket> client(server.nextPendingConnection());

    Handshake handshake;
    client->write(Handshake::greeting());
    while (!handshake.isDone() && client->waitForReadyRead())
        client->write(handshake.feed(client->readAll()));
    ChunkWriter writer;
    client->write(writer.write(answer(1, Value::record({{"code", "NetConnection.Connect.Success"}}))));
    awaitBytes(*client, "createStream");
    client->write(writer.write(answer(2, 1)));

    // Uses the writer that sent the answers, since RTMP chunks may refer to headers sent earlier
    // on the connection.
    const QByteArray bytes = flood(writer);
    while (client->state() == QAbstractSocket::ConnectedState) {
        client->write(bytes);
        // Drains the block before the next is queued, so memory doesn't grow when the client is
        // slow. What the client sends meanwhile is read and dropped.
        while (client->bytesToWrite() > 0 && client->waitForBytesWritten())
            client->readAll();
    }
}

}  // namespace aulivo

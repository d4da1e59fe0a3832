#pragma once

#include <QSslSocket>

#include "service/net/Link.h"

namespace aulivo::service {

/// A link over TCP. A client that begins with a TLS greeting gets TLS, any other one is served in the clear.
class SocketLink final : public Link {
public:
    explicit SocketLink(qintptr descriptor);
    ~SocketLink() override;

    [[nodiscard]] bool isEncrypted() const { return _socket->isEncrypted(); }
    void dropPackets(bool dropped) override;

protected:
    void initialize() override;
    [[nodiscard]] QByteArray read(qint64 most) override
    {
        return _socket->read(std::min(most, _socket->bytesAvailable()));
    }
    void write(const QByteArray& bytes) override { _socket->write(bytes); }
    [[nodiscard]] qint64 unsentBytes() const override
    {
        return _socket->bytesToWrite() + _socket->encryptedBytesToWrite();
    }
    void finish() override { _socket->disconnectFromHost(); }
    void abort() override { _socket->abort(); }
    void limitReading(bool limited) override;

private:
    void readyRead();
    void startEncryption();

    QSslSocket* _socket;  // ends itself in a later turn: it may be on the stack when the link goes
    bool _greeted = false;
};

}  // namespace aulivo::service

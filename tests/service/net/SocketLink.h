#pragma once

#include <QSslSocket>

#include "service/net/Link.h"
#include "service/net/SharedLine.h"

namespace aulivo::service {

/// A link over TCP. A client that begins with a TLS greeting gets TLS, any other one is served in the clear.
class SocketLink final : public Link {
public:
    explicit SocketLink(qintptr descriptor, std::weak_ptr<SharedLine> line = {});
    ~SocketLink() override;

    [[nodiscard]] bool isEncrypted() const { return _socket->isEncrypted(); }
    void dropPackets(bool dropped) override;

protected:
    void initialize() override;
    [[nodiscard]] QByteArray read(qint64 most) override;
    void write(const QByteArray& bytes) override;
    [[nodiscard]] qint64 unsentBytes() const override
    {
        return _leaving.size() + _socket->bytesToWrite() + _socket->encryptedBytesToWrite();
    }
    void finish() override;
    void abort() override;
    void limitReading(bool limited) override;

private:
    void readyRead();
    void startEncryption();
    void clientLeft();

    // Where the line takes its time, packets wait here for their turn
    [[nodiscard]] bool isUpFree() const;
    [[nodiscard]] bool isDownFree() const;
    void greet();
    void sendUp();
    void sendDown();
    [[nodiscard]] OneWay::Packet nextUp();
    [[nodiscard]] OneWay::Packet nextDown();

    std::weak_ptr<SharedLine> _line;
    QByteArray _arrived;                // and not read yet
    QByteArray _leaving;                // and not in the line yet
    std::function<void()> _afterwards;  // once all has arrived at the client
    bool _isReached = true;             // the client knows
    bool _hasClientLeft = false;
    bool _isReadingLimited = false;

    QSslSocket* _socket;  // ends itself in a later turn: it may be on the stack when the link goes
    bool _greeted = false;
};

}  // namespace aulivo::service

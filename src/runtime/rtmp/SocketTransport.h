#pragma once

#include <QPointer>
#include <optional>

#include "runtime/rtmp/PeerWatch.h"
#include "runtime/rtmp/Transport.h"
#include "runtime/time/Schedule.h"

class QTcpSocket;

namespace aulivo {

/// Bytes over TCP, in the clear or encrypted for a server whose certificate is good.
class SocketTransport final : public Transport {
public:
    enum class Security { None, Tls };

    SocketTransport(RtmpAddress address, Security security);
    ~SocketTransport() override;

    void open() override;
    void send(const QByteArray& bytes) override;
    void close() override;
    [[nodiscard]] std::int64_t bytesToSend() const override;

private:
    void opened();
    void received();
    void failed();
    void lost(const QString& reason);
    void watch();

    RtmpAddress _address;
    Security _security;
    QPointer<QTcpSocket> _socket;  // ends itself: it may be on the stack, or still have something to send
    std::optional<PeerWatch> _peerWatch;
    Schedule::Ticket _nextWatch = 0;
};

}  // namespace aulivo

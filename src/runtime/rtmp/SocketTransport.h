#pragma once

#include <QPointer>
#include <optional>

#include "runtime/network/AddressRace.h"
#include "runtime/rtmp/PeerWatch.h"
#include "runtime/rtmp/Transport.h"
#include "runtime/time/Schedule.h"

namespace aulivo {

/// Bytes over TCP, in the clear or encrypted for a server whose certificate is good.
class SocketTransport final : public Transport {
public:
    enum class Security { None, Tls };
    enum class Proxy { AsUserWishes, None };

    SocketTransport(RtmpAddress address, Security security, Proxy proxy = Proxy::AsUserWishes);
    ~SocketTransport() override;

    void open() override;
    void send(const QByteArray& bytes) override;
    void close() override;
    [[nodiscard]] std::int64_t bytesToSend() const override;
    [[nodiscard]] std::uint32_t packetsHeldBack() const override;
    [[nodiscard]] QString machine() const;  ///< the address that was reached; empty where only a proxy knows it

private:
    void reached(AddressRace::Socket socket);
    void opened();
    void received();
    void failed();
    void lost(const QString& reason);
    void watch();

    RtmpAddress _address;
    Security _security;
    Proxy _proxy;
    std::shared_ptr<AddressRace> _race;  // until a socket is connected
    QByteArray _early;                   // was sent before
    QPointer<QTcpSocket> _socket;        // ends itself: it may be on the stack, or still have something to send
    std::optional<PeerWatch> _peerWatch;
    Schedule::Ticket _nextWatch = 0;
};

}  // namespace aulivo

#pragma once

#include "runtime/object/Callback.h"
#include "runtime/rtmp/RtmpAddress.h"

namespace aulivo {

/// Carries the bytes of one connection. Says nothing while it is being called: whatever happens is told in a later
/// turn.
class Transport : public Object {
public:
    /// None for a protocol that is not supported.
    [[nodiscard]] static std::shared_ptr<Transport> to(const RtmpAddress& address);

    virtual void open() = 0;
    virtual void send(const QByteArray& bytes) = 0;
    virtual void close() = 0;  ///< nothing is heard after it; what was sent still goes out
    [[nodiscard]] virtual std::int64_t bytesToSend() const = 0;  ///< that the server's system has not confirmed
    /// Of the server's, so far, that came behind a lost one: the system holds them back until that has come again.
    [[nodiscard]] virtual std::uint32_t packetsHeldBack() const = 0;

    [[nodiscard]] virtual bool isTunnel() const { return false; }  ///< over HTTP, where what is sent waits for answers

    Callback<void()> onOpened;
    Callback<void(const QByteArray&)> onBytes;
    Callback<void(const QString& reason)> onLost;  ///< or never reached
    Callback<void()> onVanished;                   ///< instead, when the server was given up as it no longer answers
};

}  // namespace aulivo

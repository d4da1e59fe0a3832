#pragma once

#include <vector>

#include "runtime/object/Callback.h"
#include "runtime/rtmp/RtmpMessage.h"
#include "runtime/value/Value.h"

namespace aulivo {

/// One stream's share of a connection. Streams for playing and publishing are built on it. Harmless after the
/// connection has gone: nothing is sent and nothing comes.
class MessageChannel : public Object {
public:
    /// The arguments go behind the number 0 and null.
    virtual void sendCommand(const QString& name, const std::vector<Value>& arguments) = 0;
    virtual void sendData(const std::vector<Value>& values) = 0;
    virtual void sendMedia(RtmpMessage::Type type, std::uint32_t timestamp, const QByteArray& body) = 0;
    virtual void sendBufferLength(std::uint32_t ms) = 0;
    virtual void close() = 0;  ///< gives the number back to the server

    [[nodiscard]] virtual bool isOpen() const = 0;              ///< false once the connection is gone
    [[nodiscard]] virtual double sendDelayMs() const = 0;       ///< how far a slow network is behind
    [[nodiscard]] virtual double picturesWaitedMs() const = 0;  ///< until now, to be sent at all
    [[nodiscard]] virtual bool isStalled() const = 0;           ///< it isn't slow: nothing at all gets through

    // What the server sends on it, in order of arrival
    Callback<void(const Value& info)> onStatus;                                  ///< "onStatus"
    Callback<void(const std::vector<Value>& values, std::int64_t size)> onData;  ///< the name first; size on the wire
    Callback<void(const RtmpMessage& message)> onMedia;  ///< audio and video; aggregates come taken apart
    Callback<void(std::uint16_t event)> onUserControl;   ///< such as controlMessage::StreamEnd
    Callback<void()> onClosed;                           ///< the connection has gone
};

}  // namespace aulivo

#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "runtime/amf/AmfWriter.h"
#include "runtime/event/EventSource.h"
#include "runtime/rtmp/MethodTable.h"

namespace aulivo {

class MessageChannel;

/// A connection to a server over rtmp, rtmps (certificate checked) or rtmpt (tunnelled over HTTP).
/// Dispatches StatusEvents ("NetConnection.Connect.Success", …, each outcome in a later turn), "ioError" and
/// "asyncError". A connected connection reports "NetConnection.Connect.Closed" exactly once, whoever ended it; `close`
/// does so before it returns. The same object may connect again, also from inside that report.
class RtmpConnection final : public EventSource {
public:
    /// Who hears the answer to a call: exactly one of the two, none after the connection has closed.
    struct Responder {
        Callback<void(const Value&)> result;
        Callback<void(const Value&)> error;  ///< with the error's status record
    };

    RtmpConnection();
    ~RtmpConnection() override;

    void connect(const QString& uri, std::vector<Value> arguments = {});  ///< replaces a standing connection silently
    void close();
    [[nodiscard]] bool isConnected() const;
    [[nodiscard]] QString uri() const;  ///< as last asked; empty before

    [[nodiscard]] AmfVersion objectEncoding() const;
    void setObjectEncoding(AmfVersion version);  ///< for the next connect; AMF3 unless set

    void call(const QString& method, std::optional<Responder> responder, std::vector<Value> arguments = {});

    [[nodiscard]] const std::shared_ptr<MethodTable>& client() const;  ///< what the server may call
    void setClient(std::shared_ptr<MethodTable> methods);

    /// A numbered channel for a stream's messages. Usable at once: what is sent waits for the server's number.
    [[nodiscard]] std::shared_ptr<MessageChannel> openChannel();

    // For shared objects
    void sendMessage(const struct RtmpMessage& message);
    Callback<void(const struct RtmpMessage&)> onSharedObjectMessage;

private:
    struct State;
    std::unique_ptr<State> _state;
};

}  // namespace aulivo

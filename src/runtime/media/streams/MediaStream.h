#pragma once

#include "runtime/event/EventSource.h"
#include "runtime/rtmp/MessageChannel.h"

namespace aulivo {

class RtmpConnection;

/// What playing and publishing streams share: a channel on a connection and its status.
/// Dispatches StatusEvents, "NetConnection.Connect.Closed" among them. Every operation is harmless once the connection
/// has gone.
class MediaStream : public EventSource {
public:
    ~MediaStream() override;

    virtual void close() = 0;  ///< harmless when repeated; the stream may be used again
    void send(const QString& name, std::vector<Value> arguments);  ///< a data message to the server

    [[nodiscard]] const std::shared_ptr<RtmpConnection>& connection() const { return _connection; }

protected:
    explicit MediaStream(std::shared_ptr<RtmpConnection> connection);
    explicit MediaStream(std::shared_ptr<MessageChannel> channel);  ///< without a connection of its own, for tests
    void initialize() override;

    [[nodiscard]] MessageChannel& channel() const { return *_channel; }
    void report(const char* code);
    virtual void statusReceived(const Value& info);
    virtual void connectionClosed();

private:
    std::shared_ptr<RtmpConnection> _connection;
    std::shared_ptr<MessageChannel> _channel;
};

}  // namespace aulivo

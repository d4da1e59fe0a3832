#pragma once

#include "runtime/rtmp/MessageChannel.h"

namespace aulivo {

class RtmpSession;

/// A channel of a connection to a server.
class SessionChannel final : public MessageChannel {
public:
    explicit SessionChannel(const std::shared_ptr<RtmpSession>& session) : _session(session) {}  ///< none: never opens

    void sendCommand(const QString& name, const std::vector<Value>& arguments) override;
    void sendData(const std::vector<Value>& values) override;
    void sendMedia(RtmpMessage::Type type, std::uint32_t timestamp, const QByteArray& body) override;
    void sendBufferLength(std::uint32_t ms) override;
    void close() override;

    [[nodiscard]] bool isOpen() const override;
    [[nodiscard]] double sendDelayMs() const override;
    [[nodiscard]] double picturesWaitedMs() const override;
    [[nodiscard]] bool isStalled() const override;

    // For the connection
    [[nodiscard]] std::uint32_t number() const { return _number; }  ///< 0: the server has not given one yet
    void begin(std::uint32_t number);                               ///< what has been waiting for the number goes out
    void refuse(const Value& info);                                 ///< the server has no number to give
    void receive(const RtmpMessage& message);
    void tellOfEnd();

private:
    using Step = std::function<void(RtmpSession&, std::uint32_t number)>;

    void whenNumbered(Step step);

    std::weak_ptr<RtmpSession> _session;
    std::uint32_t _number = 0;
    std::vector<Step> _waiting;
    bool _isClosed = false;
};

}  // namespace aulivo

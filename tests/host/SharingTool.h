#pragma once

#include "business/sharing/LocalConnectionProxy.h"
#include "runtime/rtmp/MessageChannel.h"
#include "runtime/rtmp/RtmpConnection.h"
#include "runtime/time/Timer.h"
#include "service/media/MovieLoop.h"

namespace aulivo::testing {

/// Stands in for the program that shares a desktop: shows no frame, but publishes a test picture at once.
class SharingTool final : public Object {
public:
    void tell(const QString& status);  ///< a Skiro3Status, or why it couldn't connect

protected:
    void initialize() override;

private:
    Value showCaptureFrame(const std::vector<Value>& arguments);
    Value stopSharing(const std::vector<Value>& arguments);
    void publish(const Value& settings, const Value& connectArguments);
    void send(const RtmpMessage& message) const;
    void hangUp();

    std::shared_ptr<LocalConnectionProxy> _client;
    std::shared_ptr<Timer> _ping = make<Timer>(1000);
    std::shared_ptr<RtmpConnection> _connection;  // while it shares
    std::shared_ptr<MessageChannel> _channel;
    std::shared_ptr<service::MovieLoop> _desktop;
};

}  // namespace aulivo::testing

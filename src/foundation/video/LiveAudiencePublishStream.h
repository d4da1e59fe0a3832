#pragma once

#include "runtime/event/EventSource.h"
#include "runtime/object/Singleton.h"
#include "runtime/time/Timer.h"

namespace aulivo {

class ConnectServerAction;
class PublishStream;

/// Sends the camera and microphone of one of the audience who speaks or is shown at random: connects the streaming
/// server for just as long, and tells the center server of every change of devices. Each seminar has its own.
class LiveAudiencePublishStream final : public Singleton<LiveAudiencePublishStream, Object> {
public:
    static constexpr double MONITOR_MILLISEC = 900'000;

    using Singleton::Singleton;

    void destroy();

protected:
    void initialize() override;

private:
    [[nodiscard]] static bool isNeeded();
    void followNeed();
    void connect();
    void didConnect();
    void disconnect();
    void dropConnector();

    void startPublishing();
    void stopPublishing();
    void followDevice(EventSource& device, const QString& event, const QString& notice, Value (*detail)());

    std::shared_ptr<ConnectServerAction> _connector;  // until the server has answered
    std::shared_ptr<PublishStream> _stream;
    std::shared_ptr<Timer> _monitor = make<Timer>(MONITOR_MILLISEC);
};

}  // namespace aulivo

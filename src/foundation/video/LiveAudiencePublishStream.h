#pragma once

#include "runtime/time/Timer.h"

namespace aulivo {

class ConnectServerAction;
class PublishStream;

/// Sends the camera and microphone of one of the audience while on air, and connects the streaming server for just as
/// long. Tells the center server of every change of devices.
class LiveAudiencePublishStream final : public Object {
public:
    static constexpr double MONITOR_MILLISEC = 900'000;
    static constexpr double RETRY_MILLISEC = 3000;  ///< after a connect that has failed

    void setOnAir(bool isOnAir);
    void setSilent(bool isSilent);  ///< nothing is sent, though on air; ends with that
    void destroy();

protected:
    void initialize() override;

private:
    void connect();
    void didConnect();
    void didFail();
    void disconnect();
    void dropConnector();

    void startPublishing();
    void stopPublishing();
    void followDevices();
    void publishAnew();

    bool _isOnAir = false;
    bool _isSilent = false;
    std::shared_ptr<ConnectServerAction> _connector;  // until the server has answered
    std::shared_ptr<PublishStream> _stream;
    std::shared_ptr<Timer> _retry = make<Timer>(RETRY_MILLISEC, 1);
    std::shared_ptr<Timer> _monitor = make<Timer>(MONITOR_MILLISEC);
};

}  // namespace aulivo

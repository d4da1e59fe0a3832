#pragma once

#include "net/ConnectServerAction.h"
#include "runtime/time/Timer.h"

namespace aulivo {

class ConnectionKeeper;
class PublishStream;

/// Sends the camera and microphone of one of the audience while on air, and keeps the streaming server connected for
/// just as long. Tells the center server of every change of devices.
class LiveAudiencePublishStream final : public Object {
public:
    static constexpr double MONITOR_MILLISEC = 900'000;
    static constexpr double RETRY_MILLISEC = 3000;  ///< while the server still holds the stream of a lost connection

    void setOnAir(bool isOnAir);
    void setSilent(bool isSilent);  ///< nothing is sent, though on air; ends with that
    void destroy();

protected:
    void initialize() override;

private:
    void connect();
    void didConnect();
    void wasLost();
    void disconnect();

    void startPublishing();
    void stopPublishing();
    void followDevices();
    void publishAnew();

    std::shared_ptr<ConnectionKeeper> _keeper;  // while on air
    std::shared_ptr<ConnectServerAction> _connector = make<ConnectServerAction>();
    bool _isSilent = false;
    std::shared_ptr<PublishStream> _stream;
    std::shared_ptr<Timer> _retry = make<Timer>(RETRY_MILLISEC, 1);
    std::shared_ptr<Timer> _monitor = make<Timer>(MONITOR_MILLISEC);
};

}  // namespace aulivo

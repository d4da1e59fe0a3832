#pragma once

#include <optional>

#include "media/LocalCameraEvent.h"
#include "media/LocalMicrophoneEvent.h"
#include "runtime/object/Singleton.h"

namespace aulivo {

class ConnectLiveStreamingServerAction;
class ConnectLiveErrorEvent;
class PublishStream;
class StatusEvent;

/// Sends a host's camera and microphone, and follows the choice of devices. Where the streaming server isn't connected
/// it connects it, and publishes then. Dispatches PublishStreamEvents, every status of the stream, the outcome of the
/// connect (ConnectLiveEvent, ConnectLiveErrorEvent) and the camera's "updateMode".
class HostPublishStream final : public Singleton<HostPublishStream, EventSource> {
public:
    using Singleton::Singleton;

    std::shared_ptr<PublishStream> createStream();                       ///< none while there is no connection
    void publish(bool useH264 = true, const QString& publishName = {});  ///< without a name, under the own id
    void unpublish();

    [[nodiscard]] const std::shared_ptr<PublishStream>& netStream() const { return _stream; }
    [[nodiscard]] bool isH264() const { return _useH264.value_or(false); }  ///< as asked last
    [[nodiscard]] bool publishing() const { return _isPublishing; }
    [[nodiscard]] static bool enabledAttachingMicrophone();  ///< the seminar has sound for the own role

protected:
    void initialize() override;

private:
    void tell(const QString& type);
    void statusReceived(StatusEvent& event);
    void publishAgain();
    void reset();

    // The server
    void connectToStreamingServer();
    void didConnect();
    void didNotConnect(ConnectLiveErrorEvent& event);
    void dropConnectAction();

    // Devices
    void cameraChanged(LocalCameraEvent& event);
    void cameraModeChanged(LocalCameraEvent& event);
    void microphoneChanged(LocalMicrophoneEvent& event);

    std::shared_ptr<PublishStream> _stream;
    std::optional<bool> _useH264;  // none: nobody has asked for a codec
    bool _isPublishing = false;
    bool _isPublishAwaited = false;  // the next stream is published at once
    std::shared_ptr<ConnectLiveStreamingServerAction> _connectAction;
};

}  // namespace aulivo

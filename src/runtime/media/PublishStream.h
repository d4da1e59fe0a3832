#pragma once

#include "runtime/event/EventSource.h"

namespace aulivo {

class CameraDevice;
class MicrophoneDevice;
class RtmpConnection;

/// Sends a camera's picture and a microphone's sound to the server. Both may be exchanged while it publishes.
/// Dispatches StatusEvents ("NetStream.Publish.Start", "NetStream.Publish.BadName", "NetStream.Unpublish.Success").
class PublishStream final : public EventSource {
public:
    struct H264 {
        QString profile;  ///< "baseline"
        QString level;    ///< "5"
    };

    explicit PublishStream(std::shared_ptr<RtmpConnection> connection);
    ~PublishStream() override;

    void attachCamera(const std::shared_ptr<CameraDevice>& camera);              ///< none: no picture
    void attachMicrophone(const std::shared_ptr<MicrophoneDevice>& microphone);  ///< none: no sound
    void setVideoEncoding(std::optional<H264> settings);                         ///< none: H.263
    void publish(const QString& nameWithQuery, const QString& kind = QStringLiteral("live"));
    void send(const QString& name, const std::vector<Value>& arguments);
    void close();  ///< may publish again

private:
    struct State;
    std::unique_ptr<State> _state;
};

}  // namespace aulivo

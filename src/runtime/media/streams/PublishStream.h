#pragma once

#include "runtime/media/codecs/VideoEncoder.h"
#include "runtime/media/streams/MediaStream.h"
#include "runtime/media/streams/PictureRate.h"

namespace aulivo {

class CameraDevice;
class MicrophoneDevice;
class PictureFeed;
class StreamEncoder;

/// Sends a camera's picture and a microphone's sound to the server. Both may be exchanged while it publishes. What a
/// slow network would bring late is left out, pictures first (frame dropping).
/// Dispatches StatusEvents ("NetStream.Publish.Start", "NetStream.Publish.BadName", "NetStream.Unpublish.Success").
class PublishStream final : public MediaStream {
public:
    explicit PublishStream(std::shared_ptr<RtmpConnection> connection);
    explicit PublishStream(std::shared_ptr<MessageChannel> channel);
    ~PublishStream() override;

    void attachCamera(const std::shared_ptr<CameraDevice>& camera);              ///< none: no picture
    void attachMicrophone(const std::shared_ptr<MicrophoneDevice>& microphone);  ///< none: no sound
    void setVideoEncoding(std::optional<H264Settings> settings);                 ///< none: H.263
    void publish(const QString& nameWithQuery, const QString& kind = QStringLiteral("live"));
    void close() override;  ///< may publish again

protected:
    void statusReceived(const Value& info) override;
    void connectionClosed() override;

private:
    void startSending();
    void stopSending();
    void useCamera();
    void useMicrophone();
    void sendPicture();
    [[nodiscard]] bool isPictureLate() const;
    void noteLeftOut();
    [[nodiscard]] bool isTunnelled() const;
    void sendSound(std::span<const float> samples);
    [[nodiscard]] std::uint32_t timestamp() const;

    std::shared_ptr<CameraDevice> _camera;
    std::shared_ptr<MicrophoneDevice> _microphone;
    std::optional<H264Settings> _h264;
    std::unique_ptr<StreamEncoder> _encoder;  // while the server takes the stream
    std::shared_ptr<PictureFeed> _pictures;   // holding these keeps the devices running
    std::shared_ptr<void> _listening;
    PictureRate _pictureRate;
    double _beganMs = 0;
    bool _isPublishing = false;  // between publish and close
};

}  // namespace aulivo

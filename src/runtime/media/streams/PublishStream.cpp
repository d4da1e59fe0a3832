/*
 * Publishes a camera's pictures and a microphone's sound over a message channel. Publishing only
 * asks the server; capture begins once its status says that it takes the stream, as the encoder is
 * made then and both devices are hooked up to it. Pictures and samples pass a check of the
 * channel's delay before they are encoded, and the encoder's callback hands the finished messages
 * to the channel. What was sent and what was left out feed the picture rate, which has a say in
 * how the next picture is encoded.
 */
#include "runtime/media/streams/PublishStream.h"

#include "runtime/media/cameras/CameraDevice.h"
#include "runtime/media/capture/MicrophoneDevice.h"
#include "runtime/media/codecs/StreamEncoder.h"
#include "runtime/media/pictures/PictureFeed.h"
#include "runtime/rtmp/RtmpConnection.h"
#include "runtime/time/Clock.h"

namespace aulivo {
namespace {

// A slow network gets fewer pictures, not older ones. In tunnels all waits for answers, which bring what was held back.
constexpr double longestWaitOfPicturesMs = 200;
constexpr double mostDelayOfPicturesInTunnelsMs = 400;
constexpr double mostDelayOfSoundMs = 2000;
constexpr double mostDelayOfSoundInTunnelsMs = 6000;

/// From the kilohertz of a microphone's setting to a rate that speech codecs know.
int sampleRate(int kilohertz)
{
    // Rounds down to a known rate: 32 gives 22050 and 12 gives 11025. Whatever is below 11, zero
    // too, gives 8000.
    if (kilohertz >= 44)
        return 44100;
    if (kilohertz >= 22)
        return 22050;
    if (kilohertz >= 16)
        return 16000;
    return kilohertz >= 11 ? 11025 : 8000;
}

AudioEncoding encodingOf(const MicrophoneSettings& settings)
{
    constexpr int speexRate = 16000;
    // Speex is sent at its fixed rate, whatever rate the microphone is set to.
    if (settings.codec.compare(u"Speex"_s, Qt::CaseInsensitive) == 0)
        return {true, speexRate, settings.encodeQuality, settings.framesPerPacket};
    return {false, sampleRate(settings.rate)};
}

}  // namespace

PublishStream::PublishStream(std::shared_ptr<RtmpConnection> connection) : MediaStream(std::move(connection)) {}

PublishStream::PublishStream(std::shared_ptr<MessageChannel> channel) : MediaStream(std::move(channel)) {}

PublishStream::~PublishStream() = default;

void PublishStream::attachCamera(const std::shared_ptr<CameraDevice>& camera)
{
    _camera = camera;
    // Without an encoder the camera is only remembered: startSending takes it up later.
    if (_encoder)
        useCamera();
}

void PublishStream::attachMicrophone(const std::shared_ptr<MicrophoneDevice>& microphone)
{
    _microphone = microphone;
    if (_encoder)
        useMicrophone();
}

void PublishStream::setVideoEncoding(std::optional<H264Settings> settings)
{
    _h264 = std::move(settings);
}

void PublishStream::publish(const QString& nameWithQuery, const QString& kind)
{
    // A stream that is still being sent ends here, so nothing more goes out until the server
    // accepts the new name.
    stopSending();
    _isPublishing = true;
    channel().sendCommand(u"publish"_s, {nameWithQuery, kind});
}

void PublishStream::close()
{
    // A second close, or one after a refused name, sends no command.
    if (!std::exchange(_isPublishing, false))
        return;
    stopSending();
    channel().sendCommand(u"closeStream"_s, {});
}

void PublishStream::statusReceived(const Value& info)
{
    const QString code = info["code"].toText();
    // A start that arrives after close is ignored, or else the devices would run for nobody.
    if (code == u"NetStream.Publish.Start"_s && _isPublishing)
        startSending();
    else if (code == u"NetStream.Publish.BadName"_s)
        _isPublishing = false;
    MediaStream::statusReceived(info);
}

void PublishStream::connectionClosed()
{
    stopSending();
    MediaStream::connectionClosed();
}

void PublishStream::startSending()
{
    _pictureRate = {};
    // Made before the devices are hooked up, because sendPicture and sendSound use it unchecked.
    _encoder = std::make_unique<StreamEncoder>([this](const RtmpMessage& message) {
        if (message.type == RtmpMessage::Type::Video)
            _pictureRate.noteSent(message.body.size());
        channel().sendMedia(message.type, message.timestamp, message.body);
    });
    _beganMs = clock::now();
    useCamera();
    useMicrophone();
}

void PublishStream::stopSending()
{
    // The feed may outlive this pointer to it, so the listener has to be removed explicitly. The
    // encoder goes last, after both sources that call it.
    if (_pictures)
        _pictures->removeEventListenersOf(this);
    _pictures.reset();
    _listening.reset();
    _encoder.reset();
}

void PublishStream::useCamera()
{
    // Otherwise pictures of the former camera would go on calling sendPicture.
    if (_pictures)
        _pictures->removeEventListenersOf(this);
    _pictures = _camera ? _camera->film() : nullptr;
    if (_pictures)
        _pictures->addEventListener(PictureFeed::pictureChanged, {this, &PublishStream::sendPicture});
}

void PublishStream::useMicrophone()
{
    _listening =
        _microphone ? _microphone->listen([this](std::span<const float> samples) { sendSound(samples); }) : nullptr;
}

void PublishStream::sendPicture()
{
    if (!_camera->isSent)
        return;
    // Left out before encoding: later pictures may build on an encoded one, so that one couldn't
    // be dropped without harm.
    if (isPictureLate())
        return noteLeftOut();
    const double framesPerSecond = _camera->framesPerSecond();
    const VideoEncoding encoding{_h264, framesPerSecond, _pictureRate.next(_camera->bandwidth(), framesPerSecond),
                                 _camera->quality(), _camera->keyFrameInterval};
    _encoder->encode(_pictures->picture(), encoding, timestamp());
}

/// Those before it still wait: it would come later still.
bool PublishStream::isPictureLate() const
{
    return isTunnelled() ? channel().sendDelayMs() > mostDelayOfPicturesInTunnelsMs
                         : channel().picturesWaitedMs() > longestWaitOfPicturesMs;
}

/// However small they are, in a tunnel they wait for answers, and elsewhere for a line that brings nothing at all.
void PublishStream::noteLeftOut()
{
    if (isTunnelled() || channel().isStalled())
        _pictureRate.noteStall();
    else
        _pictureRate.noteLeftOut();
}

bool PublishStream::isTunnelled() const
{
    return connection() && connection()->isTunnelled();
}

void PublishStream::sendSound(std::span<const float> samples)
{
    // Sound holds out longer than pictures: at a delay of 1000 ms in a tunnel, pictures are left
    // out while sound still goes.
    if (channel().sendDelayMs() > (isTunnelled() ? mostDelayOfSoundInTunnelsMs : mostDelayOfSoundMs))
        return;
    _encoder->encode(samples, encodingOf(_microphone->settings), timestamp());
}

std::uint32_t PublishStream::timestamp() const
{
    // Sound and pictures count from the same moment, which keeps them in step.
    return static_cast<std::uint32_t>(clock::now() - _beganMs);
}

}  // namespace aulivo

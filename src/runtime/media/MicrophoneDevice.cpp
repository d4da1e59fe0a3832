/*
 * Opens microphones and passes their sound on, amplified, to a receiver. listen() returns a
 * Listening that owns the capture, and dropping it ends the capture. Loopback is one such
 * listener, held by the device itself, that writes into a sound track.
 */
#include "runtime/media/MicrophoneDevice.h"

#include "runtime/media/SoundOutput.h"

namespace aulivo {

struct MicrophoneDevice::Listening {
    // Weak, because the device may own a Listening through its loopback, and neither would ever be
    // freed.
    std::weak_ptr<MicrophoneDevice> microphone;
    std::unique_ptr<CaptureDevices::Capture> capture;

    ~Listening()
    {
        // Capturing ends before the event says so. When the device itself is being destroyed,
        // lock() gives null and no event goes out.
        capture.reset();
        if (const auto device = microphone.lock())
            device->dispatchEvent(activity, false);
    }
};

bool MicrophoneDevice::isSupported()
{
    return !names().isEmpty();
}

QStringList MicrophoneDevice::names()
{
    return CaptureDevices::instance().microphones();
}

std::shared_ptr<MicrophoneDevice> MicrophoneDevice::get(int index)
{
    const QStringList all = names();
    // Each call makes a new object, so settings aren't shared between two calls with one index.
    return index >= 0 && index < all.size() ? make<MicrophoneDevice>(index, all[index]) : nullptr;
}

bool MicrophoneDevice::canCancelEcho()
{
    return CaptureDevices::instance().canCancelEcho();
}

std::shared_ptr<MicrophoneDevice> MicrophoneDevice::getEchoCancelling(int index, const EchoCancelling& options)
{
    auto microphone = canCancelEcho() ? get(index) : nullptr;
    if (microphone)
        microphone->echoCancelling = options;
    return microphone;
}

QString MicrophoneDevice::permission()
{
    return CaptureDevices::instance().permission(CaptureDevices::Kind::Microphone);
}

void MicrophoneDevice::requestPermission()
{
    // The answer may come later; the callback holds the device until then.
    CaptureDevices::instance().askPermission(
        CaptureDevices::Kind::Microphone,
        [self = share(this)](const QString& answer) { self->dispatchEvent(permissionStatus, answer); });
}

MicrophoneDevice::MicrophoneDevice(int index, QString name) : _index(index), _name(std::move(name)) {}

void MicrophoneDevice::setLoopback(bool isHeard)
{
    if (isHeard == loopback())
        return;
    _loopback.reset();
    if (!isHeard)
        return;
    const auto track = std::make_shared<SoundTrack>();
    track->setPlaying(true);
    SoundOutput::instance().add(track);
    _loopback = listen([track](std::span<const float> samples) {
        std::vector<float> both;
        // A microphone's sample goes to each channel: were there two, 0.1 and 0.2 would become
        // 0.1, 0.1, 0.2, 0.2.
        both.reserve(samples.size() * SoundTrack::channels);
        for (const float sample : samples)
            both.insert(both.end(), SoundTrack::channels, sample);
        track->write(both);
    });
}

std::shared_ptr<void> MicrophoneDevice::listen(CaptureDevices::SoundReceiver receiver)
{
    auto listening = std::make_shared<Listening>();
    listening->microphone = share(this);
    listening->capture = CaptureDevices::instance().openMicrophone(
        _index, [microphone = listening->microphone, receiver = std::move(receiver)](std::span<const float> samples) {
            const auto device = microphone.lock();
            if (!device)
                return;
            constexpr double neutralGain = 50;
            // Read anew for each block, so a changed gain is heard at once. Gain 100 gives factor
            // 2: 0.3 becomes 0.6, while 0.7 would be 1.4 and is cut to 1.
            const auto factor = static_cast<float>(device->settings.gain / neutralGain);
            std::vector<float> amplified(samples.begin(), samples.end());
            for (float& sample : amplified)
                sample = std::clamp(sample * factor, -1.0F, 1.0F);
            receiver(amplified);
        });
    dispatchEvent(activity, true);
    return listening;
}

}  // namespace aulivo

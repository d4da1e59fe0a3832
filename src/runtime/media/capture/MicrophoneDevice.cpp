/*
 * Finds microphones by their place in the current list and lets callers listen to them. Sound goes
 * from the hardware through the receiver in listen(), which applies the gain, and on to the
 * caller; loopback is one more such listener, which writes to a sound track. Whoever holds the
 * result of listen() keeps the hardware running.
 */
#include "runtime/media/capture/MicrophoneDevice.h"

#include "runtime/media/sound/SoundOutput.h"

namespace aulivo {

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

MicrophoneDevice::MicrophoneDevice(int index, QString name)
    : CaptureDevice(CaptureDevices::Kind::Microphone, index, std::move(name))
{
}

void MicrophoneDevice::setLoopback(bool isHeard)
{
    if (isHeard == loopback())
        return;
    // Ends the running session, if there is one, and with it the playing.
    _loopback.reset();
    if (!isHeard)
        return;
    const auto track = std::make_shared<SoundTrack>();
    SoundOutput::instance().add(track);
    _loopback = listen([track](std::span<const float> samples) {
        std::vector<float> both;
        both.reserve(samples.size() * SoundTrack::channels);
        // Repeats each sample for every channel: with two, 0.5 and -0.25 become 0.5, 0.5, -0.25,
        // -0.25.
        for (const float sample : samples)
            both.insert(both.end(), SoundTrack::channels, sample);
        track->write(both);
    });
}

std::shared_ptr<void> MicrophoneDevice::listen(CaptureDevices::SoundReceiver receiver)
{
    // The session comes first, so listeners hear of the activity before the hardware opens. Echo
    // cancelling is read just once, here.
    auto session = std::make_shared<Session>(share(this));
    session->capture = CaptureDevices::instance().openMicrophone(
        index(), echoCancelling && echoCancelling->mode == u"fullDuplex",
        [microphone = std::weak_ptr(share(this)), receiver = std::move(receiver)](std::span<const float> samples) {
            // A weak reference, since the device may hold this very session as its loopback and
            // would otherwise keep itself alive.
            const auto device = microphone.lock();
            if (!device)
                return;
            constexpr double neutralGain = 50;
            // Read anew for each block, so a changed gain is heard at once. Gain 100 doubles: 0.7
            // becomes 1.4 and is cut to 1.
            const auto factor = static_cast<float>(device->settings.gain / neutralGain);
            std::vector<float> amplified(samples.begin(), samples.end());
            for (float& sample : amplified)
                sample = std::clamp(sample * factor, -1.0F, 1.0F);
            receiver(amplified);
        });
    return session;
}

}  // namespace aulivo

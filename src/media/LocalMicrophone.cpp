/*
 * Chooses the one microphone in use and holds gain and loopback outside the device, since each
 * choice takes the place of the old device object. getMicrophone finishes the settings of the new
 * object before take and the CHANGE event hand it on. changeGain and setLoopback store their value
 * even when there is no microphone.
 */
#include "media/LocalMicrophone.h"

#include "app/localData/RememberedChoices.h"

namespace aulivo {

namespace {

// Outside the range of real gains, so that a remembered 0 still counts as one.
constexpr double noGain = -1;

MicrophoneDevice::EchoCancelling echoCancelling(bool isWanted)
{
    return {.echoPath = 128, .mode = isWanted ? u"fullDuplex"_s : u"speakerMute"_s};
}

}  // namespace

void LocalMicrophone::initialize()
{
    LocalDevice::initialize();
    _gain = MicrophoneSettings().gain;
}

std::shared_ptr<MicrophoneDevice> LocalMicrophone::getMicrophone(int index, bool keepQuality, bool useEchoCancel,
                                                                 bool isRestoreVolume)
{
    if (!isAcceptMic())
        return nullptr;
    // There is no early return for the index in use: setIsUseEchoCancel relies on getting another
    // device for the same index.
    tell(LocalMicrophoneEvent::WILL_CHANGE);
    std::shared_ptr<MicrophoneDevice> next;
    // Other machines take the echo cancelling device even if useEchoCancel is false, then in the
    // mode "speakerMute". They can be switched later through its options alone.
    if (canEchoCancel() && (!_isMobile || useEchoCancel))
        next = MicrophoneDevice::getEchoCancelling(index, echoCancelling(useEchoCancel));
    if (!next)
        next = MicrophoneDevice::get(index);
    if (!next)
        return microphone();
    RememberedChoices::setMicrophoneName(next->name());
    if (const auto previous = microphone()) {
        previous->setLoopback(false);
        if (keepQuality) {
            next->settings = previous->settings;
            next->setLoopback(_loopback);
        }
    }
    // This and the gain come after the copy of the old settings, which would overwrite them.
    next->settings.silenceLevel = 0;  // it always sends
    // With a gain of 50 here and 80 remembered, the new microphone gets 80 if isRestoreVolume is
    // set, else 50.
    if (const double gain = RememberedChoices::microphoneGain(); isRestoreVolume && gain != noGain)
        _gain = gain;
    next->settings.gain = _gain;
    take(next);
    tell(LocalMicrophoneEvent::CHANGE);
    return microphone();
}

std::shared_ptr<MicrophoneDevice> LocalMicrophone::getDefaultMicrophone(bool keepQuality, bool useEchoCancel,
                                                                        bool isRestoreVolume)
{
    return getMicrophone(indexOf(RememberedChoices::microphoneName()), keepQuality, useEchoCancel, isRestoreVolume);
}

void LocalMicrophone::setIsUseEchoCancel(bool isUsed)
{
    if (!microphone())
        return;
    constexpr bool keepQuality = true;
    constexpr bool isRestoreVolume = true;
    if (_isMobile)
        getMicrophone(index(), keepQuality, isUsed, isRestoreVolume);
    else
        microphone()->echoCancelling = echoCancelling(isUsed);
}

void LocalMicrophone::changeGain(double value, bool isEnabledSaveStatus)
{
    // Stored before the check, so a gain set without a microphone reaches the next one chosen, but
    // it isn't remembered.
    _gain = value;
    if (!microphone())
        return;
    if (isEnabledSaveStatus)
        RememberedChoices::setMicrophoneGain(value);
    microphone()->settings.gain = value;
}

int LocalMicrophone::rate() const
{
    return microphone() ? microphone()->settings.rate : 0;
}

void LocalMicrophone::setRate(int rate)
{
    if (microphone())
        microphone()->settings.rate = rate;
}

void LocalMicrophone::setLoopback(bool loopback)
{
    _loopback = loopback;
    if (microphone())
        microphone()->setLoopback(loopback);
}

}  // namespace aulivo

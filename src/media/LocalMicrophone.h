#pragma once

#include "media/LocalDevice.h"
#include "media/LocalMicrophoneEvent.h"

namespace aulivo {

/// The one microphone in use. Remembers which it was, and its gain.
class LocalMicrophone final : public LocalDevice<LocalMicrophone, MicrophoneDevice, LocalMicrophoneEvent> {
public:
    using LocalDevice::LocalDevice;

    /// The test says whether microphones may be opened; without one they may.
    static void setIsAcceptMicFunc(AcceptTest test) { getInstance()->_isAccepted = std::move(test); }
    [[nodiscard]] static bool isAcceptMic() { return getInstance()->_isAccepted(); }
    /// Phones and tablets cancel echo only on demand, all else wherever it can be had.
    static void setIsMobile(bool isMobile) { getInstance()->_isMobile = isMobile; }
    [[nodiscard]] static bool canEchoCancel() { return MicrophoneDevice::canCancelEcho(); }

    void initialize() override;

    [[nodiscard]] const std::shared_ptr<MicrophoneDevice>& microphone() const { return device(); }  ///< may be none

    /// Chooses the microphone of that index, always as a new object, and returns the chosen one: the last one when
    /// there is no such microphone, none when it may not be opened. The new one takes the old one's settings over.
    std::shared_ptr<MicrophoneDevice> getMicrophone(int index = DEFAULT_INDEX, bool keepQuality = true,
                                                    bool useEchoCancel = false, bool isRestoreVolume = false);
    /// The remembered one; nobody asks for it yet.
    std::shared_ptr<MicrophoneDevice> getDefaultMicrophone(bool keepQuality = true, bool useEchoCancel = false,
                                                           bool isRestoreVolume = false);

    void setIsUseEchoCancel(bool isUsed);
    [[nodiscard]] double gain() const { return _gain; }              ///< 0 to 100
    void changeGain(double value, bool isEnabledSaveStatus = true);  ///< also of microphones chosen later
    [[nodiscard]] int rate() const;                                  ///< kHz; 0 without microphone
    void setRate(int rate);
    [[nodiscard]] bool loopback() const { return _loopback; }
    void setLoopback(bool loopback);  ///< plays the own voice here; nobody asks for it yet

private:
    double _gain = MicrophoneSettings().gain;
    bool _isMobile = false;
    bool _loopback = false;
};

}  // namespace aulivo

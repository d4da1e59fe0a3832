#pragma once

#include <QStringList>

#include "runtime/media/capture/CaptureDevice.h"

namespace aulivo {

/// What can be set on a microphone. Changes take effect at once, also while it is being published.
struct MicrophoneSettings {
    double gain = 50;                              ///< 0 to 100; 50 leaves the sound as it comes
    int rate = 8;                                  ///< kHz
    QString codec = QStringLiteral("NellyMoser");  ///< or "Speex", which is always sent at 16 kHz
    int encodeQuality = 6;                         ///< of Speex, 0 to 10
    int framesPerPacket = 2;                       ///< of Speex

    // Stored only: every microphone always sends, and what the system's own sound processing does is left to it.
    double silenceLevel = 10;
    int silenceTimeoutMs = 2000;
    bool useEchoSuppression = false;
    bool enableVoiceActivityDetection = false;
    double noiseSuppressionLevel = -30;
    Value playbackSettings;
};

/// One microphone of the machine.
class MicrophoneDevice final : public CaptureDevice {
public:
    struct EchoCancelling {
        int echoPath = 128;
        QString mode;  ///< "fullDuplex" or "speakerMute"
    };

    [[nodiscard]] static bool isSupported();
    [[nodiscard]] static QStringList names();
    /// A new object each time; none when there is no such microphone.
    [[nodiscard]] static std::shared_ptr<MicrophoneDevice> get(int index = 0);
    [[nodiscard]] static bool canCancelEcho();
    /// None where the platform has none.
    [[nodiscard]] static std::shared_ptr<MicrophoneDevice> getEchoCancelling(int index, const EchoCancelling& options);
    [[nodiscard]] static QString permission();  ///< "granted", "unknown", anything else a refusal

    MicrophoneDevice(int index, QString name);

    MicrophoneSettings settings;
    std::optional<EchoCancelling> echoCancelling;

    [[nodiscard]] bool loopback() const { return _loopback != nullptr; }
    void setLoopback(bool isHeard);  ///< plays what it takes on this machine

    /// Starts the hardware; it runs while the result is held. Samples come with the gain applied.
    [[nodiscard]] std::shared_ptr<void> listen(CaptureDevices::SoundReceiver receiver);

private:
    std::shared_ptr<void> _loopback;
};

}  // namespace aulivo

#pragma once

#include <QStringList>
#include <functional>
#include <memory>
#include <span>
#include <vector>

namespace aulivo {

class VideoPicture;

struct CameraMode {
    int width = 160;
    int height = 120;
    double framesPerSecond = 15;

    friend bool operator==(const CameraMode&, const CameraMode&) = default;
};

/// The cameras and microphones of the machine, or those that a test puts in place.
class CaptureDevices {
public:
    enum class Kind { Camera, Microphone };
    struct Camera {
        QString name;
        QString position;  ///< "front", "back" or other
    };
    /// A running device: ends with this object.
    class Capture {
    public:
        virtual ~Capture() = default;
    };
    using PictureReceiver = std::function<void(std::shared_ptr<const VideoPicture>)>;
    using SoundReceiver = std::function<void(std::span<const float>)>;  ///< one channel, 44100 samples a second

    static constexpr int sampleRate = 44100;

    virtual ~CaptureDevices() = default;

    [[nodiscard]] virtual std::vector<Camera> cameras() = 0;
    [[nodiscard]] virtual QStringList microphones() = 0;
    /// The receivers run on the event thread. Pictures come in the size and at most at the rate of the mode.
    [[nodiscard]] virtual std::unique_ptr<Capture> openCamera(int index, const CameraMode& mode,
                                                              PictureReceiver receiver) = 0;
    /// Cancelling the echo takes out of its sound what this machine plays.
    [[nodiscard]] virtual std::unique_ptr<Capture> openMicrophone(int index, bool cancelsEcho,
                                                                  SoundReceiver receiver) = 0;

    [[nodiscard]] virtual QString permission(Kind kind) = 0;  ///< "granted", "unknown", anything else a refusal
    virtual void askPermission(Kind kind, std::function<void(const QString& permission)> answer) = 0;
    virtual void withdrawQuestion() {}   ///< nobody waits for the answer any more; systems take none of theirs back
    virtual void forgetPermissions() {}  ///< has all asked anew; nothing where the system keeps the answers
    [[nodiscard]] virtual bool canCancelEcho() = 0;

    static CaptureDevices& instance();  ///< the machine's own unless a test has set others
    static void setInstance(std::shared_ptr<CaptureDevices> devices);

    /// Asks the user in place of a system that doesn't. Dropping the result takes the question back.
    using Question = std::function<std::shared_ptr<void>(Kind kind, std::function<void(bool isAllowed)> onAnswer)>;
    static void setQuestion(Question question);  ///< without one nobody is asked, and nothing permitted

protected:
    [[nodiscard]] static const Question& question();
};

/// The machine's. Only a played device has synthetic ones where the machine has none.
[[nodiscard]] std::shared_ptr<CaptureDevices> makeSystemCaptureDevices();

}  // namespace aulivo

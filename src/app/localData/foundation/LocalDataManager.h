#pragma once

#include <optional>

#include "data/recording/OndemandStartPositionData.h"
#include "runtime/value/Value.h"

/// The devices and small choices that the client remembers, apart from its database. Failures are logged, never thrown:
/// what cannot be read is as if it had never been set.
namespace aulivo::foundation {

class LocalDataManager {
public:
    /// Takes a line for the service's log: its message and the detail behind it.
    using ErrorLog = std::function<void(const QString& message, const Value& detail)>;
    static void setErrorLog(ErrorLog log);  ///< none: the debug output

    [[nodiscard]] static std::optional<QString> cameraName();  ///< the camera opened last
    static void setCameraName(const QString& name);
    [[nodiscard]] static std::optional<QString> microphoneName();
    static void setMicrophoneName(const QString& name);
    [[nodiscard]] static double microphoneGain();  ///< -1: none was saved
    static void setMicrophoneGain(double gain);
    [[nodiscard]] static bool cameraAspectWide();  ///< 16:9 rather than 4:3
    static void setCameraAspectWide(bool isWide);

    [[nodiscard]] static std::optional<QString> lastLoginName();  ///< none after 30 seconds
    static void setLastLoginName(const QString& name);

    [[nodiscard]] static OndemandStartPositionData getResumePlayData(const QString& publicKey);
    static void setResumePlayTime(const QString& publicKey, int sceneIndex, int secTime);
};

}  // namespace aulivo::foundation

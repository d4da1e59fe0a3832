#pragma once

#include <functional>
#include <optional>

#include "data/recording/OndemandStartPositionData.h"
#include "runtime/value/Value.h"

/// The devices and small choices that the client remembers, apart from its database. Failures are logged, never thrown:
/// what cannot be read is as if it had never been set.
namespace aulivo::RememberedChoices {

/// Takes a line for the service's log: its message and the detail behind it.
using ErrorLog = std::function<void(const QString& message, const Value& detail)>;
void setErrorLog(ErrorLog log);  ///< none: the debug output

[[nodiscard]] std::optional<QString> cameraName();  ///< the camera opened last
void setCameraName(const QString& name);
[[nodiscard]] std::optional<QString> microphoneName();
void setMicrophoneName(const QString& name);
[[nodiscard]] double microphoneGain();  ///< -1: none was saved
void setMicrophoneGain(double gain);
[[nodiscard]] bool cameraAspectWide();  ///< 16:9 rather than 4:3
void setCameraAspectWide(bool isWide);

// Nobody asks for these yet.
[[nodiscard]] std::optional<QString> lastLoginName();  ///< none after 30 seconds
void setLastLoginName(const QString& name);
[[nodiscard]] OndemandStartPositionData getResumePlayData(const QString& publicKey);
void setResumePlayTime(const QString& publicKey, int sceneIndex, int secTime);

}  // namespace aulivo::RememberedChoices

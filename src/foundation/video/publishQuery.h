#pragma once

#include <QString>

namespace aulivo {

/// What stands behind the name of a stream that this device publishes: its codec, and the camera and microphone that
/// are chosen. Servers read it.
[[nodiscard]] QString publishQuery(const QString& videoCodec, double kbitPerSecond, double framesPerSecond,
                                   bool withMicrophone = true);

}  // namespace aulivo

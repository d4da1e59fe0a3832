#pragma once

/// How long, in seconds, a live stream may run behind or keep the user waiting before it counts as disturbed.
namespace aulivo::LiveStreamObserverConst {

constexpr double DEFAULT_MAX_DELAY_TIME = 13;
constexpr double DEFAULT_MAX_DELAY_TIME_NARROW = 1.5;
constexpr double DEFAULT_START_TIMEOUT = 13;

[[nodiscard]] double delayTime();             ///< beyond the buffer
[[nodiscard]] double maxDelayAudienceTime();  ///< altogether, for those who only watch
[[nodiscard]] double timeoutTime();

}  // namespace aulivo::LiveStreamObserverConst

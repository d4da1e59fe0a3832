/*
 * Reads the limits for delay and start from LiveDefine and falls back to the constants when
 * nothing usable is set.
 */
#include "net/video/LiveStreamObserverConst.h"

#include "data/settings/LiveDefine.h"
#include "net/video/LiveStreamManager.h"

namespace aulivo {

double LiveStreamObserverConst::delayTime()
{
    const auto define = LiveDefine::getInstance();
    // A missing LiveDefine gives 0, which is not truthy, so an unset limit and a limit of 0 both
    // end in the default of 13 seconds.
    const Value limit = define ? define->streamObserverDelayStreamingLimitSecondsThreshold() : 0;
    return limit.truth() ? limit.toNumber() : DEFAULT_MAX_DELAY_TIME;
}

double LiveStreamObserverConst::timeoutTime()
{
    const auto define = LiveDefine::getInstance();
    const Value limit = define ? define->streamObserverStartTimeoutStreamingLimitSecondsThreshold() : 0;
    return limit.truth() ? limit.toNumber() : DEFAULT_START_TIMEOUT;
}

double LiveStreamObserverConst::maxDelayAudienceTime()
{
    return delayTime() + LiveStreamManager::liveAudienceDefaultBufferTime();
}

}  // namespace aulivo

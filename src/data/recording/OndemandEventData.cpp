/*
 * Reads the code and time that all recorded events begin with.
 */
#include "data/recording/OndemandEventData.h"

#include "data/settings/OndemandDefine.h"
#include "runtime/value/Numbers.h"

namespace aulivo {

OndemandEventData::OndemandEventData(const Value& args) : eventType(args[0].toInt32())
{
    if (!args[1].isNothing())
        setEventTime(args[1]);
}

void OndemandEventData::setEventTime(const Value& recordedMs)
{
    const auto define = OndemandDefine::getInstance();
    // With a coefficient of 2, a recorded 1500 becomes 3000. While there is no OndemandDefine
    // instance, the time becomes 0.
    _eventTime = numbers::toInt32(recordedMs.toInt32() * (define ? define->stretchCoefficient() : 0));
}

}  // namespace aulivo

/*
 * Works out a stream's name and position for a recorded event.
 */
#include "data/recording/OndemandStreamEventData.h"

#include "data/recording/OndemandStreamData.h"
#include "runtime/value/Numbers.h"

namespace aulivo {

QString OndemandStreamEventData::streamName() const
{
    return fileName.isEmpty() ? QString() : OndemandStreamData::getStreamName(fileName);
}

double OndemandStreamEventData::getSeekPointSec(int timeMs) const
{
    // An event at 10000 with offset 5000 gives 7 seconds at time 12000; standing still, it remains
    // at 5.
    const double passedMs = standsStill() ? 0 : static_cast<double>(timeMs) - eventTime();
    return (passedMs + numbers::toInt32(offset)) / 1000;
}

}  // namespace aulivo

#include "data/recording/OndemandStreamEventData.h"

#include "runtime/value/Numbers.h"

namespace aulivo {

double OndemandStreamEventData::getSeekPointSec(int timeMs) const
{
    return (static_cast<double>(timeMs) - eventTime() + numbers::toInt32(offset)) / 1000;
}

}  // namespace aulivo

#include "runtime/time/Clock.h"

#include <algorithm>

#include "runtime/time/Schedule.h"
#include "runtime/value/Numbers.h"

namespace aulivo::clock {

std::int32_t uptimeMs()
{
    return std::max(1, numbers::toInt32(Schedule::instance().now()));
}

double epochMs()
{
    return Schedule::instance().epochMs();
}

}  // namespace aulivo::clock

#include "runtime/time/Clock.h"

#include <algorithm>

#include "runtime/time/Schedule.h"

namespace aulivo::clock {

std::int64_t uptimeMs()
{
    return std::max<std::int64_t>(1, static_cast<std::int64_t>(Schedule::instance().now()));
}

double epochMs()
{
    return Schedule::instance().epochMs();
}

}  // namespace aulivo::clock

#include "runtime/time/Clock.h"

#include <algorithm>

#include "runtime/time/Schedule.h"

namespace aulivo::clock {

double now()
{
    return Schedule::instance().now();
}

std::int64_t uptimeMs()
{
    return std::max<std::int64_t>(1, static_cast<std::int64_t>(now()));
}

double epochMs()
{
    return Schedule::instance().epochMs();
}

}  // namespace aulivo::clock

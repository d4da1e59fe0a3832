/*
 * Keeps one shared base, the server's time less the uptime, and adds the present uptime at each
 * reading.
 */
#include "core/TimeAdjuster.h"

#include "runtime/object/Singletons.h"
#include "runtime/time/Clock.h"

namespace aulivo::TimeAdjuster {
namespace {

struct Base {
    std::optional<Date> date;  // the server's time when the monotonic clock read 0
};

std::optional<Date>& base()
{
    return Singletons::get<Base>([] { return std::make_shared<Base>(); })->date;
}

}  // namespace

void setStandardTime(std::optional<Date> serverTime)
{
    // A server time of 100000 at uptime 4000 stores 96000; at uptime 5000 the reading is 101000.
    base() = serverTime ? std::optional(Date{serverTime->epochMs - clock::uptimeMs()}) : std::nullopt;
}

Date currentTime()
{
    if (!base())
        setStandardTime(Date{clock::epochMs()});
    return {base()->epochMs + clock::uptimeMs()};
}

}  // namespace aulivo::TimeAdjuster

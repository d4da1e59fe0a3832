#include "runtime/rtmp/SendLog.h"

#include "runtime/time/Schedule.h"

namespace aulivo {

void SendLog::note(std::int64_t bytes)
{
    _given += bytes;
    _waiting.push_back({_given, Schedule::instance().now()});
}

void SendLog::setWaiting(std::int64_t bytes)
{
    while (!_waiting.empty() && _waiting.front().end <= _given - bytes)
        _waiting.pop_front();
}

double SendLog::delayMs() const
{
    return _waiting.empty() ? 0 : Schedule::instance().now() - _waiting.front().givenAtMs;
}

}  // namespace aulivo

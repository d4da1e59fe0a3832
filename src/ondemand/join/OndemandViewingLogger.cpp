/*
 * Sends start and stop records over the streaming session if it is connected at that moment;
 * nothing is kept for later.
 */
#include "ondemand/join/OndemandViewingLogger.h"

#include <cmath>

#include "ondemand/join/OndemandServerConnectionManager.h"

namespace aulivo {
namespace {

void submit(const Value& record)
{
    const auto server = OndemandServerConnectionManager::streaming();
    if (server->isConnected())
        server->calling(u"callServerMethod"_s, {record});
}

}  // namespace

void OndemandViewingLogger::submitStartLog(double restMilliSecond, double scale)
{
    // Whole seconds, cut towards zero: 12999 becomes 12, while -400 would give -0, which adding
    // 0.0 makes 0.
    const double seconds = std::trunc(restMilliSecond / 1000) + 0.0;  // no -0
    submit(Value::record({{u"type"_s, u"start"_s}, {u"value"_s, seconds}, {u"scale"_s, scale}}));
}

void OndemandViewingLogger::submitPauseLog()
{
    submit(Value::record({{u"type"_s, u"stop"_s}}));
}

}  // namespace aulivo

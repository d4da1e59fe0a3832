/*
 * Puts the user ahead of a call's arguments and passes it to the current LogServers, or drops it
 * while the center server isn't connected.
 */
#include "clientAnalyzer/logs/centerServerLog.h"

#include "clientAnalyzer/logs/LogServers.h"
#include "clientAnalyzer/logs/LogUser.h"
#include "core/DebugTrace.h"
#include "data/settings/LiveDefine.h"

namespace aulivo::centerServerLog {

void call(const QString& method, std::vector<Value> arguments)
{
    const auto servers = LogServers::current();
    if (!servers->isConnectedCenterServer())
        return;  // before the first login there are no settings either
    // Arguments of {lines, false} go out as uid, seminarUserID, lines, false.
    arguments.insert(arguments.begin(), {LogUser::current()->uid(), LiveDefine::getInstance()->seminarUserID()});
    servers->callingCenterServer(method, arguments);
}

void trace([[maybe_unused]] const QString& line)
{
#ifndef NDEBUG
    DebugTrace::sendLog(line);
#endif
}

}  // namespace aulivo::centerServerLog

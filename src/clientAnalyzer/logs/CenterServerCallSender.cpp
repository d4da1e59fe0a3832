/*
 * Packs log lines into one list value and hands it to the center server as the first argument of a
 * single call.
 */
#include "clientAnalyzer/logs/CenterServerCallSender.h"

#include "clientAnalyzer/logs/centerServerLog.h"

namespace aulivo {

void CenterServerCallSender::callingCenterServer(const QString& method, const Lines& lines, std::vector<Value> further)
{
    if (lines.empty())
        return;
    Value sent = Value::list();
    for (const ErrorLogMessageData& line : lines)
        sent.append(line.getSendObject());
    // submitErrorLog() thus passes the list and then its flag; centerServerLog::call() later puts
    // the user ahead of both.
    further.insert(further.begin(), sent);
    centerServerLog::call(method, std::move(further));
}

void CenterServerCallSender::submitErrorLog(const Lines& messageList, bool isClientInfo)
{
    callingCenterServer(u"submitErrorLog"_s, messageList, {isClientInfo});
}

}  // namespace aulivo

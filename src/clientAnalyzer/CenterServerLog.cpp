/*
 * Keeps one session and sends calls to the center server through it, as long as there is a
 * connection.
 */
#include "clientAnalyzer/CenterServerLog.h"

#include "core/DebugTrace.h"
#include "data/LiveDefine.h"
#include "runtime/object/Singletons.h"

namespace aulivo::CenterServerLog {
namespace {

struct Session {
    std::shared_ptr<ILogServers> servers;
    std::shared_ptr<ILogUser> user;
};

Session& session()
{
    return *Singletons::get<Session>([] { return std::make_shared<Session>(); });
}

}  // namespace

void setSession(std::shared_ptr<ILogServers> servers, std::shared_ptr<ILogUser> user)
{
    session() = {std::move(servers), std::move(user)};
}

const std::shared_ptr<ILogServers>& servers()
{
    return session().servers;
}

bool isConnected()
{
    // The order matters: servers are null before setSession. LiveDefine must exist too, because
    // call reads the seminar user's id from it.
    return servers() && servers()->isConnectedCenterServer() && LiveDefine::getInstance();
}

void call(const QString& method, std::vector<Value> arguments)
{
    if (!isConnected())
        return;
    // An argument list of {5} goes out as the uid, the seminar user's id and 5.
    arguments.insert(arguments.begin(), {session().user->uid(), LiveDefine::getInstance()->seminarUserID()});
    servers()->callingCenterServer(method, arguments);
}

void trace([[maybe_unused]] const QString& line)
{
#ifndef NDEBUG
    DebugTrace::sendLog(line);
#endif
}

}  // namespace aulivo::CenterServerLog

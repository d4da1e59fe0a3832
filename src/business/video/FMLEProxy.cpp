/*
 * Carries requests about external encoders to their managing server and turns its answers and
 * calls into events. Each request passes through ask(), which sends it at once over a standing
 * line or queues it and starts the connection. didConnect() then empties the queue, while
 * didNotConnect() tries again up to a limit before it reports failure. _wasConnected tells the
 * loss of a working line from a refused attempt, so that one failure isn't handled twice.
 */
#include "business/video/FMLEProxy.h"

#include "business/video/FMLEProxyErrorEvent.h"
#include "business/video/FMLEProxyEvent.h"
#include "core/DebugTrace.h"
#include "data/ConnectLiveErrorEvent.h"
#include "data/ConnectLiveEvent.h"
#include "data/settings/LiveDefine.h"
#include "foundation/join/ConnectLiveFMLEManagerServerAction.h"

namespace aulivo {

using Failed = FMLEProxyErrorEvent;

void FMLEProxy::initialize()
{
    ComponentModel::initialize();
    _connectAction = make<ConnectLiveFMLEManagerServerAction>();
    // Listeners are attached before anything can call run(), so no outcome of a connection attempt
    // is missed.
    _connectAction->addEventListener(ConnectLiveEvent::DID_CONNECT_COMPLETE_ON_FMLE_MANAGER_SERVER,
                                     {this, &FMLEProxy::didConnect});
    _connectAction->addEventListener({ConnectLiveErrorEvent::DID_CONNECT_ERROR_ON_FMLE_MANAGER_SERVER,
                                      ConnectLiveErrorEvent::DID_PROTOCOL_ERROR_ON_FMLE_MANAGER_SERVER},
                                     {this, &FMLEProxy::didNotConnect});

    _server = LiveServerConnectionManager::getInstanceOf(ConnectionType::FMLE_MANAGER);
    _server->addEventListener(ConnectionManagerEvent::ILLEGAL_CLOSE, {this, &FMLEProxy::didClose});
    _server->addResultHandler(REMOTE_METHOD_REQUEST_FMLE_STATUS, {this, &FMLEProxy::statsReceived});
    // This server calls by name, past the entry that all others use.
    const auto calls = _server->connectionProxy()->netConnection()->client();
    // Each name the server may call is tied to the error type that listeners get. All five calls
    // are handled alike, except for that type.
    for (const auto& [method, type] :
         {std::pair(LOCAL_METHOD_CONNECTION_NOT_FOUND, Failed::DID_NOT_FOUND_CONNECTION_FROM_SPECIFIED_FMLE),
          {LOCAL_METHOD_ALREADY_PUBLISHING, Failed::DID_ERROR_ALREADY_PUBLISHING_FROM_SPECIFIED_FMLE},
          {LOCAL_METHOD_FAILED_CONNECTION, Failed::DID_FAILED_CONNECTION_FROM_SPECIFIED_FMLE},
          {LOCAL_METHOD_FAILED_UNPUBLISHING, Failed::DID_FAILED_UNPUBLISH_SPECIFIED_FMLE},
          {LOCAL_METHOD_DISPATCH_FMLE_EVENT, Failed::DID_ERROR_PUBLISHING_FROM_SPECIFIED_FMLE}}) {
        // The type is copied, since the list is gone when the server calls. The first argument
        // becomes the info of the event, a call without arguments gives null, and further
        // arguments are dropped.
        const auto tell = [this, type = type](const ConnectionProxy::Arguments& arguments) {
            dispatchEvent(make<Failed>(type, arguments.empty() ? Value(nullptr) : arguments.front()));
            return Value();
        };
        calls->set(method, Callback<Value(const ConnectionProxy::Arguments&)>(this, tell));
    }
}

void FMLEProxy::destroy()
{
    // Requests still waiting are dropped. Listening ends before the action and the server are
    // destroyed, so that closing the line isn't taken for a loss that calls for a new connection.
    _waiting.clear();
    stopListening();
    _connectAction->destroy();
    _server->destroy();
    LiveRoomModel::destroy();
}

// Requests

void FMLEProxy::requestFMLEStats()
{
    ask({REMOTE_METHOD_REQUEST_FMLE_STATUS, {LiveDefine::getInstance()->seminarId()}});
}

void FMLEProxy::publish(const QString& fmleId)
{
    // Encoders speak nothing else, however this client reaches the center server.
    const auto define = LiveDefine::getInstance();
    // 1935 is the usual port of RTMP. The seminar id ends the target and is also sent as an
    // argument of its own.
    const QString target = u"rtmp://%1:1935/%2/%3"_s.arg(LiveServerConnectionManager::center()->domain(),
                                                         define->centerApplicationName(), define->seminarId());
    DebugTrace::sendLog(u"[FMLEProxy] publish to "_s + target, {fmleId});
    ask({REMOTE_METHOD_ORDER_PUBLISH, {target, fmleId, define->seminarId()}});
}

void FMLEProxy::unpublish(const QString& fmleId)
{
    ask({REMOTE_METHOD_ORDER_UNPUBLISH, {fmleId}});
}

void FMLEProxy::ask(Request request)
{
    if (_server->isConnected())
        return _server->calling(request.method, request.arguments);
    // Queued before the action runs, so that the request is already there when didConnect()
    // empties the queue.
    _waiting.push_back(std::move(request));
    _connectAction->run();
}

void FMLEProxy::statsReceived(const ConnectionProxy::Answer& answer)
{
    // Listeners can rely on a list or a missing value: an error, or an answer of another kind, is
    // turned into the latter.
    const bool isList = !answer.isError && answer.value.isList();
    dispatchEvent(make<FMLEProxyEvent>(isList ? answer.value : Value()));
}

// The connection

void FMLEProxy::didConnect()
{
    _wasConnected = true;
    // A later loss of the line gets the full number of attempts again.
    _retries = 0;
    // The queue is taken out whole before the loop. ask() puts a request back into _waiting if the
    // line is gone again, which would upset a loop over that same vector.
    for (Request& request : std::exchange(_waiting, {}))
        ask(std::move(request));
}

void FMLEProxy::didNotConnect()
{
    // The count is compared before it is raised. With a limit of 3, failures one to three (counts
    // 0, 1, 2) each start a new attempt; the fourth finds 3 and is reported.
    if (_retries++ < RETRY_CONNECT_LIMIT)
        return _connectAction->run();
    _retries = 0;
    dispatchEvent(make<Failed>(Failed::DID_FAILED_CONNECTION_TO_FMLE_MANAGER));
}

/// Refused connections are closed, too: they count as failures already.
void FMLEProxy::didClose()
{
    // Only a line that had stood is connected again. The mark is cleared at the same time, so a
    // second close before the next success starts nothing.
    if (std::exchange(_wasConnected, false))
        _connectAction->run();
}

}  // namespace aulivo

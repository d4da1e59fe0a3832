/*
 * Joins a host's wishes, the tool's news and the center server. The first connect() fetches the
 * two singletons and registers the listeners; later calls just open the channel again. Requests go
 * out through the proxy if the status manager says that the tool is alive and in the right state,
 * otherwise refuse() dispatches an error. News comes back through the status manager, and a start
 * is reported to the center server before it is passed on.
 */
#include "business/sharing/LiveSkiro3ControlModel.h"

#include "business/sharing/LiveSkiro3ControlModelErrorEvent.h"
#include "business/sharing/Skiro3ApplicationStatusChangeEvent.h"
#include "business/sharing/Skiro3ControlProxy.h"
#include "business/sharing/Skiro3ControlProxyErrorEvent.h"
#include "business/sharing/Skiro3ControlProxySendMessageErrorEvent.h"
#include "business/sharing/Skiro3ControlProxySendMessageEvent.h"
#include "business/sharing/Skiro3ControlStatusManager.h"
#include "business/sharing/Skiro3ControlStatusManagerEvent.h"
#include "clientAnalyzer/logs/ClientEventLogger.h"
#include "data/LiveClientEventNames.h"
#include "data/SeminarSDKNotificationNames.h"
#include "net/LiveServerConnectionManager.h"
#include "runtime/object/Error.h"

namespace aulivo {

using Failed = Skiro3ControlProxyErrorEvent;
using Log = LiveClientEventNames;

void LiveSkiro3ControlModel::connect()
{
    if (!_controlProxy)
        listen();
    try {
        _controlProxy->connect();
    } catch (const Error& error) {
        // A taken name means that another client holds the channel; any other id is told as a
        // general failure. Text and id go along in both cases.
        const bool isTaken = error.id() == LocalChannel::NAME_IS_TAKEN;
        dispatchEvent(make<Failed>(
            isTaken ? Failed::DID_ERROR_ALREADY_CONNECTED_BY_OTHER_CLIENT : Failed::DID_ERROR_CONNECT_TO_SHARING,
            error.message(), error.id()));
    }
}

void LiveSkiro3ControlModel::listen()
{
    using KeepAlive = Skiro3ControlStatusManagerEvent;
    _statusManager = Skiro3ControlStatusManager::getInstance();
    _statusManager->addEventListener({KeepAlive::DID_SUCCESS_KEEP_ALIVE, KeepAlive::DID_FAIL_KEEP_ALIVE},
                                     {this, &LiveSkiro3ControlModel::passOn});
    _statusManager->addEventListener(Skiro3ApplicationStatusChangeEvent::DID_CHANGE,
                                     {this, &LiveSkiro3ControlModel::statusChanged});

    _controlProxy = Skiro3ControlProxy::getInstance();
    _controlProxy->addEventListener(Skiro3ControlProxySendMessageEvent::DID_SEND_MESSAGE,
                                    {this, &LiveSkiro3ControlModel::passOn});
    _controlProxy->addEventListener({ErrorEvent::asyncError, ErrorEvent::securityError},
                                    {this, &LiveSkiro3ControlModel::reportChannelError});
    // The list lives no longer than the loop, so each handler keeps its own copy of the log line.
    for (const auto& [type, line] :
         {std::pair(Failed::DID_ERROR_SHOW_CAPTURE_FRAME, Log::WARNING_SKIRO3_FAILED_CREATE_FRAME),
          {Failed::DID_ERROR_CREATE_SHARING_SETTINGS, Log::WARNING_SKIRO3_FAILED_CREATE_SETTINGS},
          {Skiro3ControlProxySendMessageErrorEvent::DID_FAILED_SENDING_MESSAGE,
           Log::WARNING_SKIRO3_FAILED_SENDING_MESSAGE}})
        _controlProxy->addEventListener(type, {this, [line = line] { ClientEventLogger::submit(line); }});

    // Later the center server could no longer be told.
    defaultCenter()->addObserver({this, [this] { stop(); }}, SeminarSDKNotificationNames::nWillDisconnectSeminar);
}

// What hosts ask for

void LiveSkiro3ControlModel::showCaptureFrame(const CaptureFrame& frame)
{
    // A failed connect() has dispatched its own event by now, and the test below still decides
    // whether refuse() adds a second one.
    connect();
    if (keepAlive() && isTerminalSharingSending())
        _controlProxy->showCaptureFrame(frame);
    else
        refuse();
}

void LiveSkiro3ControlModel::stop()
{
    // In any other state the call ends without an error event. Passing this test also means that
    // listen() has run, because status() is TERMINATED without a manager; so _controlProxy is set
    // below.
    if (!isRunningSharingSending())
        return;
    if (!keepAlive())
        return refuse();
    tellOfSharing(false);
    _controlProxy->stop();
}

void LiveSkiro3ControlModel::refuse()
{
    dispatchEvent(make<LiveSkiro3ControlModelErrorEvent>());
}

/// Not of a sharing that an earlier client has begun: its key is unknown here.
void LiveSkiro3ControlModel::tellOfSharing(bool isSharing) const
{
    const QString key = _controlProxy->sharingKey();
    if (!key.isEmpty())
        tellCenter(u"setSkiro3Client"_s, {Value::record({{u"sharingKey"_s, key}, {u"mode"_s, isSharing}})});
}

// What the tool does

QString LiveSkiro3ControlModel::status() const
{
    // Before the first connect the tool counts as ended, but keepAlive() is false then.
    return _statusManager ? _statusManager->status() : Skiro3Status::TERMINATED;
}

bool LiveSkiro3ControlModel::keepAlive() const
{
    return _statusManager && _statusManager->keepAlive();
}

void LiveSkiro3ControlModel::statusChanged(Skiro3ApplicationStatusChangeEvent& event)
{
    // The manager drops repeats of a status, so the center server hears of each start once.
    if (event.status() == Skiro3Status::STARTED)
        tellOfSharing(true);
    passOn(event);
}

void LiveSkiro3ControlModel::passOn(Event& event)
{
    dispatchEvent(share(&event));
}

void LiveSkiro3ControlModel::reportChannelError(ErrorEvent& event)
{
    // With id 7 and text "closed" the logged detail is "(7)closed".
    const QString& line =
        event.type() == ErrorEvent::asyncError ? Log::WARNING_SKIRO3_ASYNC_ERROR : Log::WARNING_SKIRO3_SECURITY_ERROR;
    ClientEventLogger::submit(line, u"(%1)%2"_s.arg(event.id()).arg(event.text()));
}

}  // namespace aulivo

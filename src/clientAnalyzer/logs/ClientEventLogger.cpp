/*
 * Feeds errors and user operations into the analyzers' pool and sends two other reports straight
 * to the center server. initialize() creates the collectors and starts them together with their
 * senders, so what is submitted leaves with a later run of the matching sender. The relay and
 * streaming reports bypass the pool and go out only while the center server is connected. A
 * separate lookup turns connection events into text for a log line.
 */
#include "clientAnalyzer/logs/ClientEventLogger.h"

#include <QRegularExpression>

#include "clientAnalyzer/ClientAnalyzerManager.h"
#include "clientAnalyzer/logs/ErrorCollector.h"
#include "clientAnalyzer/logs/ErrorLogSender.h"
#include "clientAnalyzer/logs/LogServers.h"
#include "clientAnalyzer/logs/OperationLogCollector.h"
#include "clientAnalyzer/logs/OperationLogSender.h"
#include "clientAnalyzer/logs/centerServerLog.h"
#include "core/ConnectionManagerEvent.h"
#include "data/ConnectLiveErrorEvent.h"
#include "data/ConnectionType.h"
#include "data/LiveServerConnectionErrorReason.h"

namespace aulivo {
namespace {

using Reason = LiveServerConnectionErrorReason;

void trace(const QString& text)
{
    centerServerLog::trace(u"[ClientEventLogger] "_s + text);
}

QString descriptionOf(std::uint32_t reason)
{
    // Built on first use and shared by later calls. A reason that isn't listed gives an empty
    // string, the default of QHash::value().
    static const QHash<std::uint32_t, QString> descriptions = {
        {Reason::ERROR_CALL_FAILED, u"NetConnection.Call.Failed"_s},
        {Reason::ERROR_CONNECT_FAILED, u"NetConnection.Connect.Failed"_s},
        {Reason::ERROR_INVALID_APP, u"NetConnection.Connect.InvalidApp"_s},
        {Reason::ERROR_REJECTED, u"NetConnection.Connect.Rejected"_s},
        {Reason::ERROR_REJECTED_ALREADY_END_SEMINAR,
         u"NetConnection.Connect.Rejected : This seminar has already ended."_s},
        {Reason::ERROR_REJECTED_FULL, u"NetConnection.Connect.Rejected : This seminar is full."_s},
        {Reason::ERROR_REJECTED_INVALID_USERNAME, u"NetConnection.Connect.Rejected : User name has been duplicated."_s},
        {Reason::ERROR_REJECTED_LICENSE_LIMIT,
         u"NetConnection.Connect.Rejected : Number of connections has reached the upper limit of the license."_s},
        {Reason::ERROR_SHUT_DOWN, u"NetConnection.Connect.AppShutdown"_s},
    };
    return descriptions.value(reason);
}

QString labelOf(std::uint32_t connectionId)
{
    // Each label brings its own separator, so it can stand right behind a message; an unlisted id
    // adds nothing.
    static const QHash<std::uint32_t, QString> labels = {{ConnectionType::CENTER, u" : Center"_s},
                                                         {ConnectionType::STREAMING, u" : Streaming"_s},
                                                         {ConnectionType::WHITEBOARD, u" : Whiteboard"_s},
                                                         {ConnectionType::RELAY, u" : Relay"_s}};
    return labels.value(connectionId);
}

}  // namespace

void ClientEventLogger::initialize()
{
    // The collectors are kept because submit() and submitOperation() write to them later. The
    // senders need no member, since nothing here calls them again.
    _errorCollector = make<ErrorCollector>();
    _operationCollector = make<OperationLogCollector>();
    ClientAnalyzerManager::startCollect(_errorCollector);
    ClientAnalyzerManager::startSend(make<ErrorLogSender>());
    ClientAnalyzerManager::startCollect(_operationCollector);
    ClientAnalyzerManager::startSend(make<OperationLogSender>());
}

void ClientEventLogger::submit(const QString& message, const Value& data, bool mustSend)
{
    // Only pools the error. With mustSend, which is the default here but not in the collector,
    // ErrorAnalyzer keeps it even when more than ten are waiting.
    getInstance()->_errorCollector->noticeError(message, data, mustSend);
}

void ClientEventLogger::submitOperation(const QString& type, const QString& data)
{
    getInstance()->_operationCollector->recordOperate(type, data);
}

void ClientEventLogger::sendRelayServerLog(std::uint32_t relayServerType)
{
    const auto servers = LogServers::current();
    // call() checks this too; checking here as well keeps the trace from showing a report that
    // isn't sent.
    if (!servers->isConnectedCenterServer())
        return;
    // Captures scheme, host and port, and needs a slash behind them. With :1935 after the host the
    // port is 1935, without it the port is empty. A URI that doesn't match leaves all three empty,
    // and the report still goes out.
    static const QRegularExpression address(u"^(\\w+)://([^:/]+)(?::(\\d+))?/"_s);
    const auto relay = address.match(servers->relayUri());
    const QString protocol = relay.captured(1);
    const QString port = relay.captured(3);
    const QString identifiedIp = servers->relayIdentifiedIp();
    // The identified IP replaces only the host; protocol and port still come from the URI.
    const QString host = identifiedIp.isEmpty() ? relay.captured(2) : identifiedIp;
    trace(u"submitRelayServerUserLog : "_s + protocol + u',' + host + u',' + port);
    centerServerLog::call(u"submitRelayServerUserLog"_s, {relayServerType, host, protocol, port});
}

void ClientEventLogger::noticeStreamingTrouble(const QString& streamName, int type, const Value& timeChanging)
{
    if (!LogServers::current()->isConnectedCenterServer())
        return;
    // The labels serve the trace alone, while the center server gets the number. An unlisted type
    // is sent as well, just without a label in the trace.
    static const QHash<int, QString> labels = {{STREAMING_DELAY, u"Delay"_s}, {DONOT_WORK_REFRESH, u"EFO"_s}};
    trace(u"noticeStreamingTrouble : "_s + labels.value(type) + u" streamName : "_s + streamName);
    centerServerLog::call(u"noticeStreamingTrouble"_s, {type, streamName, timeChanging});
}

QString ClientEventLogger::getEventDescription(const Event& event)
{
    // A failed connect is described by its reason alone and never gets a connection label.
    if (const auto* failure = dynamic_cast<const ConnectLiveErrorEvent*>(&event))
        return descriptionOf(failure->reason());
    static const QStringList troubles = {ConnectionManagerEvent::ASYNC_ERROR, ConnectionManagerEvent::IO_ERROR,
                                         ConnectionManagerEvent::PING_OUT};
    // Both the class and the type must fit, so other events of the connection manager give an
    // empty string. The label depends on the event's target: a PING_OUT from the relay connection
    // gives " : Relay".
    const bool isTrouble = dynamic_cast<const ConnectionManagerEvent*>(&event) && troubles.contains(event.type());
    return isTrouble ? labelOf(LogServers::current()->connectionId(event.target())) : QString();
}

}  // namespace aulivo

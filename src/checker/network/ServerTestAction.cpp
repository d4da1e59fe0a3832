/*
 * Opens the connection that a derived test measures over and turns what comes of it into
 * connected(), connectionFailed() or, when no answer comes in time, a report without a rank.
 */
#include "checker/network/ServerTestAction.h"

#include "net/probeClient.h"
#include "runtime/rtmp/StatusEvent.h"

namespace aulivo {

void ServerTestAction::connect(const QString& url)
{
    _connection = make<RtmpConnection>();
    _connection->setClient(probeClient());
    _connection->setObjectEncoding(AmfVersion::Amf0);
    _connection->addEventListener(StatusEvent::netStatus, {this, &ServerTestAction::statusReceived});
    _connection->connect(url);
    connectTimeoutTimer()->start();
}

void ServerTestAction::statusReceived(const StatusEvent& event)
{
    // Anything but success counts as a failure, even long after the connect, so derived tests must
    // tell the two cases apart.
    connectTimeoutTimer()->stop();
    if (event.code() == u"NetConnection.Connect.Success")
        connected();
    else
        connectionFailed();
}

void ServerTestAction::reportNoTest(const QString& cause)
{
    report(CheckerUtil::RANK_NO_TEST, {CheckerUtil::getNgCauseStrFromCausePrefix(cause)});
}

void ServerTestAction::destroy()
{
    CheckerCommonTestAction::destroy();
    // Emptied before the close, so connection() gives none meanwhile.
    if (const auto connection = std::exchange(_connection, nullptr))
        connection->close();
}

}  // namespace aulivo

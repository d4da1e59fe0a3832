#include "checker/network/ServerTestAction.h"

#include "runtime/rtmp/StatusEvent.h"

namespace aulivo {

void ServerTestAction::connect(const QString& url)
{
    _connection = make<RtmpConnection>();
    const auto ignore = [](const std::vector<Value>&) { return Value(); };
    _connection->client()->set(u"onBWCheck"_s, [](const std::vector<Value>&) { return 0; });
    _connection->client()->set(u"onBWDone"_s, ignore);
    _connection->client()->set(u"close"_s, ignore);
    _connection->setObjectEncoding(AmfVersion::Amf0);
    _connection->addEventListener(StatusEvent::netStatus, {this, &ServerTestAction::statusReceived});
    _connection->connect(url);
    connectTimeoutTimer()->start();
}

void ServerTestAction::disconnect()
{
    connectTimeoutTimer()->stop();
    const auto connection = std::exchange(_connection, nullptr);
    if (!connection)
        return;
    connection->removeEventListenersOf(this);
    connection->close();
}

void ServerTestAction::statusReceived(const StatusEvent& event)
{
    connectTimeoutTimer()->stop();
    if (event.code() == u"NetConnection.Connect.Success")
        connected();
    else
        connectionFailed();
}

void ServerTestAction::destroy()
{
    disconnect();
    CheckerCommonTestAction::destroy();
}

}  // namespace aulivo

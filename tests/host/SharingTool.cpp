/*
 * Takes the part of the desktop sharing tool, which the client talks to over a local connection. A
 * request to share makes it connect to the server named in the settings; once connected, it
 * publishes a test movie in place of a desktop. The movie's messages go through send into the
 * channel, and the client is told of each stage. The connection, channel and movie belong
 * together, and hangUp drops them before a new start and on stopping.
 */
#include "host/SharingTool.h"

#include "business/sharing/Skiro3ControlProxy.h"
#include "business/sharing/Skiro3Status.h"
#include "runtime/amf/AmfReader.h"
#include "runtime/rtmp/StatusEvent.h"

namespace aulivo::testing {
namespace {

const QString& client = Skiro3ControlProxy::OWN_CONNECTION;

}  // namespace

void SharingTool::initialize()
{
    _client = make<LocalConnectionProxy>(Skiro3ControlProxy::TOOL_CONNECTION);
    _client->setLocalConnectionMethod("showCaptureFrame2", {this, &SharingTool::showCaptureFrame});
    _client->setLocalConnectionMethod("stopSharing", {this, &SharingTool::stopSharing});
    // Pings the client again and again, whether or not a desktop is being shared.
    _ping->addEventListener(Timer::timer, {this, [this] { _client->send(client, "ping"); }});
    _ping->start();
}

void SharingTool::tell(const QString& status)
{
    _client->send(client, "sharingStatus", {status, "", "", ""});
}

// Needs two arguments: a record with the publishSettings, and the list for connecting to the
// server. With fewer, at() throws. The acceptance is told first, as STARTED comes only when the
// server has answered.
Value SharingTool::showCaptureFrame(const std::vector<Value>& arguments)
{
    tell(Skiro3Status::START_ACCEPT);
    publish(arguments.at(0)["publishSettings"], arguments.at(1));
    return true;
}

void SharingTool::publish(const Value& settings, const Value& connectArguments)
{
    // The size of the picture is taken from the list for the server: width at index 5, height at
    // 6.
    constexpr int widthAt = 5;
    const service::TestMovie picture{.width = connectArguments[widthAt].toInt32(),
                                     .height = connectArguments[widthAt + 1].toInt32(),
                                     .framesPerSecond = settings["framerate"].toInt32(),
                                     .audioCodec = {},
                                     .title = "Shared desktop"};
    hangUp();  // what the last server may have left
    _connection = make<RtmpConnection>();
    const auto arguments = connectArguments.items();
    _connection->connect(settings["serverUrl"].toText(), {arguments.begin(), arguments.end()});
    // Works on copies of the settings and the picture, as the call is long over when the server
    // answers.
    _connection->addEventListener(StatusEvent::netStatus,
                                  {this, [=, this] {
                                       // A status may come more than once or after hanging up. An
                                       // open channel means that publishing has begun, so it
                                       // happens once for each connection.
                                       if (!_connection || !_connection->isConnected() || _channel)
                                           return;
                                       _channel = _connection->openChannel();
                                       _channel->sendCommand("publish", {settings["streamName"], "live"});
                                       // The movie starts only after the channel exists and
                                       // publish was sent, because send uses the channel without a
                                       // check.
                                       _desktop = make<service::MovieLoop>(
                                           picture, [this](const RtmpMessage& message) { send(message); });
                                       tell(Skiro3Status::STARTED);
                                   }});
}

void SharingTool::send(const RtmpMessage& message) const
{
    // Data is unpacked into its values, since sendData takes those; sound and pictures go on as
    // bytes with their timestamp.
    if (message.type == RtmpMessage::Type::DataAmf0)
        _channel->sendData(AmfReader(message.body, AmfVersion::Amf0).readAll());
    else
        _channel->sendMedia(message.type, message.timestamp, message.body);
}

Value SharingTool::stopSharing(const std::vector<Value>& /*arguments*/)
{
    tell(Skiro3Status::STOPPING);
    hangUp();
    tell(Skiro3Status::TERMINATED);
    return {};
}

void SharingTool::hangUp()
{
    // The movie goes first, as it sends through the channel, and the channel goes before its
    // connection. Does no harm when nothing is open.
    _desktop = nullptr;
    _channel = nullptr;
    _connection = nullptr;
}

}  // namespace aulivo::testing

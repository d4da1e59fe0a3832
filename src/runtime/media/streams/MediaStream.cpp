/*
 * Turns what happens on a message channel into events: a status from the server and the loss of
 * the connection both go out as a StatusEvent. The channel's handlers are set in initialize(), and
 * the destructor closes the channel.
 */
#include "runtime/media/streams/MediaStream.h"

#include "runtime/rtmp/RtmpConnection.h"
#include "runtime/rtmp/StatusEvent.h"

namespace aulivo {

// The channel is opened through the member, as the parameter has been moved from by then; this
// needs _connection to be declared before _channel.
MediaStream::MediaStream(std::shared_ptr<RtmpConnection> connection)
    : _connection(std::move(connection)), _channel(_connection->openChannel())
{
}

// Here connection() returns a null pointer.
MediaStream::MediaStream(std::shared_ptr<MessageChannel> channel) : _channel(std::move(channel)) {}

MediaStream::~MediaStream()
{
    _channel->close();
}

void MediaStream::initialize()
{
    EventSource::initialize();
    _channel->onStatus = {this, &MediaStream::statusReceived};
    _channel->onClosed = {this, &MediaStream::connectionClosed};
}

void MediaStream::send(const QString& name, std::vector<Value> arguments)
{
    arguments.insert(arguments.begin(), name);
    _channel->sendData(arguments);
}

void MediaStream::report(const char* code)
{
    dispatchEvent(make<StatusEvent>(Value::record({{u"level"_s, u"status"_s}, {u"code"_s, code}})));
}

void MediaStream::statusReceived(const Value& info)
{
    dispatchEvent(make<StatusEvent>(info));
}

void MediaStream::connectionClosed()
{
    report("NetConnection.Connect.Closed");
}

}  // namespace aulivo

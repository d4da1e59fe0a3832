/*
 * Plays the streams on which servers broadcast messages, one for each connection type, in a list
 * shared through Singletons. getCommunicationStream() finds or makes a stream, and initialize()
 * starts it. From then on ping() keeps it alive through a timer, onMulticast() hands messages to
 * the client, and status events are passed on to listeners. disposeStream() and emptyStreams()
 * take streams out of the list before closing them.
 */
#include "net/LiveCommunicationStream.h"

#include "core/StringUtil.h"
#include "data/LiveClientEventNames.h"
#include "data/settings/LiveDefine.h"
#include "net/LiveSession.h"
#include "net/video/LiveStreamManager.h"
#include "runtime/object/Error.h"
#include "runtime/object/Singletons.h"

namespace aulivo {
namespace {

using Streams = std::vector<std::shared_ptr<LiveCommunicationStream>>;

Streams& streams()
{
    return *Singletons::get<Streams>([] { return std::make_shared<Streams>(); });
}

/// Servers drop those who are silent for too long; too many pings would flood them.
double pingIntervalMs()
{
    constexpr double usual = 30;
    constexpr double shortest = 1;
    const auto define = LiveDefine::getInstance();
    const Value seconds = define ? define->communicationstreamPingIntervalSeconds() : 0;
    // An unset or zero setting gives 30000 ms, 0.2 is raised to 1000 ms, and 45 gives 45000 ms.
    return 1000 * (seconds.truth() ? std::max(seconds.toNumber(), shortest) : usual);
}

}  // namespace

std::shared_ptr<LiveCommunicationStream> LiveCommunicationStream::getCommunicationStream(std::uint32_t type,
                                                                                         const QString& name)
{
    // The type alone decides: when its stream exists, the name is ignored and may be empty. Only a
    // new one needs a name.
    if (const auto found = std::ranges::find(streams(), type, &LiveCommunicationStream::type); found != streams().end())
        return *found;
    if (name.isEmpty())
        throw Error(u"CommunicationStream invalid arguments="_s + QString::number(type));
    streams().push_back(make<LiveCommunicationStream>(Key(), type, name));
    return streams().back();
}

void LiveCommunicationStream::disposeStream(std::uint32_t type)
{
    const auto found = std::ranges::find(streams(), type, &LiveCommunicationStream::type);
    if (found == streams().end())
        return;
    // This copy keeps the stream alive once it is erased from the list, until destory() is done.
    const auto stream = *found;
    streams().erase(found);
    if (const auto client = stream->client())
        client->destroy();
    stream->destory();
}

void LiveCommunicationStream::emptyStreams()
{
    // The list is emptied first, so the loop runs over its own copy. Unlike in disposeStream(),
    // the clients aren't destroyed.
    for (const auto& stream : std::exchange(streams(), {}))
        stream->destory();
}

void LiveCommunicationStream::initialize()
{
    _pingTimer->addEventListener(Timer::timer, {this, &LiveCommunicationStream::ping});
    play();
}

void LiveCommunicationStream::play()
{
    _stream = LiveStreamManager::getInstance()->createStreamByConnectionType(_type);
    // Without a stream no ping is sent and the timer stays off; renewStream() can try again.
    if (!_stream)
        return;
    _stream->addEventListener(StatusEvent::netStatus, {this, &LiveCommunicationStream::statusReceived});
    const Callback<Value(const std::vector<Value>&)> onMulticast = {this, &LiveCommunicationStream::onMulticast};
    _stream->client()->set(u"onMulticast"_s, onMulticast);
    _stream->play(_name);
    // The first ping goes out at once and starts the timer for the next.
    ping();
}

void LiveCommunicationStream::renewStream()
{
    destory();
    play();
}

void LiveCommunicationStream::destory()
{
    // Must come before the stream is given up, as ping() uses _stream without checking it.
    _pingTimer->stop();
    if (const auto stream = std::exchange(_stream, nullptr))
        LiveStreamManager::getInstance()->close(stream);
}

std::optional<StreamStatistics> LiveCommunicationStream::streamInfo() const
{
    return _stream ? _stream->statistics() : std::nullopt;
}

Value LiveCommunicationStream::onMulticast(const std::vector<Value>& arguments)
{
    if (const auto client = _client; client && !arguments.empty())
        client->onMulticast(arguments.front());
    return {};
}

void LiveCommunicationStream::ping()
{
    _stream->send(u"ping"_s, {});
    // Read anew with each ping, so a changed setting counts from the next one on.
    _pingTimer->setDelay(pingIntervalMs());
    _pingTimer->start();
}

void LiveCommunicationStream::statusReceived(StatusEvent& event)
{
    static const QStringList logged = {
        u"NetStream.Play.Start"_s,          u"NetStream.Play.Failed"_s,          u"NetStream.Failed"_s,
        u"NetStream.Play.StreamNotFound"_s, u"NetStream.Play.UnpublishNotify"_s, u"NetStream.Play.Stop"_s,
    };
    // Only these codes are reported to the session, while listeners get a clone of every status
    // event.
    if (logged.contains(event.code()))
        LiveSession::current()->submit(
            StringUtil::substitute(LiveClientEventNames::COM_STREAM_NET_STATUS_EVENT, {_type, event.code()}));
    dispatchEvent(event.clone());
}

}  // namespace aulivo

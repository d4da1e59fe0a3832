/*
 * Makes play and publish streams on the connection that suits the user's part in the seminar, and
 * keeps each with its server in _streams until it is closed. Creation goes through create(), which
 * announces a failure and listens for the stream's own close. The same list answers how long a
 * connection has been silent and whether anything is still being played. Buffer times come from
 * LiveDefine and are longer for those who only watch. When the seminar is about to be left, the
 * streams still listed are closed.
 */
#include "net/video/LiveStreamManager.h"

#include <algorithm>

#include "core/NotificationCenter.h"
#include "data/SeminarSDKNotificationNames.h"
#include "data/settings/LiveDefine.h"
#include "net/LiveSession.h"
#include "net/relay/LiveRelayConfiguration.h"
#include "net/video/DynamicStreamItemCreator.h"
#include "net/video/IDynamicStream.h"
#include "net/video/LiveStreamObserverConst.h"
#include "net/video/StreamingConsts.h"
#include "runtime/media/streams/PlayStream.h"
#include "runtime/media/streams/PublishStream.h"
#include "runtime/time/Clock.h"

namespace aulivo {

void LiveStreamManager::initialize()
{
    NotificationCenter::getDefaultCenter()->addObserver({this, &LiveStreamManager::onWillDisconnectSeminar},
                                                        SeminarSDKNotificationNames::nWillDisconnectSeminar);
}

// Making streams

std::shared_ptr<PlayStream> LiveStreamManager::createDownStream(bool movie, bool needAdjustedBuffer)
{
    const auto stream = createStreamByConnectionType(movie ? ConnectionType::MOVIE : connectionForWatching());
    if (stream)
        setBufferTime(*stream, needAdjustedBuffer ? liveAdjustedBufferTime() : liveBufferTime());
    return stream;
}

std::shared_ptr<PlayStream> LiveStreamManager::createDynamicDownStream(std::optional<std::uint32_t> index)
{
    // The playlist is built inside the factory, so the Error that DynamicStreamItemCreator throws
    // without an initialized LiveDefine can only come up when the server is connected.
    const auto stream = create(connectionForWatching(), [](ConnectionProxy& proxy) {
        return proxy.createDynamicStream(DynamicStreamItemCreator::create());
    });
    if (!stream)
        return nullptr;
    setBufferTime(*stream, liveAdjustedBufferTime());
    // A cast to a reference throws std::bad_cast if the proxy should deliver a stream that is no
    // IDynamicStream.
    auto& bitrates = dynamic_cast<IDynamicStream&>(*stream);
    const bool isAudience = LiveSession::current()->myUser()->asAudience();
    bitrates.setSwitchable(isAudience);
    // A wished index counts for the audience only; others get the lowest entry and, not being
    // switchable, stay there.
    bitrates.setStreamIndex(isAudience ? index.value_or(bitrates.highestIndex()) : bitrates.lowestIndex());
    return stream;
}

std::shared_ptr<PublishStream> LiveStreamManager::createUpStream()
{
    return create(ConnectionType::STREAMING, &ConnectionProxy::createPublishStream);
}

std::shared_ptr<PlayStream> LiveStreamManager::createStreamByConnectionType(std::uint32_t type)
{
    return create(type, &ConnectionProxy::createStream);
}

template <class Factory>
std::invoke_result_t<Factory, ConnectionProxy&> LiveStreamManager::create(std::uint32_t type, Factory factory)
{
    const auto server = LiveServerConnectionManager::getInstanceOf(type);
    // std::invoke takes both pointers to ConnectionProxy's methods and lambdas. A factory that
    // returns null is reported below just like a connection that is down.
    const auto stream = server->isConnected() ? std::invoke(factory, *server->connectionProxy()) : nullptr;
    if (!stream) {
        dispatchEvent(DID_ERROR_CREATION_WHILE_DISCONNECT, type);
        return nullptr;
    }
    stream->addEventListener(StatusEvent::netStatus, {this, &LiveStreamManager::statusReceived});
    // The server is kept beside the stream because later questions go by connection, and
    // connectionForWatching() may have another answer by then.
    _streams.push_back({stream, server});
    return stream;
}

std::uint32_t LiveStreamManager::connectionForWatching()
{
    const auto user = LiveSession::current()->myUser();
    // Hosts get the streaming server whatever its state. A speaker gets it only while it is
    // connected and not hanging, and otherwise falls back to the relay.
    const bool hasTheFloor =
        user->isSpeaker() && LiveServerConnectionManager::streaming()->isConnected() && !getInstance()->_streamingHangs;
    return user->asHost() || hasTheFloor ? ConnectionType::STREAMING : ConnectionType::RELAY;
}

bool LiveStreamManager::watchesOverCdn()
{
    return connectionForWatching() == ConnectionType::RELAY && LiveRelayConfiguration::getInstance()->useAkamai();
}

void LiveStreamManager::setStreamingHangs(bool hangs)
{
    // std::exchange returns the old value, so the event goes out only on a real change.
    if (std::exchange(_streamingHangs, hangs) != hangs)
        dispatchEvent(DID_CHANGE_STREAMING_HANGS);
}

/// Streams may be started anew meanwhile, again and again. What they are greeted with ends no silence.
double LiveStreamManager::secondsOfSilence(std::uint32_t type)
{
    constexpr double usualSeconds = 1;  // between two pictures
    const auto self = getInstance();
    bool isAwaited = false;
    bool isServed = false;
    for (const StreamObject& stream : self->_streams) {
        const auto playing = std::dynamic_pointer_cast<PlayStream>(stream.netStream);
        if (!playing || stream.server->id() != type || !playing->isAwaited())
            continue;
        isAwaited = true;
        // One stream that gets its pictures is enough to show that the connection works, even if
        // others on it are silent.
        isServed |= playing->hasBegun() && playing->secondsOfSilence() < usualSeconds;
    }
    const double now = clock::now();
    // The first question about a connection enters the present time, so its answer is 0.
    double& servedAtMs = self->_servedAtMs.try_emplace(type, now).first->second;
    // Time without an awaited stream is no silence, so the count starts over. If a stream was last
    // served at 5000 ms and stays awaited, a call at 8000 ms returns 3.
    if (!isAwaited || isServed)
        servedAtMs = now;
    return (now - servedAtMs) / 1000;
}

bool LiveStreamManager::isStillPlayed(std::uint32_t type)
{
    return std::ranges::any_of(getInstance()->_streams, [=](const StreamObject& stream) {
        // Publish streams are in the same list; the cast yields null for them and they are passed
        // over.
        const auto playing = std::dynamic_pointer_cast<PlayStream>(stream.netStream);
        return playing && stream.server->id() == type && playing->isReady() && playing->bufferLength() > 0;
    });
}

// Closing them

void LiveStreamManager::close(const std::shared_ptr<MediaStream>& stream)
{
    const auto closed = stream;  // the caller's may be the one in the list
    // Listeners go first, so that a status sent while closing does not lead back here through
    // statusReceived().
    closed->removeEventListenersOf(this);
    std::erase_if(_streams, [&](const StreamObject& other) { return other.netStream == closed; });
    closed->close();
}

void LiveStreamManager::statusReceived(StatusEvent& event)
{
    if (event.code() == u"NetConnection.Connect.Closed")
        close(std::static_pointer_cast<MediaStream>(event.target()));
}

void LiveStreamManager::onWillDisconnectSeminar()
{
    // Holds the object until the end of this method, as forget() may give up the last other
    // reference to it.
    const auto self = share(this);
    // Each close() takes its stream out of the list, which ends the loop. An iterator would not
    // survive those removals.
    while (!_streams.empty())
        close(_streams.front().netStream);
    NotificationCenter::getDefaultCenter()->removeObserver(this);
    forget();
}

std::shared_ptr<LiveServerConnectionManager> LiveStreamManager::getServerConnectionByNetStream(
    const std::shared_ptr<MediaStream>& stream) const
{
    const auto found = std::ranges::find(_streams, stream, &StreamObject::netStream);
    return found == _streams.end() ? nullptr : found->server;
}

// Buffer times

void LiveStreamManager::setBufferTime(PlayStream& stream, double seconds)
{
    const auto user = LiveSession::current()->myUser();
    // Being in the audience is not enough: a member who has the floor talks with others and must
    // not lag behind.
    const bool onlyWatches = user->asAudience() && !user->isSpeaker();
    stream.setBufferTime(seconds);
    // With the minimum of 0.3 seconds the stream may hold up to 0.8.
    stream.setMaxBufferTime(seconds + StreamingConsts::LIVE_BASE_BUFFER_TIME_MAX);
    constexpr double shareOfLimit = 0.75;  // later ones are started anew, which takes longer
    // With the default limit of 13 seconds this gives 9.75, so the stream's patience ends before
    // the limit is reached.
    stream.setPatience(onlyWatches ? shareOfLimit * LiveStreamObserverConst::delayTime() : 0);
}

bool LiveStreamManager::hasReserve()
{
    // True only for someone who just watches and whose additional buffer time is above 0; for
    // others both times are the same.
    return liveAdjustedBufferTime() > liveBufferTime();
}

double LiveStreamManager::liveBufferTime()
{
    const auto define = LiveDefine::getInstance();
    // Without a LiveDefine, or with a smaller default there, the minimum of 0.3 seconds applies.
    return std::max(StreamingConsts::LIVE_MINIMUM_BUFFER_TIME, define ? define->defaultBufferTime() : 0);
}

double LiveStreamManager::liveAudienceDefaultBufferTime()
{
    const auto define = LiveDefine::getInstance();
    return liveBufferTime() + (define ? define->additionalBufferTime() : 0);
}

double LiveStreamManager::liveAdjustedBufferTime()
{
    const auto user = LiveSession::current()->myUser();
    return user->asAudience() && !user->isSpeaker() ? liveAudienceDefaultBufferTime() : liveBufferTime();
}

}  // namespace aulivo

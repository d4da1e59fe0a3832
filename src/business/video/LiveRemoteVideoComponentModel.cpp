#include "business/video/LiveRemoteVideoComponentModel.h"

#include <cmath>

#include "data/SeminarSDKNotificationNames.h"
#include "foundation/LiveCore.h"
#include "foundation/LiveRoomDataManager.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "foundation/users/MyUserData.h"
#include "net/video/LiveStreamManager.h"
#include "runtime/media/streams/PlayStream.h"

namespace aulivo {

using Model = LiveRemoteVideoComponentModel;

void Model::initialize()
{
    VideoComponentModel::initialize();
    _core = LiveCore::getInstance();
    followRoom();
    followConnections();
}

bool Model::isPublishing()
{
    return LiveRoomDataManager::getInstance()->publishing();
}

// What plays

std::optional<Model::Source> Model::wantedSource() const
{
    const auto user = targetUserData();
    return user && !useLocalCameraAsVideoSource() ? std::optional(sourceOf(*user)) : std::nullopt;
}

Model::Source Model::sourceOf(const UserData& user) const
{
    return {.connection = LiveStreamManager::connectionForWatching(),
            .name = streamNameOf(user),
            .bitrates = user.useExternalStreamSource() ? user.multiBitrateLength : 0,
            .bufferTime = bufferTime()};
}

void Model::follow()
{
    const auto source = wantedSource();
    const bool isPlayed = userData() == targetUserData() && source == _source && (ns() || !source) && !pausing();
    if (!isPresentUser()) {
        if (ns())
            stop();
    } else if (!LiveRoomDataManager::getInstance()->receiving()) {
        if (isPublishing())
            pause();
    } else if (!isPlayed) {
        resetStream();
    } else {
        applyReceiveVideo();
        applyReceiveAudio();
    }
    applyObservationStatus();
}

void Model::resetStream()
{
    setUserData(targetUserData());
    setNs(nullptr);
    setSource(wantedSource());
    if (!_source)
        return;
    setNs(createNetStream());
    applyBufferTime(bufferTime());
    play();
}

QString Model::streamName() const
{
    const QString name = bitrateName(ns());
    return name.isEmpty() && userData() ? streamNameOf(*userData()) : name;
}

std::shared_ptr<PlayStream> Model::createNetStream()
{
    return LiveStreamManager::getInstance()->createDownStream();
}

double Model::bufferTime() const
{
    return LiveStreamManager::liveBufferTime();
}

void Model::applyBufferTime(double seconds)
{
    const auto stream = ns();
    const auto tenths = [](double time) { return std::lround(time * 10); };
    if (stream && tenths(stream->bufferTime()) != tenths(seconds))
        LiveStreamManager::setBufferTime(*stream, seconds);
}

// What happens in the seminar

void Model::followRoom()
{
    using Changed = LiveRoomDataPropertyChangeEvent;
    _core->addEventListener(Changed::DID_CHANGE_PUBLISHING, {this, &Model::didChangePublishingHandler});
    _core->addEventListener(Changed::DID_CHANGE_RECEIVING, {this, &Model::follow});
    constexpr int aheadOfObservers = 1;  // they watch the new streams
    _core->addEventListener(LiveCoreEvent::DID_REQUEST_REFRESH_STREAMS, {this, &Model::refresh}, false,
                            aheadOfObservers);
    MyUserData::getInstance()->addEventListener(UserDataPropertyChangeEvent::DID_CHANGE_ROLE, {this, &Model::follow});
}

void Model::followConnections()
{
    LiveServerConnectionManager::streaming()->addEventListener(
        {ConnectionManagerEvent::DID_CONNECT, ConnectionManagerEvent::CLOSE, ConnectionManagerEvent::ILLEGAL_CLOSE},
        {this, &Model::follow});
    LiveStreamManager::getInstance()->addEventListener(LiveStreamManager::DID_CHANGE_STREAMING_HANGS,
                                                       {this, &Model::follow});
    defaultCenter()->addObserver({this, [this] { willChangeRelayServer(); }},
                                 SeminarSDKNotificationNames::nWillChangeRelayServer);
    defaultCenter()->addObserver({this, [this] { didChangeRelayServer(); }},
                                 SeminarSDKNotificationNames::nDidChangeRelayServer);
}

void Model::refresh()
{
    if (isPresentUser())
        resetStream();
}

bool Model::isPlayedByRelay() const
{
    return !_source || _source->connection == ConnectionType::RELAY;
}

void Model::willChangeRelayServer()
{
    if (isPlayedByRelay())
        setNs(nullptr);
}

void Model::didChangeRelayServer()
{
    if (isPlayedByRelay())
        refresh();
}

// What is received

bool Model::enableReceiveVideo() const
{
    const auto& user = userData();
    return user && !user->isAVOffMode() && !user->isVideoOffMode() && isPublishing();
}

bool Model::enableReceiveAudio() const
{
    const auto& user = userData();
    return user && !user->isAVOffMode() && !user->isAudioOffMode() && isPublishing() &&
           LiveRoomDataManager::getInstance()->receiving();
}

}  // namespace aulivo

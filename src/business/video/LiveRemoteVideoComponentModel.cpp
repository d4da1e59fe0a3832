#include "business/video/LiveRemoteVideoComponentModel.h"

#include <cmath>

#include "data/SeminarSDKNotificationNames.h"
#include "foundation/LiveCore.h"
#include "foundation/LiveRoomDataManager.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "net/video/LiveStreamManager.h"
#include "net/video/StreamingConsts.h"
#include "runtime/media/PlayStream.h"

namespace aulivo {

using Changed = LiveRoomDataPropertyChangeEvent;

void LiveRemoteVideoComponentModel::initialize()
{
    VideoComponentModel::initialize();
    _core = LiveCore::getInstance();
    _core->addEventListener(Changed::DID_CHANGE_PUBLISHING,
                            {this, &LiveRemoteVideoComponentModel::didChangePublishingHandler});
    _core->addEventListener(Changed::DID_CHANGE_KEEP_ALIVE,
                            {this, &LiveRemoteVideoComponentModel::didChangeKeepAliveHandler});
    constexpr int aheadOfObservers = 1;  // they watch the new streams
    _core->addEventListener(LiveCoreEvent::DID_REQUEST_REFRESH_STREAMS,
                            {this, &LiveRemoteVideoComponentModel::didRequestRefreshStreamsHandler}, false,
                            aheadOfObservers);
    defaultCenter()->addObserver({this, [this](const Notification&) { willChangeRelayServer(); }},
                                 SeminarSDKNotificationNames::nWillChangeRelayServer);
    defaultCenter()->addObserver({this, [this](const Notification&) { didChangeRelayServer(); }},
                                 SeminarSDKNotificationNames::nDidChangeRelayServer);
}

void LiveRemoteVideoComponentModel::destroy()
{
    _core->removeEventListenersOf(this);
    LiveRemoteEventDispatcher::getInstance()->removeEventListenersOf(this);
    VideoComponentModel::destroy();
}

bool LiveRemoteVideoComponentModel::isPublishing()
{
    return LiveRoomDataManager::getInstance()->publishing();
}

// The stream

void LiveRemoteVideoComponentModel::applyRemoteUserPresence()
{
    const auto user = targetUserData();
    const bool isAnother = user && userData() && user->pid != userData()->pid;
    if (isPresentUser() && LiveRoomDataManager::getInstance()->keepAlive()) {
        if (isAnother && ns())
            stop();
        if (!ns() || pausing())
            resetStream();
        else
            applyReceiveAudio();
    } else if (ns()) {
        if (!isPresentUser())
            stop();
        else if (isPublishing())
            pause();
        else
            return;
    }
    applyObservationStatus();
}

void LiveRemoteVideoComponentModel::resetStream()
{
    setUserData(targetUserData());
    VideoComponentModel::resetStream();
}

std::shared_ptr<PlayStream> LiveRemoteVideoComponentModel::createNetStream()
{
    return LiveStreamManager::getInstance()->createDownStream();
}

double LiveRemoteVideoComponentModel::bufferTime() const
{
    return LiveStreamManager::liveBufferTime();
}

void LiveRemoteVideoComponentModel::applyBufferTime(double seconds)
{
    const auto stream = ns();
    const auto tenths = [](double time) { return std::lround(time * 10); };
    if (!stream || tenths(stream->bufferTime()) == tenths(seconds))
        return;
    stream->setBufferTime(seconds);
    stream->setMaxBufferTime(seconds + StreamingConsts::LIVE_BASE_BUFFER_TIME_MAX);
}

void LiveRemoteVideoComponentModel::didRequestRefreshStreamsHandler()
{
    if (isPresentUser())
        resetStream();
}

void LiveRemoteVideoComponentModel::willChangeRelayServer()
{
    closeNetStream();
    setNs(nullptr);
}

void LiveRemoteVideoComponentModel::didChangeRelayServer()
{
    if (isPresentUser())
        resetStream();
}

// What is received

bool LiveRemoteVideoComponentModel::enableReceiveVideo() const
{
    const auto& user = userData();
    return user && !user->isAVOffMode() && !user->isVideoOffMode() && isPublishing();
}

bool LiveRemoteVideoComponentModel::enableReceiveAudio() const
{
    const auto& user = userData();
    return user && !user->isAVOffMode() && !user->isAudioOffMode() && isPublishing() &&
           LiveRoomDataManager::getInstance()->keepAlive();
}

}  // namespace aulivo

#include "business/video/LiveUserVideoComponentModel.h"

#include "foundation/LiveCore.h"
#include "foundation/users/MyUserData.h"
#include "foundation/users/UserListEvent.h"
#include "foundation/video/LiveStreamObserver.h"
#include "net/video/LiveStreamManager.h"
#include "runtime/media/PictureFeed.h"
#include "runtime/media/PlayStream.h"
#include "runtime/rtmp/StatusEvent.h"

namespace aulivo {

using Told = VideoComponentModelEvent;

void LiveUserVideoComponentModel::initialize()
{
    LiveRemoteVideoComponentModel::initialize();
    MyUserData::getInstance()->addEventListener(UserDataPropertyChangeEvent::DID_CHANGE_ROLE,
                                                {this, &LiveUserVideoComponentModel::didChangeRole});
}

void LiveUserVideoComponentModel::destroy()
{
    MyUserData::getInstance()->removeEventListenersOf(this);
    stopAsReady();
    LiveRemoteVideoComponentModel::destroy();
}

// The stream

QString LiveUserVideoComponentModel::streamName() const
{
    const QString name = bitrateName(ns());
    return name.isEmpty() && userData() ? streamNameOf(*userData()) : name;
}

void LiveUserVideoComponentModel::resetStream()
{
    setUserData(targetUserData());
    if (canUseReadyStream())
        return useReadyStream();
    if (isReadyStreamPlayed())
        stopAsReady();
    setNs(nullptr);
    if (!userData() || useLocalCameraAsVideoSource())
        return;
    setNs(createNetStream());
    applyBufferTime(bufferTime());
    play();
}

bool LiveUserVideoComponentModel::canUseReadyStream() const
{
    const auto user = targetUserData();
    if (!hasReadyStream() || !user || useLocalCameraAsVideoSource())
        return false;
    return isReadyStreamPlayed() ? !pausing() : _ready.isStarted && _ready.user->pid == user->pid;
}

void LiveUserVideoComponentModel::useReadyStream()
{
    const auto stream = _ready.stream;
    setNs(stream);
    stopAsReady();  // from now on it is the played one
    applyObservationStatus();
    passOnStatusOf(*stream);
    const double held = stream->bufferLength();
    const bool isLate = !stream->pictures()->picture() && held >= LiveStreamManager::liveBufferTime();
    applyBufferTime(isLate ? std::min(held, bufferTime()) : bufferTime());  // rather a shorter buffer than no picture
    report(Told::WILL_PLAY_STREAM, stream);
    report(Told::DID_USE_READY_STREAM, stream);
    report(Told::DID_PLAY_STREAM, stream);
}

void LiveUserVideoComponentModel::netStatusHandler(StatusEvent& event)
{
    if (event.code() == u"NetStream.Buffer.Full")
        applyBufferTime(bufferTime());  // for the next time that it must be filled
}

void LiveUserVideoComponentModel::willChangeRelayServer()
{
    stopAsReady();
    LiveRemoteVideoComponentModel::willChangeRelayServer();
}

void LiveUserVideoComponentModel::didChangeRelayServer()
{
    stopAsReady();  // it was made on a connection that may have been lost
    LiveRemoteVideoComponentModel::didChangeRelayServer();
}

/// Speakers get the streams from a server that they leave when their turn ends.
void LiveUserVideoComponentModel::didChangeRole(const UserDataPropertyChangeEvent& event)
{
    if (event.oldValue().toUInt32() == UserData::ROLE_SPEAKER)
        stopAsReady();
}

// The ready stream

QString LiveUserVideoComponentModel::readyStreamName() const
{
    const QString name = bitrateName(_ready.stream);
    return name.isEmpty() && _ready.user ? streamNameOf(*_ready.user) : name;
}

bool LiveUserVideoComponentModel::prepareReadyStream(const User& user)
{
    stopAsReady();
    if (user->isEmpty() || !core()->environmentVars().smoothSwitchingVideo)
        return false;
    const auto stream = createNetStreamForReady(*user);
    if (!stream)
        return false;
    stream->receiveAudio(staticReceiveAudio());
    stream->receiveVideo(staticReceiveVideo());
    stream->setVolume(0);
    _ready = {.stream = stream, .user = user};
    _ready.observer = createObserver(stream, readyStreamName());
    return true;
}

void LiveUserVideoComponentModel::keepStreamAsReady()
{
    stopAsReady();
    _ready.stream = ns();
}

void LiveUserVideoComponentModel::playAsReady()
{
    if (!_ready.stream || !_ready.user)
        return report(Told::DID_ERROR_INVALID_ARGUMENTS_TO_PLAY_STREAM);
    _ready.isStarted = true;
    _ready.stream->play(readyStreamName());
}

void LiveUserVideoComponentModel::stopAsReady()
{
    const Ready ready = std::exchange(_ready, {});
    if (ready.observer)
        ready.observer->destroy();
    if (ready.stream && ready.stream != ns())
        LiveStreamManager::getInstance()->close(ready.stream);
}

// The seat's user changes

void LiveUserVideoComponentModel::willUpdateRemoteUserHandler(const UserListEvent& event)
{
    const auto& next = event.value();
    if (_ready.user && !next->isEmpty() && next->pid != _ready.user->pid)
        stopAsReady();
    if (hasReadyStream())
        playAsReady();
}

void LiveUserVideoComponentModel::didAddRemoteUserHandler()
{
    if (!canUseReadyStream())
        stopAsReady();  // it was for somebody else
    resetStream();
}

void LiveUserVideoComponentModel::didRemoveRemoteUserHandler()
{
    if (isReadyStreamPlayed())
        clearUserData();
    else
        clear();
}

void LiveUserVideoComponentModel::didChangeVideoOffHandler()
{
    const bool isBack =
        !useLocalCameraAsVideoSource() && enableReceiveAudio() && enableReceiveVideo() && staticReceiveVideo();
    if (!isBack || !prepareReadyStream(userData()))
        return applyReceiveVideo();
    playAsReady();
    report(Told::DID_RECEIVE_VIDEO);
}

void LiveUserVideoComponentModel::changedVideoOffHandler()
{
    if (!isReadyStreamPlayed() && canUseReadyStream())
        resetStream();
}

// What is received

bool LiveUserVideoComponentModel::enableReceiveVideo() const
{
    return useLocalCameraAsVideoSource() || LiveRemoteVideoComponentModel::enableReceiveVideo();
}

/// Also of those who are muted: they may be heard again at once.
bool LiveUserVideoComponentModel::enableReceiveAudioData() const
{
    return staticReceiveAudio() && userData() && !userData()->isAVOffMode() && isPublishing();
}

void LiveUserVideoComponentModel::addObservation()
{
    if (isReadyStreamPlayed() && _ready.observer)
        setObserver(std::exchange(_ready.observer, nullptr));
    else
        setObserver(createObserver(ns(), streamName()));
}

}  // namespace aulivo

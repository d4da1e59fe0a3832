/*
 * Keeps a ready stream for the user who comes next, so that a change on the seat need not wait for
 * a new one. It is either made ahead, silent and with its own observer, or it is the playing
 * stream, kept for the next user. resetStream() puts it on the seat if it fits what is wanted now,
 * and otherwise falls back on the remote model. stopAsReady() empties _ready before each refill
 * and when the relay server changes.
 */
#include "business/video/LiveUserVideoComponentModel.h"

#include "foundation/LiveCore.h"
#include "foundation/users/UserListEvent.h"
#include "foundation/video/LiveStreamObserver.h"
#include "net/video/LiveStreamManager.h"
#include "runtime/media/pictures/PictureFeed.h"
#include "runtime/media/streams/PlayStream.h"
#include "runtime/rtmp/StatusEvent.h"

namespace aulivo {

using Told = VideoComponentModelEvent;

void LiveUserVideoComponentModel::destroy()
{
    stopAsReady();
    LiveRemoteVideoComponentModel::destroy();
}

// The stream

void LiveUserVideoComponentModel::resetStream()
{
    if (canUseReadyStream())
        return useReadyStream();
    // A kept stream that cannot be used is only forgotten here. Left in _ready, it would count as
    // a second stream once ns() is another, and be closed again.
    if (isReadyStreamPlayed())
        stopAsReady();
    LiveRemoteVideoComponentModel::resetStream();
}

bool LiveUserVideoComponentModel::canUseReadyStream() const
{
    const auto source = wantedSource();
    if (!hasReadyStream() || !source || source != _ready.source)
        return false;
    // A kept stream fits any user with the same source; one made ahead must have been started for
    // this very pid.
    return isReadyStreamPlayed() ? !pausing() : _ready.isStarted && _ready.user->pid == targetUserData()->pid;
}

void LiveUserVideoComponentModel::useReadyStream()
{
    const auto stream = _ready.stream;
    setUserData(targetUserData());
    setSource(_ready.source);
    // Must precede stopAsReady(), which closes a ready stream other than ns(): the other way round
    // it would close the one about to be seen.
    setNs(stream);
    stopAsReady();  // from now on it is the played one
    const double held = stream->bufferLength();
    // Say liveBufferTime() is 2, bufferTime() is 4 and 2.5 seconds are held without a picture: the
    // buffer becomes 2.5, which is full already. With 1 second held it becomes 4.
    const bool isLate = !stream->pictures()->picture() && held >= LiveStreamManager::liveBufferTime();
    // Rather a shorter buffer than no picture. From now on it catches up, too.
    LiveStreamManager::setBufferTime(*stream, isLate ? std::min(held, bufferTime()) : bufferTime());
    tellOfReadyStream();
}

/// Without a reserve, pictures often stand for a moment.
bool LiveUserVideoComponentModel::isUserAwaited() const
{
    const bool isSeen = receiveVideo() && ns() && ns()->isRunning();
    const bool mayBeSeen = !ns() || ns()->mayHavePictures();
    return LiveStreamManager::hasReserve() && enableReceiveVideo() && staticReceiveVideo() && mayBeSeen && !isSeen;
}

void LiveUserVideoComponentModel::netStatusHandler(StatusEvent& event)
{
    // Brings back the full buffer after useReadyStream() has shortened it.
    if (event.code() == u"NetStream.Buffer.Full")
        applyBufferTime(bufferTime());  // for the next time that it must be filled
}

void LiveUserVideoComponentModel::willChangeRelayServer()
{
    // Before the base may set ns() to null: a kept stream would then no longer be known as the one
    // on the seat.
    stopAsReady();
    LiveRemoteVideoComponentModel::willChangeRelayServer();
}

void LiveUserVideoComponentModel::didChangeRelayServer()
{
    stopAsReady();  // it was made on a connection that may have been lost
    LiveRemoteVideoComponentModel::didChangeRelayServer();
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
    _ready = {.stream = stream, .user = user, .source = sourceOf(*user)};
    // Needs _ready filled, as readyStreamName() reads it. The observer waits here until
    // addObservation() hands it on or stopAsReady() destroys it.
    _ready.observer = createObserver(stream, readyStreamName());
    return true;
}

void LiveUserVideoComponentModel::keepStreamAsReady()
{
    stopAsReady();
    _ready = {.stream = ns(), .source = wantedSource()};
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
    // Emptied first, so that calls made while closing find nothing ready. A kept stream equals
    // ns() and is not closed.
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
    follow();
}

void LiveUserVideoComponentModel::didRemoveRemoteUserHandler()
{
    if (userData() == targetUserData())
        return;  // the next one is seen already
    if (isReadyStreamPlayed())
        clearUserData();
    else
        clear();
}

void LiveUserVideoComponentModel::didChangeVideoOffHandler()
{
    // Returning pictures are fetched by a second stream while the present one stays on the seat;
    // changedVideoOffHandler() can then swap them. If pictures go, or no second stream can be
    // made, the present one is switched instead.
    const bool isBack =
        !useLocalCameraAsVideoSource() && enableReceiveAudio() && enableReceiveVideo() && staticReceiveVideo();
    if (!isBack || !prepareReadyStream(userData()))
        return applyReceiveVideo();
    playAsReady();
    report(Told::DID_RECEIVE_VIDEO);
}

void LiveUserVideoComponentModel::changedVideoOffHandler()
{
    // With user and source unchanged, follow() would find all as wanted and leave the ready stream
    // unused.
    if (!isReadyStreamPlayed() && canUseReadyStream())
        resetStream();
    else
        follow();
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

void LiveUserVideoComponentModel::addObservation(const Stream& stream)
{
    if (stream == _ready.stream && _ready.observer)
        setObserver(std::exchange(_ready.observer, nullptr));
    else
        setObserver(createObserver(stream, nameOf(stream)));
}

}  // namespace aulivo

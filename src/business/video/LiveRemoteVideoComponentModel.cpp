#include "business/video/LiveRemoteVideoComponentModel.h"

#include <cmath>

#include "business/video/PictureRest.h"
#include "data/SeminarSDKNotificationNames.h"
#include "foundation/LiveCore.h"
#include "foundation/LiveRoomDataManager.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "foundation/users/MyUserData.h"
#include "net/video/IDynamicStream.h"
#include "net/video/LiveStreamManager.h"
#include "runtime/media/pictures/PictureFeed.h"
#include "runtime/media/streams/PlayStream.h"
#include "runtime/rtmp/StatusEvent.h"
#include "runtime/time/Clock.h"

namespace aulivo {

using Model = LiveRemoteVideoComponentModel;
using Told = VideoComponentModelEvent;

namespace {

bool isPlaying(const PlayStream& stream)
{
    return stream.state() == PlayStream::State::There;
}

/// Neither has lost what the other has.
bool areAlongside(const PlayStream& one, const PlayStream& other)
{
    constexpr double atOnceSeconds = 0.3;
    return std::abs(one.secondsUnheard() - other.secondsUnheard()) < atOnceSeconds;
}

void setSwitchable(PlayStream& stream, bool switchable)
{
    if (auto* bitrates = dynamic_cast<IDynamicStream*>(&stream))
        bitrates->setSwitchable(switchable);
}

}  // namespace

void Model::initialize()
{
    VideoComponentModel::initialize();
    _core = LiveCore::getInstance();
    _sharesLine->addEventListener(Timer::timer, {this, [this] {
                                                     leaveBusyLine();
                                                     goOverWhenReady();
                                                 }});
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
        if (isPublishing()) {
            dropSuccessor();
            pause();
        }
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
    if (!isWorthKeeping() || !prepareSuccessor())
        beginAnew();
}

void Model::beginAnew()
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
    return nameOf(ns());
}

QString Model::nameOf(const std::shared_ptr<PlayStream>& stream) const
{
    const QString name = bitrateName(stream);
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

void Model::tellOfReadyStream()
{
    const auto stream = ns();
    applyObservationStatus();
    passOnStatusOf(*stream);
    report(Told::WILL_PLAY_STREAM, stream);
    report(Told::DID_USE_READY_STREAM, stream);
    report(Told::DID_PLAY_STREAM, stream);
}

// While the stream is made anew

/// Also while nothing comes, as in a pause, or of a desktop on which nothing moves: it may go on before the new one
/// does.
bool Model::isWorthKeeping() const
{
    const auto stream = ns();
    const bool isWanted = stream && !pausing() && userData() == targetUserData() && _source == wantedSource();
    return isWanted && stream->state() != PlayStream::State::Ended && stream->arrivesSinceMs() > 0;
}

/// On a busy line it comes behind all that is underway. It is observed from the beginning.
bool Model::prepareSuccessor()
{
    const auto next = createNetStream();
    if (!next)
        return false;
    dropSuccessor();
    _successor = next;
    _successorPictures = 0;
    LiveStreamManager::setBufferTime(*next, bufferTime());
    next->setVolume(0);
    applyReceiveAudio();
    applyReceiveVideo();
    for (const auto& stream : {ns(), next})
        setSwitchable(*stream, false);  // what one of them is late by, the other may be to blame for
    addObservation(next);
    applyObservationStatus();
    _sharesLine->restart();
    leaveBusyLine();
    next->addEventListener(StatusEvent::netStatus, {this, &Model::successorToldStatus});
    next->pictures()->addEventListener(PictureFeed::pictureChanged, {this, &Model::successorShowedPicture});
    ns()->addEventListener(StatusEvent::netStatus, {this, &Model::goOverWhenReady});
    next->play(nameOf(next));
    return true;
}

void Model::successorToldStatus(const StatusEvent& event)
{
    if (isFailure(event))
        beginAnew();  // some servers send a stream only once
    else
        goOverWhenReady();
}

void Model::successorShowedPicture()
{
    ++_successorPictures;
    goOverWhenReady();
}

/// Newcomers get sound at once, but pictures only from the next key frame on. That is shown ahead of its time, and
/// stands until the second one is due; but there may be none, as from a camera that was pulled out.
void Model::goOverWhenReady()
{
    constexpr double longestWaitMs = 20'000;  // beyond the buffer: key frames may be seldom
    if (!_successor || !isPlaying(*_successor))
        return;
    const bool isRunning = _successorPictures > 1 || !ns()->pictures()->picture();
    const double waitedMs = clock::uptimeMs() - _successor->arrivesSinceMs() - 1000 * bufferTime();
    const bool mayWait = isPlaying(*ns()) || areAlongside(*ns(), *_successor);  // after a sentence nothing is missed
    if (receiveVideo() && !isRunning && mayWait && waitedMs < longestWaitMs)
        return;
    const auto next = std::exchange(_successor, nullptr);
    leaveOutWhatWasHeard(*next);
    next->removeEventListener(StatusEvent::netStatus, {this, &Model::successorToldStatus});
    next->pictures()->removeEventListenersOf(this);
    _sharesLine->stop();
    setNs(next);
    setSwitchable(*next, MyUserData::getInstance()->asAudience());
    tellOfReadyStream();
}

/// After a pause, the old one may have played on sooner.
void Model::leaveOutWhatWasHeard(PlayStream& next) const
{
    const double more = next.bufferLength() - ns()->bufferLength();
    if (ns()->wantsSound() && areAlongside(*ns(), next) && more > 0)
        next.leaveOut(more);
}

/// The new stream may never come, as that of a desktop that nobody looks at. Without a picture there is none to wait
/// for.
void Model::changeReceiveVideoStatus(bool isChageByUser)
{
    const bool isSent = ns() && enableReceivePicturesOf(*ns());
    if (_successor && ns()->wantsPicture() != isSent)
        ns()->receiveVideo(isSent);
    VideoComponentModel::changeReceiveVideoStatus(isChageByUser);
    goOverWhenReady();
}

/// What is underway of the old stream is still played. More pictures of it would only hold up the new one.
void Model::leaveBusyLine()
{
    if (ns()->wantsPicture() && PictureRest::isLineBusy(*ns()))
        ns()->receiveVideo(false);
}

void Model::dropSuccessor()
{
    _sharesLine->stop();
    if (const auto dropped = std::exchange(_successor, nullptr)) {
        removeObservation(dropped);
        dropped->removeEventListenersOf(this);
        dropped->pictures()->removeEventListenersOf(this);
        LiveStreamManager::getInstance()->close(dropped);
    }
}

void Model::closeNetStream()
{
    dropSuccessor();
    VideoComponentModel::closeNetStream();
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

/*
 * Keeps a stream and its user together, and derives from both what is received and how loud it
 * plays. A new stream or user, or a changed mode, leads through the apply methods to the setters,
 * which keep the model's own wish and then tell the stream. The switches are kept apart, so
 * neither side overwrites the other. Changes of stream and user are reported before and after. To
 * show somebody, both must be set before play is called, in either order.
 */
#include "business/video/VideoComponentModel.h"

#include "business/video/VideoPlayModeManager.h"
#include "data/SeminarSDKNotificationNames.h"
#include "net/video/IDynamicStream.h"
#include "net/video/LiveStreamManager.h"
#include "runtime/media/streams/PlayStream.h"
#include "runtime/object/Error.h"
#include "runtime/rtmp/StatusEvent.h"

namespace aulivo {

using Told = VideoComponentModelEvent;
using UserChanged = UserDataPropertyChangeEvent;

void VideoComponentModel::initialize()
{
    ComponentModel::initialize();
    defaultCenter()->addObserver({this, &VideoComponentModel::onWillDisconnectSeminar},
                                 SeminarSDKNotificationNames::nWillDisconnectSeminar);
}

void VideoComponentModel::destroy()
{
    stopListening();  // first: news of what is cleared would bring it back
    clear();
    VideoPlayModeManager::removeModel(*this);
    ComponentModel::destroy();
}

void VideoComponentModel::onWillDisconnectSeminar()
{
    clear();
}

void VideoComponentModel::report(const QString& type, const Value& value)
{
    dispatchEvent(make<Told>(type, value));
}

// The stream

void VideoComponentModel::setNs(const std::shared_ptr<PlayStream>& stream)
{
    if (stream == _ns)
        return;
    // The old stream is still in place here and in closeNetStream, which finds it through ns().
    report(Told::WILL_UPDATE_NET_STREAM, _ns);
    closeNetStream();
    _ns = stream;
    _pausing = false;
    report(Told::DID_UPDATE_NET_STREAM, stream);
    if (!_ns)
        return;
    // The observation must be there first, as the next two calls already start or stop it.
    addObservation(_ns);
    applyReceiveAudio();
    applyReceiveVideo();
    applyAudioVolume();
}

QString VideoComponentModel::streamName() const
{
    // A stream with one bitrate, or with an index beyond its playlist, gives no name here, so the
    // user's pid is played.
    const QString name = bitrateName(ns());
    return name.isEmpty() && _userData ? _userData->pid : name;
}

QString VideoComponentModel::bitrateName(const std::shared_ptr<PlayStream>& stream)
{
    const auto* bitrates = dynamic_cast<const IDynamicStream*>(stream.get());
    return bitrates && bitrates->streamIndex() < bitrates->playlist().size()
               ? bitrates->playlist()[bitrates->streamIndex()].name
               : QString();
}

std::shared_ptr<PlayStream> VideoComponentModel::createNetStream()
{
    // A model on which resetStream may be called has to override this; the old stream is closed by
    // then.
    throw Error("createNetStream: this model cannot make its stream anew.");
}

void VideoComponentModel::playStream(const QString& name)
{
    ns()->play(name);
}

void VideoComponentModel::closeNetStream()
{
    // This is called even without a stream, so overrides must bear none.
    removeObservation(ns());
    if (const auto stream = ns()) {
        // The listeners go before the closing, so that nothing the stream tells from then on is
        // passed on as news of this seat.
        stream->removeEventListenersOf(this);
        LiveStreamManager::getInstance()->close(stream);
    }
}

void VideoComponentModel::play()
{
    const auto stream = ns();
    if (!stream || !_userData)
        return report(Told::DID_ERROR_INVALID_ARGUMENTS_TO_PLAY_STREAM);
    report(Told::WILL_PLAY_STREAM, stream);
    // Both listeners are added before playing begins, so that neither start nor failure can be
    // missed.
    stream->addEventListener(StatusEvent::netStatus, {this, &VideoComponentModel::netStatusOnPlayingNetStreamHandler});
    passOnStatusOf(*stream);
    playStream(streamName());
    _pausing = false;
}

void VideoComponentModel::netStatusOnPlayingNetStreamHandler(StatusEvent& event)
{
    // Other codes leave this listener in place; only start or failure ends the wait, so each play
    // is reported as one or the other.
    const auto stopWaiting = [&] {
        event.currentTarget()->removeEventListener(StatusEvent::netStatus,
                                                   {this, &VideoComponentModel::netStatusOnPlayingNetStreamHandler});
    };
    if (event.code() == u"NetStream.Play.Start") {
        stopWaiting();
        report(Told::DID_PLAY_STREAM, ns());
        applyReceiveAudio();
        applyObservationStatus();
    } else if (isFailure(event)) {
        stopWaiting();
        report(Told::DID_ERROR_PLAY_STREAM, share(&event));
    }
}

bool VideoComponentModel::isFailure(const StatusEvent& event)
{
    static const QStringList failures = {u"NetStream.Play.Failed"_s, u"NetStream.Failed"_s,
                                         u"NetStream.Play.StreamNotFound"_s};
    return failures.contains(event.code());
}

void VideoComponentModel::passOnStatusOf(PlayStream& stream)
{
    stream.addEventListener(StatusEvent::netStatus, {this, &VideoComponentModel::passOn});
}

void VideoComponentModel::passOn(StatusEvent& event)
{
    // The model reacts first; those who listen to it then find its state up to date.
    netStatusHandler(event);
    dispatchEvent(share(&event));
}

void VideoComponentModel::stop()
{
    const auto stream = ns();
    if (!stream)
        return report(Told::DID_ERROR_INVALID_ARGUMENTS_TO_STOP_STREAM);
    report(Told::WILL_STOP_STREAM, stream);
    // With the stream gone first, changeUser has nothing left to apply when the user is cleared.
    setNs(nullptr);
    clearUserData();
    report(Told::DID_STOP_STREAM);
}

void VideoComponentModel::pause()
{
    const auto stream = ns();
    if (!stream || _pausing)
        return;
    // Set before the observation is looked at, which stops because of it.
    _pausing = true;
    stream->pause();
    applyObservationStatus();
}

void VideoComponentModel::clear()
{
    // The user goes while the stream is still there, so it is muted before it is closed. Without a
    // stream, stop then reports invalid arguments, which is usual when an empty seat is cleared.
    clearUserData();
    stop();
}

void VideoComponentModel::resetStream()
{
    // The old stream is closed before its successor is made, so the two never play side by side
    // here. Without a user, play only reports an error.
    setNs(nullptr);
    setNs(createNetStream());
    play();
}

// The user

void VideoComponentModel::setUserData(const std::shared_ptr<UserData>& user)
{
    if (user != _userData)
        changeUser(user);
}

void VideoComponentModel::changeUser(const std::shared_ptr<UserData>& user)
{
    report(Told::WILL_UPDATE_USER_DATA, _userData);
    // Otherwise the modes of the former user would go on steering this seat.
    if (_userData)
        _userData->removeEventListenersOf(this);
    _userData = user;
    if (user) {
        user->addEventListener(UserChanged::DID_CHANGE_AV_OFF_MODE, {this, &VideoComponentModel::didChangeAVOff});
        user->addEventListener(UserChanged::DID_CHANGE_AUDIO_OFF_MODE, {this, &VideoComponentModel::applyReceiveAudio});
        user->addEventListener(UserChanged::DID_CHANGE_VIDEO_OFF_MODE,
                               {this, &VideoComponentModel::didChangeVideoOffHandler});
        user->addEventListener(UserChanged::DID_CHANGE_AUDIO_VOLUME, {this, &VideoComponentModel::applyAudioVolume});
        user->addEventListener(UserChanged::DID_CHANGE_USE_EXTARNAL_SOURCE, {this, &VideoComponentModel::resetStream});
    }
    report(Told::DID_UPDATE_USER_DATA, user);
    // Without a stream the receive flags may be out of date; setNs derives them anew from the
    // user.
    if (!user || !ns())
        return;
    applyReceiveAudio();
    applyReceiveVideo();
    applyAudioVolume();
}

void VideoComponentModel::clearUserData()
{
    setUserData(nullptr);
    _pausing = false;
}

void VideoComponentModel::didChangeAVOff()
{
    applyReceiveAudio();
    applyReceiveVideo();
}

// What is received

void VideoComponentModel::applyReceiveAudio()
{
    // No user counts as nothing to receive, and AV off outweighs an audio mode that is on.
    setReceiveAudio(_userData && !_userData->isAVOffMode() && !_userData->isAudioOffMode());
}

void VideoComponentModel::applyReceiveVideo()
{
    setReceiveVideo(_userData && !_userData->isAVOffMode() && !_userData->isVideoOffMode());
}

void VideoComponentModel::applyAudioVolume()
{
    if (_userData && ns())
        changeSound(receiveAudio());
}

void VideoComponentModel::setReceiveAudio(bool receives)
{
    _receiveAudio = receives;
    if (ns())
        changeReceiveAudioStatus();
}

void VideoComponentModel::setStaticReceiveAudio(bool receives)
{
    // The switch is kept even without a stream, and holds for the next one.
    if (std::exchange(_staticReceiveAudio, receives) != receives && ns())
        changeReceiveAudioStatus();
}

void VideoComponentModel::setReceiveVideo(bool receives)
{
    _receiveVideo = receives;
    if (ns())
        changeReceiveVideoStatus(false);
}

void VideoComponentModel::setStaticReceiveVideo(bool receives)
{
    const bool received = receiveVideo();
    // The last test matters only for switching off: with the user's video off already, nothing
    // changes for the stream. Switching on always gets through, as nothing was received before.
    if (std::exchange(_staticReceiveVideo, receives) != receives && ns() && received != receives)
        changeReceiveVideoStatus(true);
}

void VideoComponentModel::changeReceiveAudioStatus()
{
    changeSound(receiveAudio());
    // A user's mute only sets the volume to 0; by default the data stops only by the switch, so
    // the sound is back at once.
    if (const auto stream = receiver())
        stream->receiveAudio(enableReceiveAudioData());
    applyObservationStatus();
}

void VideoComponentModel::changeReceiveVideoStatus(bool /*isChageByUser*/)
{
    const auto stream = receiver();
    const bool isSent = stream && enableReceivePicturesOf(*stream);
    const bool isToldAgain = stream && stream->hasBegun() && stream->wantsPicture() == isSent;
    if (stream && !isToldAgain)  // servers would begin anew at a key frame
        stream->receiveVideo(isSent);
    // Reported even if the stream wasn't told again, and by what the user should see: pictures
    // that merely rest still count as received.
    report(receiveVideo() ? Told::DID_RECEIVE_VIDEO : Told::DID_UNRECEIVE_VIDEO);
    applyObservationStatus();
}

void VideoComponentModel::changeSound(bool on)
{
    if (const auto stream = ns())
        stream->setVolume(!on ? 0 : _userData ? _userData->audioVolume() : UserData::DEFAULT_AUDIO_VOLUME);
}

void VideoComponentModel::applyObservationStatus()
{
    // Either sound or pictures are enough to keep watching the stream; a pause stops it whatever
    // is received.
    if (!_pausing && (receiveVideo() || receiveAudio()))
        startObservation();
    else
        stopObservation();
}

}  // namespace aulivo

/*
 * Plays the presenter's stream and decides from the state of the room whether its sound and
 * picture are received. Events about the presenter, the desktop sharing, the movie and the
 * publishing lead to follow or to a new stream, while the enable methods work out their answer
 * from the present state at each call. The kind of stream depends on whether the presenter sends
 * from an external source, its name on how it is watched. A timer also rests the picture for
 * speakers when the stream runs late.
 */
#include "business/video/LivePresenterVideoComponentModel.h"

#include "business/sharing/LiveDesktopSharingStatusDataManager.h"
#include "business/video/LiveMovieControlModel.h"
#include "business/video/VideoPlayModeManager.h"
#include "clientAnalyzer/logs/ClientEventLogger.h"
#include "data/LiveClientEventNames.h"
#include "data/settings/AkamaiConfiguration.h"
#include "data/settings/LiveDefine.h"
#include "data/video/MoviePlayData.h"
#include "foundation/LiveCore.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "foundation/users/MyUserData.h"
#include "foundation/users/UserList.h"
#include "foundation/video/LiveStreamObserver.h"
#include "foundation/video/LiveStreamObserverManager.h"
#include "media/LocalMicrophone.h"
#include "net/LiveServerConnectionManager.h"
#include "net/video/DynamicStreamEvent.h"
#include "net/video/DynamicStreamItemCreator.h"
#include "net/video/IDynamicStream.h"
#include "net/video/LiveStreamManager.h"
#include "runtime/media/streams/PlayStream.h"

namespace aulivo {
namespace {

using Model = LivePresenterVideoComponentModel;

std::shared_ptr<MyUserData> me()
{
    return MyUserData::getInstance();
}

}  // namespace

void Model::initialize()
{
    LiveUserVideoComponentModel::initialize();
    followUsers();
    // Fills _movie and _desktop, which the receive rules use unchecked, so it has to come before
    // the timer starts and before follow.
    followSubstitutes();
    VideoPlayModeManager::setPresenterVideoModel(share(this));
    _looksAtLine->addEventListener(Timer::timer, {this, &Model::keepInTime});
    _looksAtLine->start();
    follow();
}

// Who presents

void Model::followUsers()
{
    const auto users = UserList::getInstance();
    users->addEventListener(UserListEvent::DID_READY_PRESENTER, {this, &Model::didReadyPresenter});
    users->addEventListener(UserListEvent::WILL_UPDATE_PRESENTER_DATA, {this, &Model::willUpdateRemoteUserHandler});
    users->addEventListener(UserListEvent::DID_ADD_PRESENTER, {this, &Model::didAddRemoteUserHandler});
    users->addEventListener(UserListEvent::DID_REMOVE_PRESENTER, {this, &Model::didRemoveRemoteUserHandler});
    LiveRemoteEventDispatcher::getInstance()->addEventListener(RemoteEvent::UPDATE_AUDIO_SEMINAR_MODE,
                                                               {this, &Model::changedVideoOffHandler});
}

std::shared_ptr<UserData> Model::targetUserData() const
{
    return UserList::getInstance()->presenter();
}

bool Model::useLocalCameraAsVideoSource() const
{
    // A presenter with an external source has no local camera picture to show and watches the
    // stream like the others.
    return me()->isPresenter() && !me()->useExternalStreamSource();
}

void Model::didReadyPresenter(const UserListEvent& event)
{
    if (isPresentUser())
        prepareReadyStream(event.value());
}

void Model::willUpdateRemoteUserHandler(const UserListEvent& event)
{
    LiveUserVideoComponentModel::willUpdateRemoteUserHandler(event);
    // The presenter may change to an external source without a ready event; the stream is then
    // prepared from the new data, unless one is ready already, and played only if the preparation
    // succeeded.
    if (!hasReadyStream() && event.value()->useExternalStreamSource() && prepareReadyStream(event.value()))
        playAsReady();
}

// The stream

void Model::resetStream()
{
    // Has to be read before the base class replaces the stream. createNetStream hands the index
    // on, so the new stream starts at the bitrate the old one had reached; a plain stream or none
    // leaves it unset.
    const auto* bitrates = dynamic_cast<const IDynamicStream*>(ns().get());
    _bitrateIndex = bitrates ? std::optional(bitrates->streamIndex()) : std::nullopt;
    LiveUserVideoComponentModel::resetStream();
    // The reset may have ended without a stream.
    if (ns() && userData()) {
        ClientEventLogger::submit(LiveClientEventNames::REMIND_SOUND_VOLUME,
                                  Value::list({ns()->volume(), userData()->audioVolume()}).toText());
    }
}

std::shared_ptr<PlayStream> Model::createNetStream()
{
    const auto manager = LiveStreamManager::getInstance();
    if (!userData() || !userData()->useExternalStreamSource())
        return manager->createDownStream();
    const auto stream = manager->createDynamicDownStream(_bitrateIndex);
    if (stream) {
        // Listeners of this model hear of bitrate switches without knowing the stream, which
        // changes with each reset.
        stream->addEventListener({DynamicStreamEvent::DID_SWITCH_DOWN, DynamicStreamEvent::DID_SWITCH_UP},
                                 {this, [this](Event& event) { dispatchEvent(share(&event)); }});
    }
    return stream;
}

// Works from the given user, not from userData, as the stream is prepared before that user is on
// show.
std::shared_ptr<PlayStream> Model::createNetStreamForReady(const UserData& user)
{
    if (!user.useExternalStreamSource())
        return LiveStreamManager::getInstance()->createDownStream();
    const auto server = LiveServerConnectionManager::getInstanceOf(LiveStreamManager::connectionForWatching());
    // No connection is awaited here: the caller gets no stream and has to do without a ready one.
    if (!server->isConnected())
        return nullptr;
    const auto stream =
        server->connectionProxy()->createDynamicStream(DynamicStreamItemCreator::create(user.multiBitrateLength));
    // This stream comes straight from the connection and not from the stream manager, so its
    // buffer is set here.
    if (stream)
        stream->setBufferTime(bufferTime());
    return stream;
}

void Model::closeNetStream()
{
    // The rest was judged by the stream now closing; kept, it would hold back the picture of the
    // next one from the start.
    _pictureRest = {};
    LiveUserVideoComponentModel::closeNetStream();
}

QString Model::streamNameOf(const UserData& user) const
{
    // The transcoded stream is meant only for H.264 that isn't enabled for playing here, and only
    // if the presenter has settings for it; that last check also makes front below valid.
    const bool isTranscoded =
        user.isH264 && !core()->environmentVars().enabledPlayH264 && !user.transcodeSettings.empty();
    if (LiveStreamManager::watchesOverCdn()) {
        return isTranscoded ? AkamaiConfiguration::transcoderStreamNames().value(0)
                            : AkamaiConfiguration::presenterStreamName();
    }
    // Without a CDN only the audience gets the transcoded stream; hosts and speakers stay with the
    // presenter's own.
    return isTranscoded && me()->asAudience() ? user.transcodeSettings.front().outputStream() : user.pid;
}

// Hosts and speakers get a publishers' buffer only if echo can be cancelled. Without that, a
// speaker falls back to the speakers' buffer, and a host to the adjusted one that the audience
// has.
double Model::bufferTime() const
{
    const bool talksAlong = me()->asHost() || me()->isSpeaker();
    if (talksAlong && LocalMicrophone::canEchoCancel()) {
        return LiveDefine::getInstance()->optionFMLE() ? PUBLISHERS_WITH_FMLE_BUFFER_TIME_SECOND
                                                       : PUBLISHERS_DEFAULT_BUFFER_TIME_SECOND;
    }
    return me()->isSpeaker() ? SPEAKERS_BUFFER_TIME_SECOND : LiveStreamManager::liveAdjustedBufferTime();
}

// What is received

void Model::didChangePublishingHandler()
{
    // Going on the air needs a new stream; going off it only needs the receive rules to be applied
    // again.
    if (isPublishing())
        resetStream();
    else
        follow();
}

bool Model::staticReceiveAudio() const
{
    // Before the seminar is on air hosts may get the picture, but nobody the sound.
    return LiveUserVideoComponentModel::staticReceiveAudio() && isPublishing();
}

bool Model::enableReceiveAudio() const
{
    // A shared desktop isn't asked about here, as it takes the place of the picture only.
    return LiveUserVideoComponentModel::enableReceiveAudio() && !restsForMovie();
}

bool Model::enableReceiveAudioData() const
{
    return LiveUserVideoComponentModel::enableReceiveAudioData() && !restsForMovie();
}

/// Hosts see the presenter also before the seminar is on air.
bool Model::enableReceiveVideo() const
{
    // Comes first because the conditions below concern a received stream, which the own camera
    // doesn't need.
    if (useLocalCameraAsVideoSource())
        return true;
    const auto& user = userData();
    return user && !user->isAVOffMode() && !user->isVideoOffMode() && !isReplacedByDesktop() &&
           (me()->asHost() || isPublishing()) && !restsForMovie();
}

// What must be in time

/// A speaker can't talk with whom he hears late.
void Model::keepInTime()
{
    // While the receiver is still another stream than ns(), judging the latter would be premature.
    const bool isMadeAnew = receiver() != ns();
    if (!ns() || isMadeAnew)
        return;
    // Kept for comparison, so that the picture is switched only when the rest begins or ends and
    // not at each tick.
    const bool rested = _pictureRest.isOn();
    if (me()->isSpeaker() && receiveVideo())
        _pictureRest.look(*ns());
    else
        _pictureRest = {};
    if (_pictureRest.isOn() != rested)
        applyReceiveVideo();
}

bool Model::enableReceivePicturesOf(const PlayStream& stream) const
{
    // A rest holds only for the present stream; one that is being made ready keeps its pictures.
    const bool isResting = _pictureRest.isOn() && &stream == ns().get();
    return LiveUserVideoComponentModel::enableReceivePicturesOf(stream) && !isResting;
}

// What takes the presenter's place for a while

void Model::followSubstitutes()
{
    using Movie = LiveMovieStatusEvent;
    _movie = LiveMovieControlModel::getInstance();
    // The finish is left out: a finished movie replaces the presenter just as a playing one does,
    // so nothing would change.
    _movie->addEventListener({Movie::DID_START_MOVIE, Movie::DID_PAUSE_MOVIE, Movie::DID_TERMINATE_MOVIE},
                             {this, &Model::didChangeMovie});
    LiveRemoteEventDispatcher::getInstance()->addEventListener(RemoteEvent::WILL_CHANGE_MOVIE_STATUS,
                                                               {this, &Model::willChangeMovieStatus});
    _desktop = LiveDesktopSharingStatusDataManager::getInstance();
    _desktop->addEventListener(DesktopSharingClientDataManagerEvent::DID_UPDATE_DESKTOP_SHARING_STATUS_DATA,
                               {this, &Model::follow});
}

void Model::willChangeMovieStatus(const RemoteEvent& event)
{
    const int status = MoviePlayData::createDataByLiveArray(event.value()[0])->status;
    // Comes ahead of the status itself. When a pause is announced, the movie still counts as
    // playing and isReplacedByMovie stays true, but this flag already lets restsForMovie give way.
    _isWillStopMovie = status == MoviePlayData::NEUTRAL || status == MoviePlayData::PAUSED;
    follow();
}

void Model::didChangeMovie()
{
    // From here on the movie's own status decides; a flag left standing would keep the presenter
    // on during the next movie.
    _isWillStopMovie = false;
    follow();
}

bool Model::isReplaced() const
{
    return isReplacedByDesktop() || isReplacedByMovie();
}

bool Model::isReplacedByDesktop() const
{
    // A desktop shared as a further camera is shown beside the presenter and replaces nothing.
    return _desktop->activation() && !_desktop->useAsMultiCamera();
}

bool Model::isReplacedByMovie() const
{
    const auto movie = _movie->currentMovieData();
    // The presenter stays away after the end, too, until the movie is paused or terminated. A
    // movie meant to run with the presenter's video never replaces it.
    return movie && !movie->withPresenterVideo && (movie->isPlay() || movie->isFinish());
}

/// The presenter's stream comes back at once, not only when the movie has gone for those who see everything later.
bool Model::restsForMovie() const
{
    return isReplacedByMovie() && !_isWillStopMovie;
}

// How well it arrives

std::shared_ptr<LiveStreamObserver> Model::createObserver(const std::shared_ptr<PlayStream>& stream,
                                                          const QString& name) const
{
    return makeObserver<LiveStreamObserver>(stream, name);
}

void Model::setObserver(const std::shared_ptr<LiveStreamObserver>& observer)
{
    // The observers are held by the shared manager under the presenter's part, not by this model,
    // so starting and stopping go through it as well.
    LiveStreamObserverManager::getInstance()->addPresenterObserver(observer);
}

void Model::removeObservation(const std::shared_ptr<PlayStream>& stream)
{
    // Found by its stream, so the stream has to be the one that the observer was made for.
    LiveStreamObserverManager::getInstance()->removePresenterObserver(stream);
}

void Model::startObservation()
{
    LiveStreamObserverManager::getInstance()->startPresenterObserver();
}

void Model::stopObservation()
{
    LiveStreamObserverManager::getInstance()->stopPresenterObserver();
}

}  // namespace aulivo

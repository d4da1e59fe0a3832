/*
 * Binds the speaker's seat to the speaker events of the user list and leaves the playing to the
 * base classes, which ask the overrides here for the user, the stream name, the buffer time and
 * the observer. A speaker who gets ready leads to a second stream or, over a CDN, may keep the
 * present one for the next user. The handlers for update, addition and removal then start that
 * stream, put it on the seat or clear the seat.
 */
#include "business/video/LiveSpeakerVideoComponentModel.h"

#include "business/video/VideoPlayModeManager.h"
#include "data/settings/AkamaiConfiguration.h"
#include "foundation/LiveCore.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "foundation/users/MyUserData.h"
#include "foundation/users/UserList.h"
#include "foundation/video/LiveSpeakerStreamObserver.h"
#include "foundation/video/LiveStreamObserverManager.h"
#include "media/LocalMicrophone.h"
#include "net/video/LiveStreamManager.h"

namespace aulivo {

void LiveSpeakerVideoComponentModel::initialize()
{
    using Model = LiveSpeakerVideoComponentModel;
    // Comes first: core() is empty until the base has set it, and didReadySpeaker reads it.
    LiveUserVideoComponentModel::initialize();
    const auto users = UserList::getInstance();
    users->addEventListener(UserListEvent::DID_READY_SPEAKER, {this, &Model::didReadySpeaker});
    users->addEventListener(UserListEvent::DID_REMOVE_READY_SPEAKER, {this, &Model::stopAsReady});
    users->addEventListener(UserListEvent::WILL_UPDATE_SPEAKER_DATA, {this, &Model::willUpdateRemoteUserHandler});
    users->addEventListener(UserListEvent::DID_ADD_SPEAKER, {this, &Model::didAddRemoteUserHandler});
    users->addEventListener(UserListEvent::DID_REMOVE_SPEAKER, {this, &Model::didRemoveRemoteUserHandler});
    LiveRemoteEventDispatcher::getInstance()->addEventListener(RemoteEvent::UPDATE_VIDEO_OFF_MODE,
                                                               {this, &Model::changedVideoOffHandler});
    VideoPlayModeManager::setSpeakerVideoModel(share(this));
    // Somebody may have the floor already, and the listeners above hear only of later changes.
    follow();
}

bool LiveSpeakerVideoComponentModel::useLocalCameraAsVideoSource() const
{
    return MyUserData::getInstance()->isSpeaker();
}

std::shared_ptr<UserData> LiveSpeakerVideoComponentModel::targetUserData() const
{
    return UserList::getInstance()->speaker();
}

void LiveSpeakerVideoComponentModel::didReadySpeaker(const UserListEvent& event)
{
    // Over a CDN the next speaker comes under the name that plays already, so a second stream
    // would only fetch the same again.
    if (ns() && LiveStreamManager::watchesOverCdn() && core()->environmentVars().smoothSwitchingVideo)
        keepStreamAsReady();
    else
        prepareReadyStream(event.value());
}

QString LiveSpeakerVideoComponentModel::streamNameOf(const UserData& user) const
{
    return LiveStreamManager::watchesOverCdn() ? AkamaiConfiguration::speakerStreamName() : user.pid;
}

double LiveSpeakerVideoComponentModel::bufferTime() const
{
    // The result is part of the source: if a change of role turns it to 0, follow() finds another
    // source and makes the stream anew.
    const bool talksAlong = MyUserData::getInstance()->asHost() && LocalMicrophone::canEchoCancel();
    return talksAlong ? 0 : LiveStreamManager::liveAdjustedBufferTime();
}

// How well it arrives

std::shared_ptr<LiveStreamObserver> LiveSpeakerVideoComponentModel::createObserver(
    const std::shared_ptr<PlayStream>& stream, const QString& name) const
{
    return makeObserver<LiveSpeakerStreamObserver>(stream, name);
}

void LiveSpeakerVideoComponentModel::setObserver(const std::shared_ptr<LiveStreamObserver>& observer)
{
    LiveStreamObserverManager::getInstance()->addSpeakerObserver(observer);
}

void LiveSpeakerVideoComponentModel::removeObservation(const std::shared_ptr<PlayStream>& stream)
{
    // The stream says which observer goes, as a successor can be observed beside the one that
    // plays.
    LiveStreamObserverManager::getInstance()->removeSpeakerObserver(stream);
}

void LiveSpeakerVideoComponentModel::startObservation()
{
    LiveStreamObserverManager::getInstance()->startSpeakerObserver();
}

void LiveSpeakerVideoComponentModel::stopObservation()
{
    LiveStreamObserverManager::getInstance()->stopSpeakerObserver();
}

}  // namespace aulivo

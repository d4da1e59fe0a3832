/*
 * Plays the desktop shared in the live seminar, on top of the general model for remote video.
 * LiveDesktopSharingStatusDataManager says what is shared; each of its events first settles the
 * stream here and then goes on to the views as a start or an end. The shared desktop is treated as
 * a user whose pid is the sharing key, which also names the stream unless it comes over the CDN.
 * Metadata of the stream corrects the capture size kept in the shared status.
 */
#include "business/sharing/LiveDesktopSharingVideoComponentModel.h"

#include "business/sharing/DesktopSharingVideoComponentModelEvent.h"
#include "business/sharing/LiveDesktopSharingStatusDataManager.h"
#include "business/sharing/LiveSkiro3ControlModel.h"
#include "business/video/VideoPlayModeManager.h"
#include "data/settings/AkamaiConfiguration.h"
#include "foundation/LiveCore.h"
#include "foundation/LiveRoomDataManager.h"
#include "foundation/users/MyUserData.h"
#include "foundation/video/LiveStreamObserver.h"
#include "foundation/video/LiveStreamObserverManager.h"
#include "net/video/LiveStreamManager.h"
#include "runtime/media/streams/PlayStream.h"

namespace aulivo {

using Told = DesktopSharingVideoComponentModelEvent;

void LiveDesktopSharingVideoComponentModel::initialize()
{
    LiveRemoteVideoComponentModel::initialize();
    _status = LiveDesktopSharingStatusDataManager::getInstance();
    VideoPlayModeManager::setSharingVideoModel(share(this));
    // Before the login has completed, the status is not followed yet; the core's event makes up
    // for it.
    if (LiveRoomDataManager::getInstance()->logined())
        followStatus();
    else
        core()->addEventListener(LiveCoreEvent::DID_INITIALIZE_SEMINAR,
                                 {this, &LiveDesktopSharingVideoComponentModel::followStatus});
}

void LiveDesktopSharingVideoComponentModel::tell(const QString& type, const Value& value)
{
    dispatchEvent(make<Told>(type, value));
}

// What is shared

void LiveDesktopSharingVideoComponentModel::followStatus()
{
    _status->addEventListener(DesktopSharingClientDataManagerEvent::DID_UPDATE_DESKTOP_SHARING_STATUS_DATA,
                              {this, &LiveDesktopSharingVideoComponentModel::didUpdateStatus});
    // A desktop shared before the listener was added sends no further event, so its status is
    // taken up here.
    if (_status->profile())
        didUpdateStatus();
}

void LiveDesktopSharingVideoComponentModel::didUpdateStatus()
{
    if (isPresentUser())
        resetStream();
    else
        clear();
    // A profile may be there and still not be active; that counts as an end, just like no profile.
    if (_status->activation())
        checkCurrentStatus();
    else
        tell(Told::DID_TERMINATE_DESKTOP_SHARING);
}

void LiveDesktopSharingVideoComponentModel::checkCurrentStatus()
{
    if (_status->activation())
        tell(Told::DID_START_DESKTOP_SHARING, _status->profile());
}

std::shared_ptr<UserData> LiveDesktopSharingVideoComponentModel::targetUserData() const
{
    // A host who is sending a desktop is not shown that same desktop as a remote stream.
    const bool isOwn =
        MyUserData::getInstance()->asHost() && LiveSkiro3ControlModel::getInstance()->isRunningSharingSending();
    if (!_status->activation() || isOwn)
        return nullptr;
    // The same object is returned each time with its pid brought up to date, so a new sharing key
    // also changes what earlier callers hold.
    _desktop->pid = _status->key();
    return _desktop;
}

// The stream

QString LiveDesktopSharingVideoComponentModel::streamNameOf(const UserData& user) const
{
    // Over the CDN the name comes from the configuration and the sharing key plays no part.
    return LiveStreamManager::watchesOverCdn() ? AkamaiConfiguration::sharingStreamName() : user.pid;
}

std::shared_ptr<PlayStream> LiveDesktopSharingVideoComponentModel::createNetStream()
{
    // Named only to make the two bare flags of the call readable.
    constexpr bool isMovie = false;
    constexpr bool needAdjustedBuffer = false;
    const auto stream = LiveStreamManager::getInstance()->createDownStream(isMovie, needAdjustedBuffer);
    // No stream may be had; the caller then gets the null as it is.
    if (stream) {
        const Callback<Value(const std::vector<Value>&)> handler = {this,
                                                                    &LiveDesktopSharingVideoComponentModel::onMetaData};
        // Set before the stream is handed out, so metadata that comes with the first data finds
        // its handler.
        stream->client()->set(u"onMetaData"_s, handler);
    }
    return stream;
}

void LiveDesktopSharingVideoComponentModel::play()
{
    if (_status->activation())
        LiveRemoteVideoComponentModel::play();
    else
        tell(Told::DID_ERROR_VALIDATION_NOT_DESKTOP_SHARING);
}

Value LiveDesktopSharingVideoComponentModel::onMetaData(const std::vector<Value>& arguments)
{
    const auto& profile = _status->profile();
    // Metadata can still come in when the sharing is over, and then there is no profile to
    // correct.
    if (!profile || arguments.empty())
        return {};
    const double width = arguments[0]["width"].toNumber();
    const double height = arguments[0]["height"].toNumber();
    const bool isNew = width != profile->captureWidth || height != profile->captureHeight;
    // With 1280 x 720 in the profile, the same size again stays silent, while 1920 x 1080 is
    // stored and told. A size that is missing or zero fails the comparison with 0 and leaves the
    // profile alone.
    if (width > 0 && height > 0 && isNew) {
        // Written into the object that the status manager holds, so others who read the profile
        // see the new size without a status event.
        profile->captureWidth = width;
        profile->captureHeight = height;
        tell(Told::DID_UPDATE_DESKTOP_SHARING_CHANGE_CAPTURE_SIZE, profile);
    }
    return {};
}

// How well it arrives

void LiveDesktopSharingVideoComponentModel::addObservation(const std::shared_ptr<PlayStream>& stream)
{
    // The observer is bound to this one stream, which is also what removeObservation() later finds
    // it by.
    LiveStreamObserverManager::getInstance()->addSharingObserver(
        makeObserver<LiveStreamObserver>(stream, nameOf(stream)));
}

void LiveDesktopSharingVideoComponentModel::removeObservation(const std::shared_ptr<PlayStream>& stream)
{
    LiveStreamObserverManager::getInstance()->removeSharingObserver(stream);
}

void LiveDesktopSharingVideoComponentModel::startObservation()
{
    LiveStreamObserverManager::getInstance()->startSharingObserver();
}

void LiveDesktopSharingVideoComponentModel::stopObservation()
{
    LiveStreamObserverManager::getInstance()->stopSharingObserver();
}

}  // namespace aulivo

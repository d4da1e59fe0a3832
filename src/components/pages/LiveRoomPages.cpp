#include "components/pages/LiveRoomPages.h"

#include "business/sharing/LiveDesktopSharingStatusDataManager.h"
#include "business/video/LiveMovieControlModel.h"
#include "core/NotificationCenter.h"
#include "data/SeminarSDKNotificationNames.h"
#include "foundation/LiveRoomDataManager.h"

namespace aulivo {

void LiveRoomPages::initialize()
{
    QZContainer::initialize();
    containment = Containment::Uncontained;
}

void LiveRoomPages::enter()
{
    using Movie = LiveMovieStatusEvent;
    LiveRoomDataManager::getInstance()->addEventListener(LiveRoomDataPropertyChangeEvent::DID_CHANGE_ASSIGNED_INTERFACE,
                                                         {this, &LiveRoomPages::onRequest});
    const auto movie = LiveMovieControlModel::getInstance();
    movie->addEventListener(Movie::DID_START_MOVIE, {this, [this] { movieStart(); }});
    movie->addEventListener(Movie::DID_TERMINATE_MOVIE, {this, [this] { movieTerminate(); }});
    LiveDesktopSharingStatusDataManager::getInstance()->addEventListener(
        DesktopSharingClientDataManagerEvent::DID_UPDATE_DESKTOP_SHARING_STATUS_DATA,
        {this, &LiveRoomPages::onSharing});
    NotificationCenter::getDefaultCenter()->addObserver({this, [this](const Notification&) { stopFollowing(); }},
                                                        SeminarSDKNotificationNames::nWillDisconnectSeminar);
    requestLayout(static_cast<std::uint32_t>(LiveRoomDataManager::getInstance()->assignedInterface()));
    if (isMovieThere() || isDesktopShared())
        movieStart();
}

void LiveRoomPages::stopFollowing()
{
    LiveRoomDataManager::getInstance()->removeEventListenersOf(this);
    LiveMovieControlModel::getInstance()->removeEventListenersOf(this);
    LiveDesktopSharingStatusDataManager::getInstance()->removeEventListenersOf(this);
    NotificationCenter::getDefaultCenter()->removeObserver(this);
    removeLayoutManagerEvent();
}

void LiveRoomPages::destroy()
{
    removeAllChildren();
    QZContainer::destroy();
}

void LiveRoomPages::onRequest(LiveRoomDataPropertyChangeEvent& event)
{
    requestLayout(event.newValue().toUInt32());
}

void LiveRoomPages::onSharing()
{
    if (isDesktopShared())
        movieStart();
    else
        movieTerminate();
}

bool LiveRoomPages::isMovieThere()
{
    const auto movie = LiveMovieControlModel::getInstance()->currentMovieData();
    return movie && !movie->isNeutral();
}

bool LiveRoomPages::isDesktopShared()
{
    return LiveDesktopSharingStatusDataManager::getInstance()->activation();
}

}  // namespace aulivo

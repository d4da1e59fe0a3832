/*
 * Decides what the live room brings into view, for phones and tablets alike. News of the
 * presenter's requests, movies, shared desktops and the user's own speech arrives through
 * listeners that enter adds; each handler changes whereabouts and then calls showWhereabouts to
 * make it seen. Subclasses supply requestLayout, which translates a request into a layout of their
 * own. stopFollowing takes the listeners of enter away again.
 */
#include "components/pages/LiveRoomPages.h"

#include "business/sharing/LiveDesktopSharingStatusDataManager.h"
#include "business/speaking/LiveAudienceRemarkRequestModel.h"
#include "business/speaking/LiveAudienceRemarkRequestModelEvent.h"
#include "business/video/LiveMovieControlModel.h"
#include "data/LiveLayoutRequestType.h"
#include "data/settings/LiveDefine.h"
#include "foundation/LiveRoomDataManager.h"
#include "foundation/users/UserList.h"

namespace aulivo {
namespace {

bool isMovieThere()
{
    return LiveMovieControlModel::getInstance()->status() != MoviePlayData::NEUTRAL;
}

bool isMoviePlaying()
{
    return LiveMovieControlModel::getInstance()->status() == MoviePlayData::PLAYING;
}

}  // namespace

void LiveRoomPages::enter()
{
    using Movie = LiveMovieStatusEvent;
    LiveRoomDataManager::getInstance()->addEventListener(LiveRoomDataPropertyChangeEvent::DID_CHANGE_ASSIGNED_INTERFACE,
                                                         {this, &LiveRoomPages::onRequest});
    LiveMovieControlModel::getInstance()->addEventListener(
        {Movie::DID_START_MOVIE, Movie::DID_PAUSE_MOVIE, Movie::DID_FINISH_MOVIE, Movie::DID_TERMINATE_MOVIE},
        {this, &LiveRoomPages::onMovie});
    LiveDesktopSharingStatusDataManager::getInstance()->addEventListener(
        DesktopSharingClientDataManagerEvent::DID_UPDATE_DESKTOP_SHARING_STATUS_DATA,
        {this, &LiveRoomPages::onSharing});
    LiveAudienceRemarkRequestModel::getInstance()->addEventListener(
        LiveAudienceRemarkRequestModelEvent::DID_UNASSIGN_TO_BE_SPEAKER, {this, [this] { end(Show::OwnSpeech); }});
    UserList::getInstance()->addEventListener(UserListEvent::WILL_REMOVE_ALL_BY_DISCONNECT,
                                              {this, &LiveRoomPages::stopFollowing});
    // Listeners only hear of changes, so what is already going on is read here once: first the
    // request, then movies and desktops on top of it.
    requestLayout(static_cast<std::uint32_t>(LiveRoomDataManager::getInstance()->assignedInterface()));
    // Without this, the next news of a movie that already plays would pass for its start and bring
    // it into view again.
    _didMoviePlay = isMoviePlaying();
    bringIntoView();
}

void LiveRoomPages::stopFollowing()
{
    LiveRoomDataManager::getInstance()->removeEventListenersOf(this);
    LiveMovieControlModel::getInstance()->removeEventListenersOf(this);
    LiveDesktopSharingStatusDataManager::getInstance()->removeEventListenersOf(this);
    LiveAudienceRemarkRequestModel::getInstance()->removeEventListenersOf(this);
    // Only this one listener is removed: subclasses listen to the same UserList for speakers, and
    // removeEventListenersOf would take those listeners too.
    UserList::getInstance()->removeEventListener(UserListEvent::WILL_REMOVE_ALL_BY_DISCONNECT,
                                                 {this, &LiveRoomPages::stopFollowing});
    removeLayoutManagerEvent();
}

void LiveRoomPages::onRequest(LiveRoomDataPropertyChangeEvent& event)
{
    requestLayout(event.newValue().toUInt32());
    showWhereabouts();
}

bool LiveRoomPages::isHeld()
{
    using Request = LiveLayoutRequestType;
    const auto request = static_cast<std::uint32_t>(LiveRoomDataManager::getInstance()->assignedInterface());
    // Only these two requests can hold the audience. With the layout protected, a request for the
    // chat still leaves everybody free.
    const bool isForAll = request == Request::AUDIENCE_VIDEO_MAX || request == Request::AUDIENCE_WHITEBOARD_MAX;
    return isForAll && LiveDefine::getInstance()->isLayoutProtect();
}

/// Who can turn elsewhere stays there afterwards; the others are led back.
void LiveRoomPages::changeVideoMode()
{
    // The call comes before the choice, so that layout() below is read with the speech already
    // counted in.
    whereabouts.call(Show::OwnSpeech);
    if (!isHeld())
        whereabouts.choose(whereabouts.layout());
    showWhereabouts();
}

// Movies and shared desktops

void LiveRoomPages::onSharing()
{
    if (isDesktopShared())
        bringIntoView();
    else
        end(Show::Desktop);
}

/// News of a movie that plays on say no more than how far it is.
void LiveRoomPages::onMovie()
{
    // Exchanged before any return, so that the flag keeps up with all news. Paused to playing
    // gives didPlay false and calls the movie; playing to playing returns early; playing to paused
    // returns too, and the movie stays called until its status is NEUTRAL.
    const bool didPlay = std::exchange(_didMoviePlay, isMoviePlaying());
    if (!isMovieThere())
        return end(Show::Movie);
    if (!isMoviePlaying() || didPlay)
        return;
    whereabouts.call(Show::Movie);
    showWhereabouts();
}

void LiveRoomPages::bringIntoView()
{
    // Both may be there at once; each is called, and the view is brought up to date once for the
    // two.
    if (isDesktopShared())
        whereabouts.call(Show::Desktop);
    if (isMovieThere())
        whereabouts.call(Show::Movie);
    showWhereabouts();
}

void LiveRoomPages::end(Show show)
{
    whereabouts.end(show);
    showWhereabouts();
}

bool LiveRoomPages::isDesktopShared()
{
    return LiveDesktopSharingStatusDataManager::getInstance()->activation();
}

}  // namespace aulivo

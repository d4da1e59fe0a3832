/*
 * Ties the playback inherited from the base class to the recorded desktop. The status manager's
 * update event restarts the stream and its seek event moves it, while sharingData() decides
 * whether there is anything to play. The base class asks for that through shared(), and listeners
 * hear of it through tellWhetherShared().
 */
#include "ondemand/video/OndemandDesktopSharingVideoComponentModel.h"

#include "business/sharing/DesktopSharingVideoComponentModelEvent.h"
#include "business/video/VideoPlayModeManager.h"
#include "data/recording/OndemandRecDataConfiguration.h"

namespace aulivo {

using Self = OndemandDesktopSharingVideoComponentModel;
using Recorded = OndemandVideoDataManagerEvent;

OndemandDesktopSharingVideoComponentModel::OndemandDesktopSharingVideoComponentModel()
    : OndemandSharedVideoComponentModel(OndemandRecDataConfiguration::sharingStreamDatas())
{
}

void OndemandDesktopSharingVideoComponentModel::initialize()
{
    OndemandSharedVideoComponentModel::initialize();
    statusManager()->addEventListener(Recorded::DID_UPDATE_SHARING_STREAM, {this, &Self::didUpdateStream});
    statusManager()->addEventListener(Recorded::DID_SEEK_SHARING_STREAM, {this, &Self::didSeekStream});
    VideoPlayModeManager::setSharingVideoModel(share(this));
}

std::shared_ptr<OndemandStreamEventData> OndemandDesktopSharingVideoComponentModel::shared() const
{
    return statusManager()->sharingData();
}

void OndemandDesktopSharingVideoComponentModel::tellWhetherShared()
{
    using Told = DesktopSharingVideoComponentModelEvent;
    // Looks at shared() anew and remembers nothing of the last call, so listeners may get the same
    // event twice in a row.
    dispatchEvent(make<Told>(shared() ? Told::DID_START_DESKTOP_SHARING : Told::DID_TERMINATE_DESKTOP_SHARING));
}

double OndemandDesktopSharingVideoComponentModel::getCurrentNetStreamTime(int clockTimeMs) const
{
    return statusManager()->getSeekSharingSec(clockTimeMs);
}

}  // namespace aulivo

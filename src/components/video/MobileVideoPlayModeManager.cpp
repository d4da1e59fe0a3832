/*
 * Narrows the app's switch for video by the present layout: users, shared desktops and movies are
 * each received only if the switch is on and the layout has a view for them.
 */
#include "components/video/MobileVideoPlayModeManager.h"

#include "components/pages/LayoutPlayModeManager.h"
#include "components/pages/LayoutPlayModeManagerEvent.h"

namespace aulivo {

void MobileVideoPlayModeManager::initialize()
{
    // A new layout changes these answers without the switch being touched, so it must set off the
    // update itself.
    LayoutPlayModeManager::getInstance()->addEventListener(LayoutPlayModeManagerEvent::DID_UPDATE_LAYOUT,
                                                           {this, [this] { updateStaticReceiveVideo(); }});
}

bool MobileVideoPlayModeManager::staticReceiveUserVideo() const
{
    return appReceiveVideo() && LayoutPlayModeManager::getInstance()->isExistUserVideoView();
}

bool MobileVideoPlayModeManager::staticReceiveSharingVideo() const
{
    return appReceiveVideo() && LayoutPlayModeManager::getInstance()->isExistSharingVideoView();
}

bool MobileVideoPlayModeManager::staticReceiveMovieVideo() const
{
    return appReceiveVideo() && LayoutPlayModeManager::getInstance()->isExistMovieVideoView();
}

}  // namespace aulivo

/*
 * Ties a recording's seat to the model of the shared desktop and lets only visibility and the
 * switch for shared video decide whether it is seen.
 */
#pragma once

#include "components/video/MobileVideoPlayModeManager.h"
#include "components/video/OndemandUserSeatComponent.h"
#include "ondemand/video/OndemandDesktopSharingVideoComponentModel.h"

namespace aulivo {

/// The desktop that is shared in a recording.
class OndemandSharingSeatComponent final : public OndemandUserSeatComponent {
protected:
    [[nodiscard]] std::shared_ptr<VideoComponentModel> createModel() const override
    {
        return make<OndemandDesktopSharingVideoComponentModel>();
    }
    [[nodiscard]] bool showsPerson() const override { return false; }
    [[nodiscard]] bool enableShowVideo() const override
    {
        // userData() is not asked, so a desktop needs no known user.
        return isVisible() && MobileVideoPlayModeManager::getInstance()->staticReceiveSharingVideo();
    }
};

}  // namespace aulivo

/*
 * Feeds the base banner with the live seminar's image URL and rotation time, both read from
 * LiveDefine at each call, and has it reload when the login state becomes true.
 */
#include "components/room/LiveBannerComponent.h"

#include "data/settings/LiveDefine.h"
#include "foundation/LiveRoomDataManager.h"

namespace aulivo {

void LiveBannerComponent::initialize()
{
    BannerComponent::initialize();
    LiveRoomDataManager::getInstance()->addEventListener(LiveRoomDataPropertyChangeEvent::DID_CHANGE_LOGINED,
                                                         {this, &LiveBannerComponent::onLogin});
}

Value LiveBannerComponent::bannerImageURL() const
{
    return LiveDefine::getInstance()->bannerImageURL();
}

double LiveBannerComponent::bannerRotationDuration() const
{
    return LiveDefine::getInstance()->bannerRotationDuration();
}

void LiveBannerComponent::onLogin(LiveRoomDataPropertyChangeEvent& event)
{
    // A change to a false value leaves the banners as they are.
    if (event.newValue().truth())
        reload();
}

}  // namespace aulivo

#include "components/room/LiveBannerComponent.h"

#include "data/settings/LiveDefine.h"
#include "foundation/LiveCore.h"
#include "foundation/LiveRoomDataPropertyChangeEvent.h"

namespace aulivo {

void LiveBannerComponent::initialize()
{
    BannerComponent::initialize();
    _core = LiveCore::getInstance();
    _core->addEventListener(LiveRoomDataPropertyChangeEvent::DID_CHANGE_LOGINED, {this, &LiveBannerComponent::onLogin});
}

void LiveBannerComponent::destroy()
{
    _core->removeEventListenersOf(this);
    BannerComponent::destroy();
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
    if (event.newValue().truth())
        reload();
}

}  // namespace aulivo

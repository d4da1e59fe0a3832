#pragma once

#include "components/pages/SingleViewMode.h"
#include "components/room/LiveBannerComponent.h"

namespace aulivo {

/// The banners. Worth a visit while there are any.
class LiveBannerMode final : public SingleViewMode {
public:
    LiveBannerMode() : SingleViewMode(make<LiveBannerComponent>(), LayoutPlayModeManager::MAX_BANNER_LAYOUT) {}

    [[nodiscard]] bool isShowTarget() const override
    {
        return static_cast<const LiveBannerComponent&>(*view()).length() > 0;
    }
};

}  // namespace aulivo

/*
 * Supplies the base banner with image URL and rotation time from OndemandDefine, read at each
 * call, and adds no listeners or state of its own.
 */
#pragma once

#include "components/room/BannerComponent.h"
#include "data/settings/OndemandDefine.h"

namespace aulivo {

/// The banners of a recorded seminar.
class OndemandBannerComponent final : public BannerComponent {
protected:
    [[nodiscard]] Value bannerImageURL() const override { return OndemandDefine::getInstance()->bannerImageURL(); }
    [[nodiscard]] double bannerRotationDuration() const override
    {
        return OndemandDefine::getInstance()->bannerRotationDuration();
    }
};

}  // namespace aulivo

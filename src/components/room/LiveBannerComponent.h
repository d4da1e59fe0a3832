#pragma once

#include "components/room/BannerComponent.h"

namespace aulivo {

class LiveRoomDataPropertyChangeEvent;

/// The banners of the live seminar; each login brings them anew.
class LiveBannerComponent final : public BannerComponent {
protected:
    void initialize() override;
    [[nodiscard]] Value bannerImageURL() const override;
    [[nodiscard]] double bannerRotationDuration() const override;

private:
    void onLogin(LiveRoomDataPropertyChangeEvent& event);
};

}  // namespace aulivo

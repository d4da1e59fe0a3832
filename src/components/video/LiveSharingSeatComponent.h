#pragma once

#include "components/video/LiveUserSeatComponent.h"

namespace aulivo {

/// The desktop that somebody shares. Passes on when its stream starts and stops (VideoComponentModelEvent).
class LiveSharingSeatComponent final : public LiveUserSeatComponent {
protected:
    [[nodiscard]] std::shared_ptr<VideoComponentModel> createModel() const override;
    void modelAddEventListener() override;

    [[nodiscard]] bool showsPerson() const override { return false; }
    [[nodiscard]] bool enableShowVideo() const override;
};

}  // namespace aulivo

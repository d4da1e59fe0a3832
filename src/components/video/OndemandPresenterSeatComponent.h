#pragma once

#include "components/video/OndemandUserSeatComponent.h"

namespace aulivo {

/// The presenter of a recording. Makes room for a shared desktop and for movies, and says so.
class OndemandPresenterSeatComponent final : public OndemandUserSeatComponent {
protected:
    [[nodiscard]] std::shared_ptr<VideoComponentModel> createModel() const override;
    [[nodiscard]] std::shared_ptr<QZContainer> createVideoDisablePanel() const override;
    void modelAddEventListener() override;
    [[nodiscard]] QString terminatedVideoAnnounce() const override;
};

}  // namespace aulivo

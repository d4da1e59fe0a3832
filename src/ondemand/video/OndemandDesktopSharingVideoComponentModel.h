#pragma once

#include "ondemand/video/OndemandSharedVideoComponentModel.h"

namespace aulivo {

/// The shared desktop of a recording, without a sound. Dispatches DesktopSharingVideoComponentModelEvents.
class OndemandDesktopSharingVideoComponentModel final : public OndemandSharedVideoComponentModel {
public:
    OndemandDesktopSharingVideoComponentModel();

    void setStaticReceiveAudio(bool /*receives*/) override {}

protected:
    void initialize() override;
    [[nodiscard]] std::shared_ptr<OndemandStreamEventData> shared() const override;
    void tellWhetherShared() override;
    [[nodiscard]] double getCurrentNetStreamTime(int clockTimeMs) const override;
    void applyReceiveAudio() override { setReceiveAudio(false); }
};

}  // namespace aulivo

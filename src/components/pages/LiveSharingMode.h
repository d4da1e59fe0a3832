#pragma once

#include "components/pages/ModeChangeableBaseMode.h"

namespace aulivo {

class LiveSharingSeatComponent;

/// The shared desktop. Worth a visit while one plays.
class LiveSharingMode final : public ModeChangeableBaseMode {
public:
    [[nodiscard]] bool isShowTarget() const override { return _isSharing; }
    void layout() override;
    void destroy() override;

protected:
    void initialize() override;

private:
    std::shared_ptr<LiveSharingSeatComponent> _sharingVideo;
    bool _isSharing = false;
};

}  // namespace aulivo

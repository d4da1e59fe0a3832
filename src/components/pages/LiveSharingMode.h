#pragma once

#include "components/pages/SingleViewMode.h"

namespace aulivo {

/// The shared desktop. Worth a visit while one plays.
class LiveSharingMode final : public SingleViewMode {
public:
    LiveSharingMode();

    [[nodiscard]] bool isShowTarget() const override { return _isSharing; }

protected:
    void initialize() override;

private:
    bool _isSharing = false;
};

}  // namespace aulivo

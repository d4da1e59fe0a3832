#pragma once

#include "components/player/LoadingOverlay.h"

namespace aulivo {

/// Covers the room of a recording while that moves to another scene or time.
class OndemandLoadingComponent final : public LoadingOverlay {
public:
    void destroy() override;

protected:
    void initialize() override;
};

}  // namespace aulivo

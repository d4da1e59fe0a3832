#pragma once

#include "components/player/LoadingOverlay.h"

namespace aulivo {

/// Covers the room of a recording when that moves to another scene or time, and while its clock waits for streams.
class OndemandLoadingComponent final : public LoadingOverlay {
protected:
    void initialize() override;
};

}  // namespace aulivo

#pragma once

#include "foundation/video/LiveStreamObserver.h"

namespace aulivo {

/// Some tools send a shared desktop only where something moves on it: then it may stand still for long.
class LiveDesktopStreamObserver final : public LiveStreamObserver {
public:
    using LiveStreamObserver::LiveStreamObserver;

    [[nodiscard]] bool isMissed() const override { return wasSteady(); }
};

}  // namespace aulivo

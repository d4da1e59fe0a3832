#pragma once

#include "data/recording/OndemandStreamEventData.h"

namespace aulivo {

/// A shared desktop is shown, or no longer.
class OndemandDesktopSharingStatusData final : public OndemandStreamEventData {
public:
    explicit OndemandDesktopSharingStatusData(const Value& args);

    const bool useAsMultiCamera;  ///< the presenter's picture stays beside it
    const bool activation;

    /// Unlike all other recorded streams, a shared desktop is asked for without the name of its container.
    [[nodiscard]] QString streamName() const override;
};

}  // namespace aulivo

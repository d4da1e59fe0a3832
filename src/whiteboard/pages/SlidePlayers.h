#pragma once

#include "core/Provided.h"
#include "whiteboard/drawing/SlidePlayer.h"

namespace aulivo {

/// Where players for converted slides come from. This client has none: its boards show the slides' still pictures.
class SlidePlayers : public Provided<SlidePlayers> {
public:
    /// Begins to fetch the slide. Some bring their player along (`isAs3`).
    [[nodiscard]] virtual std::shared_ptr<SlidePlayer> open(const QString& /*url*/, bool /*isAs3*/) { return nullptr; }
};

}  // namespace aulivo

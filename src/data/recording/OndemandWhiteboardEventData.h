#pragma once

#include "data/recording/OndemandEventData.h"
#include "data/whiteboard/WhiteboardEventData.h"

namespace aulivo {

/// Something that was done on a recorded page.
class OndemandWhiteboardEventData final : public OndemandEventData {
public:
    explicit OndemandWhiteboardEventData(const Value& args);

    /// What the board takes. None where the code says it all, and when a field is missing or one too many.
    const std::shared_ptr<WhiteboardEventData> data;
};

}  // namespace aulivo

#pragma once

#include "data/whiteboard/WhiteboardEventData.h"

namespace aulivo {

/// A pointer appears or goes.
class PointerInitData final : public WhiteboardEventData {
public:
    static std::shared_ptr<PointerInitData> create(const Value& message)  ///< none for nothing
    {
        if (message.isNothing())
            return nullptr;
        auto pointer = by<PointerInitData>(message);
        pointer->mode = message["data"].truth();
        return pointer;
    }

    bool mode = false;  ///< it is shown
};

}  // namespace aulivo

#pragma once

#include "data/whiteboard/WhiteboardEventData.h"

namespace aulivo {

/// A pointer appears or goes.
class PointerInitData final : public WhiteboardEventData {
public:
    PointerInitData(double id, bool mode) : WhiteboardEventData(id), mode(mode) {}

    static std::shared_ptr<PointerInitData> create(const Value& message)  ///< none for nothing
    {
        return message.isNothing() ? nullptr : by<PointerInitData>(message, message["data"].truth());
    }

    bool mode;  ///< it is shown
};

}  // namespace aulivo

#pragma once

#include "foundation/LiveModels.h"
#include "whiteboard/drawing/WhiteboardStatusManager.h"

namespace aulivo {

/// Hands what the live session tells its models to those that exist.
class SessionModels final : public LiveModels {
public:
    static void provide() { setCurrent(make<SessionModels>()); }

    void setWhiteboardId(const Value& id) override { WhiteboardStatusManager::getInstance()->id = id.toInt32(); }
};

}  // namespace aulivo

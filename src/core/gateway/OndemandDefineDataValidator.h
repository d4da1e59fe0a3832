/*
 * Supplies what DefineDataValidator needs to judge a recording's settings: which values must be
 * there, and the player's name.
 */
#pragma once

#include "core/gateway/DefineDataValidator.h"

namespace aulivo {

/// For the settings of a recording.
class OndemandDefineDataValidator final : public DefineDataValidator {
protected:
    [[nodiscard]] bool checkInadequateData(const Value& data) const override
    {
        // True means nothing is missing; a single value without truth makes it false.
        return data["centerFmsAddress"].truth() && data["whiteboardFmsAddress"].truth() && data["roomId"].truth() &&
               data["ondemandId"].truth() && data["fsoPath"].truth() && data["flvPath"].truth();
    }
    [[nodiscard]] QString playerName() const override { return "On-demand Player"; }
};

}  // namespace aulivo

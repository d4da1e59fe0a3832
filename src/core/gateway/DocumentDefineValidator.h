/*
 * Supplies the document player's name and its test for complete settings to the shared validation.
 */
#pragma once

#include "core/gateway/DefineDataValidator.h"

namespace aulivo {

/// For the settings of a stored document.
class DocumentDefineValidator final : public DefineDataValidator {
protected:
    [[nodiscard]] bool checkInadequateData(const Value& data) const override
    {
        // Either of the two address fields is enough, but the other three are each required.
        return (data["whiteboardFmsAddress"].truth() || data["whiteboardFmsAddressList"].truth()) &&
               data["roomId"].truth() && data["ondemandId"].truth() && data["fsoPath"].truth();
    }
    [[nodiscard]] QString playerName() const override { return "Document Player"; }
};

}  // namespace aulivo

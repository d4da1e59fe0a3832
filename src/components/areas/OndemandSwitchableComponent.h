/*
 * Fills in the four hooks of SwitchableComponent and adds no state of its own; tabs, switching and
 * layout stay with the base class.
 */
#pragma once

#include "components/areas/SwitchableComponent.h"

namespace aulivo {

/// As the recording's settings want it.
class OndemandSwitchableComponent final : public SwitchableComponent {
protected:
    // Must name at least one area, as the base class falls back to the first.
    [[nodiscard]] std::vector<std::uint32_t> areaList() const override;
    [[nodiscard]] std::uint32_t initActiveType() const override;
    [[nodiscard]] std::shared_ptr<SwitchableContainer> createChatComponent(double buttonDisabledWidth) const override;
    [[nodiscard]] std::shared_ptr<SwitchableContainer> createDescComponent() const override;
};

}  // namespace aulivo

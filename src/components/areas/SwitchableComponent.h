#pragma once

#include "components/areas/SwitchableContainer.h"
#include "runtime/kit/CheckBox.h"

namespace aulivo {

/// The chat and what is known of the seminar share one place; where there are both, tabs at the lower right switch
/// between them. Derived classes bring them in.
class SwitchableComponent : public QZContainer {
public:
    void layout() override;
    void destroy() override;

protected:
    void initialize() override;

    [[nodiscard]] virtual std::vector<std::uint32_t> areaList() const = 0;  ///< CustomAreaTypes, in order
    [[nodiscard]] virtual std::uint32_t initActiveType() const = 0;
    [[nodiscard]] virtual std::shared_ptr<SwitchableContainer> createChatComponent(
        double buttonDisabledWidth) const = 0;
    [[nodiscard]] virtual std::shared_ptr<SwitchableContainer> createDescComponent() const = 0;

private:
    struct Area {
        std::shared_ptr<CheckBox> button;
        std::shared_ptr<SwitchableContainer> component;
    };

    void addArea(std::uint32_t type, bool isSingle);
    void switchCompoent(const CheckBox* chosen);

    std::vector<Area> _areas;
};

}  // namespace aulivo

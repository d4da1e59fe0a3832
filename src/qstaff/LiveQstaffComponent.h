#pragma once

#include "qstaff/QstaffComponent.h"

namespace aulivo {

/// The staff's way to its panel in a live room.
class LiveQstaffComponent final : public QstaffComponent {
protected:
    [[nodiscard]] std::shared_ptr<QstaffManager> createManager() const override;
    [[nodiscard]] std::shared_ptr<QstaffPanel> createPanel() const override;
};

}  // namespace aulivo

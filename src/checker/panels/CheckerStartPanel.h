#pragma once

#include "checker/panels/CheckerPanel.h"

namespace aulivo {

/// Where a check begins: what it is for, and a way to its settings.
class CheckerStartPanel final : public CheckerPanel {
public:
    void layout() override;

protected:
    void initialize() override;

private:
    std::shared_ptr<QZLabel> _shiftAdvancedModeLabel;
};

}  // namespace aulivo

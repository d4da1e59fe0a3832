#pragma once

#include "runtime/kit/CellRenderer.h"

namespace aulivo {

class QZLabel;
class SkinnableComponent;

/// The name of a contract, marked when it is the chosen one.
class QidAccountListCellRenderer final : public CellRenderer {
public:
    static constexpr double HEIGHT = 42;  ///< design units

protected:
    void initialize() override;
    void draw() override;

private:
    std::shared_ptr<SkinnableComponent> _background;
    std::shared_ptr<QZLabel> _label;
};

}  // namespace aulivo

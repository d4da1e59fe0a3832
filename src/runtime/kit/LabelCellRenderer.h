#pragma once

#include "runtime/kit/CellRenderer.h"
#include "runtime/kit/StateFormats.h"
#include "runtime/text/TextField.h"

namespace aulivo {

/// A row that shows its item's "label" in the middle, cut where it is too long.
class LabelCellRenderer : public CellRenderer {
public:
    [[nodiscard]] const std::shared_ptr<TextField>& textField() const { return _field; }
    void setFormat(const TextFormat& format);  ///< for every state
    void setFormat(const TextFormat& format, const QString& state);

protected:
    void initialize() override;
    void draw() override;

private:
    std::shared_ptr<TextField> _field = make<TextField>();
    StateFormats _formats;
};

}  // namespace aulivo

#pragma once

#include "whiteboard/drawing/IWhitebordDataRender.h"

namespace aulivo {

class TextField;

/// One text.
class TextLayer final : public IWhitebordDataRender {
public:
    TextLayer(const QString& text, QRgb color, double sizeCode);

    void setText(const QString& text);
    void clear() override { setText({}); }

    /// How much larger than usual the texts of a size code are.
    [[nodiscard]] static double scaleOf(double sizeCode);

protected:
    void initialize() override;

private:
    std::shared_ptr<TextField> _field;
};

}  // namespace aulivo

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

    /// A field that shows or takes such a text, where it lies in the layer.
    [[nodiscard]] static std::shared_ptr<TextField> makeField(QRgb color, double sizeCode);

protected:
    void initialize() override;

private:
    std::shared_ptr<TextField> _field;
};

}  // namespace aulivo

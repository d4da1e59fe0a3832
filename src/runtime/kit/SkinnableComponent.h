#pragma once

#include "runtime/kit/Control.h"
#include "runtime/kit/Skin.h"

namespace aulivo {

/// Wears a skin and shows its state with it. Used as it is, it is a picture.
class SkinnableComponent : public Control {
public:
    virtual void setSkin(const std::shared_ptr<Skin>& skin);  ///< none: nothing to wear
    [[nodiscard]] const std::shared_ptr<Skin>& skin() const { return _skin; }

protected:
    [[nodiscard]] virtual QString state() const;  ///< a `ControlState`
    void showState() override;
    [[nodiscard]] QSizeF naturalSize() const override { return _skinSize; }
    void arrange() override;
    [[nodiscard]] virtual QRectF skinRect() const { return {0, 0, width(), height()}; }

private:
    std::shared_ptr<Skin> _skin;
    QSizeF _skinSize{0, 0};
};

}  // namespace aulivo

#pragma once

#include "runtime/kit/LabelButton.h"

namespace aulivo {

/// A button that is on or off. Each tap turns it over and dispatches "change"; its owner may set it without.
/// With a label the skin is an icon in front of it, else it fills the control: as a switch, tab or picture.
class CheckBox : public LabelButton {
public:
    static inline const QString change = QStringLiteral("change");

    [[nodiscard]] bool isSelected() const { return _isSelected; }
    virtual void setSelected(bool selected);

    /// In front of a label, and at least as high as a line of it. A larger icon is drawn smaller.
    [[nodiscard]] QSizeF iconRoom() const { return _iconRoom; }
    void setIconRoom(QSizeF room);

protected:
    void initialize() override;
    virtual void tapped();

    [[nodiscard]] QString state() const override;
    [[nodiscard]] FaceSkin::Look plainLook() const override { return FaceSkin::Look::Tick; }
    [[nodiscard]] QSizeF naturalSize() const override;
    [[nodiscard]] QRectF skinRect() const override;
    [[nodiscard]] QRectF labelRect() const override;

private:
    bool _isSelected = false;
    QSizeF _iconRoom{32, 22};
};

}  // namespace aulivo

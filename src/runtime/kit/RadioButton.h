#pragma once

#include "runtime/kit/CheckBox.h"

namespace aulivo {

/// One of several choices. Selecting it clears the others of the same group name; a tap never clears it.
class RadioButton : public CheckBox {
public:
    void setSelected(bool selected) override;
    [[nodiscard]] const QString& groupName() const { return _groupName; }
    void setGroupName(const QString& name) { _groupName = name; }

protected:
    void initialize() override;

    void tapped() override;
    [[nodiscard]] FaceSkin::Look plainLook() const override { return FaceSkin::Look::Dot; }

private:
    QString _groupName;
};

}  // namespace aulivo

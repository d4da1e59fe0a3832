#pragma once

#include "app/Text.h"
#include "runtime/kit/CheckBox.h"
#include "ui/QZContainer.h"

namespace aulivo {

class QZLabel;

/// A row with a text and a switch. Dispatches "change" at each tap on the switch.
class CamMicToggleComponent final : public QZContainer {
public:
    static inline const QString change = CheckBox::change;

    explicit CamMicToggleComponent(Text description, bool initSelected = false);

    [[nodiscard]] bool isSelected() const { return _switch->isSelected(); }
    void setEnabled(bool enabled) override;
    void layout() override;

protected:
    void initialize() override;

private:
    Text _description;
    bool _initSelected;
    std::shared_ptr<QZLabel> _label;
    std::shared_ptr<CheckBox> _switch;
};

}  // namespace aulivo

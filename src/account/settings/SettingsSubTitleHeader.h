#pragma once

#include "ui/QZContainer.h"

namespace aulivo {

class CheckBox;
class QZLabel;
class SkinnableComponent;

/// The title of a part of the settings that folds out. Whoever shows it hears its clicks.
class SettingsSubTitleHeader final : public QZContainer {
public:
    explicit SettingsSubTitleHeader(QString title) : _title(std::move(title)) {}

    [[nodiscard]] bool selected() const { return _selected; }  ///< its part is folded out
    void setSelected(bool selected);

    void layout() override;

protected:
    void initialize() override;

private:
    QString _title;
    bool _selected = false;
    std::shared_ptr<SkinnableComponent> _background;
    std::shared_ptr<QZLabel> _titleLabel;
    std::shared_ptr<CheckBox> _icon;
};

}  // namespace aulivo

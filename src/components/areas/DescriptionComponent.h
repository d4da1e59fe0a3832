#pragma once

#include "app/Text.h"
#include "components/areas/SwitchableContainer.h"

namespace aulivo {

class QZLabel;
class QZScrollPanel;

/// A seminar's title and description, to be scrolled.
class DescriptionComponent final : public SwitchableContainer {
public:
    DescriptionComponent(QString title, QString description);

    void layout() override;

protected:
    void initialize() override;

private:
    void addText(Text header, const QString& text);

    QString _title;
    QString _description;
    std::shared_ptr<QZContainer> _content;
    std::vector<std::shared_ptr<QZLabel>> _texts;  // headers and what belongs to them, in turn
    std::shared_ptr<QZScrollPanel> _panel;
};

}  // namespace aulivo

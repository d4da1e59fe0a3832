#pragma once

#include <QStringList>

#include "ui/QZLabelButton.h"
#include "ui/QZScreen.h"

namespace aulivo {

class QZLabel;

/// A message that has to be answered before anything else can be touched. Dispatches one QZAlertEvent, after it has
/// left the screen. Newer alerts cover older ones, which come back.
class QZAlert final : public QZScreen {
    struct Content {
        QString title;
        QString message;
        QString cancelButtonLabel;
        QStringList otherButtonLabels;
    };

public:
    static std::shared_ptr<QZAlert> show(const QString& title = {}, const QString& message = {},
                                         const QString& cancelButtonLabel = QStringLiteral("OK"),
                                         const QStringList& otherButtonLabels = {});

    explicit QZAlert(Content content) : _content(std::move(content)) {}

    void layout() override;

protected:
    void initialize() override;

private:
    std::shared_ptr<QZLabel> addText(const QString& text, bool bold);  ///< none for an empty text
    void wrapTexts();
    void addButtons();
    void drawPanelBackground();
    void press(std::size_t index);

    Content _content;
    std::shared_ptr<Component> _panel;
    std::shared_ptr<QZLabel> _titleLabel;
    std::shared_ptr<QZLabel> _messageLabel;
    std::vector<std::shared_ptr<QZLabelButton>> _buttons;  // the cancel button first
    QSizeF _wrappedFor;
};

}  // namespace aulivo

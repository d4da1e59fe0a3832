#pragma once

#include "core/EventListenerStore.h"
#include "ui/QZActionButtonInfo.h"
#include "ui/QZScreen.h"

namespace aulivo {

class QZLabel;
class QZLabelButton;

/// A question that slides up from the bottom edge. A press closes the sheet, then calls the button's own callback, then
/// dispatches "close". A sheet that is closed from outside does neither.
class QZActionSheet final : public QZScreen {
    struct Content {
        QString title;
        QString message;
        std::shared_ptr<Component> optionalView;
        std::vector<QZActionButtonInfo> buttonInfos;
    };

public:
    static inline const QString CLOSE = QStringLiteral("close");

    static std::shared_ptr<QZActionSheet> show(const QString& title, const QString& message,
                                               const std::vector<QZActionButtonInfo>& buttonInfos,
                                               const std::shared_ptr<Component>& optionalView = nullptr);

    explicit QZActionSheet(Content content) : _content(std::move(content)) {}

    [[nodiscard]] bool isQuestion() const { return _content.buttonInfos.size() > 1; }  ///< else it only tells something
    void withdraw();                                                                   ///< unanswered
    [[nodiscard]] double panelHeight() const { return _panelHeight; }                  ///< at the window's lower edge

    void layout() override;
    void destroy() override;
    void didCloseModal() override { destroy(); }

protected:
    void initialize() override;

private:
    std::shared_ptr<QZLabel> addText(const QString& text);  ///< none for an empty text
    void wrapTexts();
    void addButtons();
    void drawPanelBackground();
    void press(const QZActionButtonInfo& info);

    Content _content;
    std::shared_ptr<Component> _panel;
    std::shared_ptr<QZLabel> _titleLabel;
    std::shared_ptr<QZLabel> _messageLabel;
    std::vector<std::shared_ptr<QZLabelButton>> _buttons;
    double _wrappedWidth = 0;
    double _panelHeight = 0;
    EventListenerStore _listeners;
};

}  // namespace aulivo

/*
 * Builds a popup of texts and buttons over a dimmed background and draws a bordered gradient panel
 * behind them. show() passes the alert to the application, and initialize() creates the children.
 * Each layout() wraps the texts, lets the base class place everything and then sizes the panel
 * from the measured parts. The place of a button in _buttons is the answer that press() sends in
 * the QZAlertEvent.
 */
#include "ui/QZAlert.h"

#include <cmath>

#include "runtime/input/PointerEvent.h"
#include "runtime/kit/Spacer.h"
#include "ui/QZAlertEvent.h"
#include "ui/QZMobileApplication.h"
#include "ui/QZMobileUtil.h"
#include "ui/parts.h"

namespace aulivo {

using QZMobileUtil::optimizeSize;

std::shared_ptr<QZAlert> QZAlert::show(const QString& title, const QString& message, const QString& cancelButtonLabel,
                                       const QStringList& otherButtonLabels)
{
    auto alert = make<QZAlert>(Content{title, message, cancelButtonLabel, otherButtonLabels});
    QZMobileApplication::getInstance()->showPopupView(alert);
    return alert;
}

void QZAlert::initialize()
{
    QZScreen::initialize();
    setBackground(0x000000, 0.7);

    _panel = make<Component>();
    _panel->containment = Containment::Background;
    addChild(_panel);
    addChild(make<Spacer>(50));
    _titleLabel = addText(_content.title, true);
    _messageLabel = addText(_content.message, false);
    addButtons();
    addChild(make<Spacer>(50));
}

std::shared_ptr<QZLabel> QZAlert::addText(const QString& text, bool bold)
{
    if (text.isEmpty())
        return nullptr;
    TextFormat format = QZMobileUtil::createTextFormat();
    format.bold = bold;
    format.colour = 0xFFFFFF;
    const auto label = parts::addLabel(*this, format, text, Containment::Contained);
    // The panel is light at its upper end
    label->setFilters({Filter::dropShadow(optimizeSize(1), 90, QColor(0, 0, 0, 200), optimizeSize(3), 1.5)});
    addChild(make<Spacer>(optimizeSize(10), SizeUnit::Pixels));
    return label;
}

void QZAlert::wrapTexts()
{
    const QSizeF size(width(), height());
    // Both sides count here, because the texts are fitted to width and height. An empty size
    // returns before it is stored, so the first real size still causes a wrap.
    if (size.isEmpty() || std::exchange(_wrappedFor, size) == size)
        return;
    for (const auto& label : {_titleLabel, _messageLabel}) {
        if (label)
            label->settleWithin(width() - 2 * (optimizeSize(50) + optimizeSize(15)), height() - optimizeSize(150));
    }
}

void QZAlert::addButtons()
{
    const bool hasCancelButton = !_content.cancelButtonLabel.isEmpty();
    QStringList labels = _content.otherButtonLabels;
    if (hasCancelButton)
        labels.prepend(_content.cancelButtonLabel);
    // Empty labels get no button and use up no index: "A", "" and "B" without a cancel button
    // become 0 and 1.
    labels.removeAll(QString());

    for (const QString& label : labels) {
        const auto button = QZLabelButton::create(label, hasCancelButton && _buttons.empty());
        // The index is read before push_back(), so it is the place this button is about to take.
        // Cancel label "No" with others "Yes" and "Later" gives 0, 1 and 2.
        button->addEventListener(PointerEvent::click, {this, [this, index = _buttons.size()] { press(index); }});
        _buttons.push_back(button);
    }
    QZLabelButton::align(_buttons);
    for (const auto& button : _buttons)
        addChild(button);
    // This second addChild() changes only the place among the children. The order in _buttons
    // stays, so index 0 still means cancel.
    if (hasCancelButton)
        addChild(_buttons.front());  // it stands below the others
}

void QZAlert::drawPanelBackground()
{
    double panelWidth = 0;
    double panelHeight = 0;
    for (const auto& label : {_titleLabel, _messageLabel}) {
        if (!label)
            continue;
        panelWidth = std::max(panelWidth, label->width());
        // If optimizeSize() gave back its argument, labels 30 and 60 high and two buttons of 50
        // would give 50 + 80 + 55 + 55 = 240, before the limit of the window height less 50.
        panelHeight += label->height() + optimizeSize(5) + optimizeSize(10) + optimizeSize(5);
    }
    for (const auto& button : _buttons) {
        panelWidth = std::max(panelWidth, button->width());
        panelHeight += button->height() + optimizeSize(5);
    }
    panelWidth = std::min(panelWidth + optimizeSize(15), width() - optimizeSize(50));
    panelHeight = std::min(panelHeight, height() - optimizeSize(50));

    _panel->setPosition(std::floor((width() - panelWidth) / 2), std::floor((height() - panelHeight) / 2));

    // The texts are white: the light end of the panel lies above them
    const auto& firstText = _titleLabel ? _titleLabel : _messageLabel;
    // The share of the panel above the first text, where the gradient ends. With the panel at y
    // 200, 300 high, and the text at y 260 it is 60 / 300 = 0.2, a ratio of 51. Without texts it
    // is 1 and the gradient runs over the whole panel.
    const double darkFrom = firstText ? std::clamp((firstText->y() - _panel->y()) / panelHeight, 0.0, 1.0) : 1;

    Graphics& graphics = _panel->graphics();
    graphics.clear();
    graphics.lineStyle(optimizeSize(2), 0xFFFFFF, 1, true);
    graphics.beginFill(Gradient{.colours = {0xCCCCCC, 0x666666},
                                .ratios = {0, 255 * darkFrom},
                                .box = {0, 0, panelWidth, panelHeight},
                                .angleDegrees = 90});
    graphics.drawRoundRect(0, 0, panelWidth, panelHeight, optimizeSize(12), optimizeSize(12));
    graphics.endFill();
}

void QZAlert::layout()
{
    wrapTexts();
    QZScreen::layout();
    if (_panel)
        drawPanelBackground();
}

void QZAlert::press(std::size_t index)
{
    const auto self = share(this);
    stopListening();
    QZMobileApplication::getInstance()->hidePopupView(self);
    // Sent after the hiding but before destroy(), so handlers hear it from an alert that has not
    // been destroyed yet. self keeps the object alive up to there.
    dispatchEvent(make<QZAlertEvent>(static_cast<std::uint32_t>(index)));
    destroy();
}

}  // namespace aulivo

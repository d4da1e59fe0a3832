/*
 * Builds a sheet of texts, buttons and an optional view at the lower edge and draws a gradient
 * panel behind them. show() hands the sheet to the application, and initialize() adds the children
 * from top to bottom. Each layout() wraps the texts, lets the base class place the children and
 * then measures them for the panel, so this order matters. A press or withdraw() hides the sheet
 * and destroys it, which also drops the button listeners.
 */
#include "ui/QZActionSheet.h"

#include <cmath>

#include "runtime/input/PointerEvent.h"
#include "runtime/kit/Spacer.h"
#include "ui/QZLabelButton.h"
#include "ui/QZMobileApplication.h"
#include "ui/QZMobileUtil.h"
#include "ui/QZNotify.h"
#include "ui/parts.h"

namespace aulivo {

using QZMobileUtil::optimizeSize;

std::shared_ptr<QZActionSheet> QZActionSheet::show(const QString& title, const QString& message,
                                                   const std::vector<QZActionButtonInfo>& buttonInfos,
                                                   const std::shared_ptr<Component>& optionalView)
{
    auto sheet = make<QZActionSheet>(Content{title, message, optionalView, buttonInfos});
    QZMobileApplication::getInstance()->presentModalView(sheet);
    return sheet;
}

void QZActionSheet::initialize()
{
    QZScreen::initialize();
    setBackground(0x000000, 0);  // unseen, but it takes every touch beside the buttons

    const auto addGap = [this] { addChild(make<Spacer>(optimizeSize(10), SizeUnit::Pixels)); };
    // Added before the texts and buttons so that it lies behind them.
    _panel = make<Component>();
    _panel->containment = Containment::Background;
    addChild(_panel);
    addChild(make<Spacer>(100));
    addGap();
    _titleLabel = addText(_content.title);
    _messageLabel = addText(_content.message);
    addButtons();
    if (_content.optionalView) {
        addGap();
        addChild(_content.optionalView);
    }
    addGap();
}

std::shared_ptr<QZLabel> QZActionSheet::addText(const QString& text)
{
    if (text.isEmpty())
        return nullptr;
    const TextFormat format =
        QZMobileUtil::boldText(QZMobileUtil::DEFAULT_FONT_SIZE, 0x1C1C1C, TextFormat::Align::Center);
    const auto label = parts::addLabel(*this, format, text, Containment::Contained);
    addChild(make<Spacer>(optimizeSize(10), SizeUnit::Pixels));
    return label;
}

void QZActionSheet::addButtons()
{
    for (const QZActionButtonInfo& info : _content.buttonInfos) {
        const auto button = QZLabelButton::create(info.label(), info.isCancel());
        _listeners.addEventListener(button, PointerEvent::click, {this, [this, info] { press(info); }});
        addChild(button);
        _buttons.push_back(button);
    }
    QZLabelButton::align(_buttons);
}

void QZActionSheet::wrapTexts()
{
    // The exchange stores the new width and yields the old one, so the texts are wrapped again
    // only when the width has changed. A width of 0 returns before the exchange and is not
    // remembered.
    if (width() <= 0 || std::exchange(_wrappedWidth, width()) == width())
        return;
    for (const auto& label : {_titleLabel, _messageLabel}) {
        if (label)
            label->settleWithin(width() - optimizeSize(150), height());
    }
}

void QZActionSheet::layout()
{
    wrapTexts();
    QZScreen::layout();
    if (_panel)
        drawPanelBackground();
}

void QZActionSheet::drawPanelBackground()
{
    double panelWidth = 0;
    // If optimizeSize() gave back its argument, a title 30 high, a message 60 high and two buttons
    // of 50 would need 10 + 40 + 70 + 100 + 10 = 230. In a window 800 high the panel then starts
    // at y 570.
    double panelHeight = optimizeSize(10);
    const auto reserve = [&](const Component& part, double gap) {
        panelWidth = std::max(panelWidth, part.width());
        panelHeight += part.height() + gap;
    };
    for (const auto& label : {_titleLabel, _messageLabel}) {
        if (label)
            reserve(*label, optimizeSize(10));
    }
    for (const auto& button : _buttons)
        reserve(*button, 0);
    if (_content.optionalView)
        reserve(*_content.optionalView, optimizeSize(10));
    panelWidth = std::min(panelWidth + optimizeSize(100), width() - optimizeSize(50));
    panelHeight += optimizeSize(10);

    Graphics& graphics = _panel->graphics();
    graphics.clear();
    graphics.beginFill(
        Gradient{.colours = {0xEFEFEF, 0x9C9C9C}, .box = {0, 0, panelWidth, panelHeight}, .angleDegrees = 90});
    graphics.drawRoundRectTop(0, 0, panelWidth, panelHeight, 2 * optimizeSize(6), 2 * optimizeSize(6));
    graphics.endFill();
    _panel->setPosition(std::floor((width() - panelWidth) / 2), height() - panelHeight);
    // The new height is stored before the call, so panelHeight() is already up to date while the
    // notices are placed. An unchanged height moves nothing.
    if (std::exchange(_panelHeight, panelHeight) != panelHeight)
        QZNotify::reposition();
}

void QZActionSheet::press(const QZActionButtonInfo& info)
{
    // Keeps the sheet alive until the last dispatch, whatever the hiding or the callback lets go.
    const auto self = share(this);
    const QZActionButtonInfo pressed = info;  // the listener that holds it goes with `destroy`
    QZMobileApplication::getInstance()->hideModalView(self);
    destroy();
    if (pressed.callBackMethod())
        pressed.callBackMethod()();
    dispatchEvent(CLOSE);
}

void QZActionSheet::withdraw()
{
    QZMobileApplication::getInstance()->hideModalView(share(this));
    destroy();  // it slides away, but takes no answer any more
}

void QZActionSheet::destroy()
{
    _listeners.removeAllEventListener();
    // Set to 0 before the notices are placed again, so that they no longer find a panel here.
    _panelHeight = 0;
    QZNotify::reposition();
    QZScreen::destroy();
}

}  // namespace aulivo

/*
 * Builds the window of one notice and fits it to its text. The constructor only keeps the texts
 * and a copy of the style; initialize makes the labels and the background from them. Then
 * wrapWithin wraps the labels, takes the window's size from them and stretches or draws the
 * background to match, so it needs initialize to have run.
 */
#include "ui/QZNotifyWindow.h"

#include <cmath>

#include "ui/QZMobileUtil.h"
#include "ui/parts.h"

namespace aulivo {

using QZMobileUtil::optimizeSize;

namespace {

/// A wrapped text needs all the room that it was wrapped in.
double neededWidth(const QZLabel& label)
{
    return label.textField()->isWordWrap() ? label.width() : label.textWidth();
}

}  // namespace

QZNotifyWindow::QZNotifyWindow(QString body, QString title, const QZNotify::Style& style)
    : _bodyText(std::move(body)), _titleText(std::move(title)), _style(style)
{
}

void QZNotifyWindow::initialize()
{
    Component::initialize();
    _background = _style.backgroundClass ? _style.backgroundClass() : nullptr;
    if (_background)
        addChild(_background);
    _body = addLabel(_bodyText, _style.bodyFontColor, _style.bodyFontBold, _style.bodyFontSize);
    if (!_titleText.isEmpty())
        _title = addLabel(_titleText, _style.titleFontColor, _style.titleFontBold, _style.titleFontSize);
}

std::shared_ptr<QZLabel> QZNotifyWindow::addLabel(const QString& text, QRgb colour, bool bold, double size)
{
    TextFormat format = QZMobileUtil::createTextFormat();
    format.colour = colour;
    format.bold = bold;
    format.size = size;
    return parts::addLabel(*this, format, text);
}

void QZNotifyWindow::wrapWithin(double layerWidth)
{
    // Notices calls this at every reposition, so the same layer width again costs nothing. The new
    // width is stored by the same step.
    if (std::exchange(_layerWidth, layerWidth) == layerWidth)
        return;
    const double side = _style.padding / 2;
    double width = _style.minWidth;
    double bottom = side;
    for (const auto& label : {_title, _body}) {
        if (!label)
            continue;
        label->wrapWithin(layerWidth - 2 * _style.margin - _style.padding);
        // The widest label decides, but never less than minWidth: with a padding of 20 and a
        // minimum of 200, a text of 230 gives 250, one of 100 gives 200.
        width = std::max(width, neededWidth(*label) + _style.padding);
        label->setPosition(side, bottom);
        bottom += label->height();
    }
    setSize(width, bottom + side - 5);
    // Only the body is centred, once the final width is known; the title stays at the left
    // padding. Rounding down keeps x a whole number.
    _body->setX(std::floor((width - _body->width()) / 2));

    if (_background) {
        _background->setWidth(this->width());
        _background->setHeight(height());
    } else {
        drawPanel();
    }
}

void QZNotifyWindow::drawPanel()
{
    graphics().clear();
    graphics().lineStyle(optimizeSize(2), 0x333333, 1, true);
    graphics().beginFill(Gradient{
        .colours = {0xF9F9F9, 0xCCCCCC}, .alphas = {0.9, 0.9}, .box = {0, 0, width(), height()}, .angleDegrees = 90});
    graphics().drawRoundRect(0, 0, width(), height(), optimizeSize(6), optimizeSize(6));
    graphics().endFill();
}

}  // namespace aulivo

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

QZNotifyWindow::QZNotifyWindow(QString body, QString title, const QZNotify::Style& style, double layerWidth)
    : _body(std::move(body)), _title(std::move(title)), _style(style), _layerWidth(layerWidth)
{
}

void QZNotifyWindow::initialize()
{
    Component::initialize();
    const auto background = _style.backgroundClass ? _style.backgroundClass() : nullptr;
    if (background)
        addChild(background);

    const double side = _style.padding / 2;
    double bottom = side;
    const auto body = addLabel(_body, _style.bodyFontColor, _style.bodyFontBold, _style.bodyFontSize);
    double width = std::max(neededWidth(*body) + _style.padding, _style.minWidth);
    if (!_title.isEmpty()) {
        const auto title = addLabel(_title, _style.titleFontColor, _style.titleFontBold, _style.titleFontSize);
        width = std::max(width, neededWidth(*title) + _style.padding);
        title->setPosition(side, bottom);
        bottom += title->height();
    }
    const double bodyTop = bottom;
    bottom += body->height();
    setSize(width, bottom + side - 5);
    body->setPosition(std::floor((width - body->width()) / 2), bodyTop);

    if (background) {
        background->setWidth(this->width());
        background->setHeight(height());
    } else {
        drawPanel();
    }
}

std::shared_ptr<QZLabel> QZNotifyWindow::addLabel(const QString& text, QRgb colour, bool bold, double size)
{
    TextFormat format = QZMobileUtil::createTextFormat();
    format.colour = colour;
    format.bold = bold;
    format.size = size;
    auto label = parts::addLabel(*this, format, text);
    label->wrapWithin(_layerWidth - 2 * _style.margin - _style.padding);
    return label;
}

void QZNotifyWindow::drawPanel()
{
    graphics().lineStyle(optimizeSize(2), 0x333333, 1, true);
    graphics().beginFill(Gradient{
        .colours = {0xF9F9F9, 0xCCCCCC}, .alphas = {0.9, 0.9}, .box = {0, 0, width(), height()}, .angleDegrees = 90});
    graphics().drawRoundRect(0, 0, width(), height(), optimizeSize(6), optimizeSize(6));
    graphics().endFill();
}

}  // namespace aulivo

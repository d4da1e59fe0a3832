/*
 * Measures the text and sizes the label to it plus padding, or to a given room. A change of
 * padding goes through updateSize(), which sets a size only while auto-sizing is on;
 * settleWithin() relies on that to freeze the label.
 */
#include "ui/QZLabel.h"

#include <QFontMetricsF>

#include "runtime/text/Fonts.h"
#include "ui/QZMobileUtil.h"

namespace aulivo {

using QZMobileUtil::optimizeSize;

void QZLabel::initialize()
{
    Label::initialize();
    _widthPadding = optimizeSize(5);
    _heightPadding = optimizeSize(5);
    textField()->embedFonts = QZMobileUtil::DEFAULT_EMBED_FONTS;
    setMultiline(true);
    setFormat(QZMobileUtil::createBoldTextFormat());
}

void QZLabel::setBold(bool bold)
{
    TextFormat changed = format();
    changed.bold = bold;
    setFormat(changed);
}

void QZLabel::setWidthPadding(double padding)
{
    _widthPadding = padding;
    updateSize();
}

void QZLabel::setHeightPadding(double padding)
{
    _heightPadding = padding;
    updateSize();
}

void QZLabel::wrapWithin(double width)
{
    // Wrapping goes off first, as the text must be measured on unbroken lines: with a padding of 5
    // and a width of 100, text 95 wide stays, 96 wraps.
    setWordWrap(false);
    if (textWidth() + _widthPadding <= width)
        return;
    setWordWrap(true);
    setWidth(width);
}

void QZLabel::settleWithin(double width, double height)
{
    setAutoSize(TextField::AutoSize::Left);
    wrapWithin(width);
    setAutoSize(TextField::AutoSize::None);
    constexpr double edge = 5;
    setSize(textWidth() + edge, std::min(textHeight() + edge, height));
}

void QZLabel::setTextWithin(const QString& text, double width)
{
    // The padding comes off the width, since updateSize() adds it again.
    const QFontMetricsF metrics(fonts::find(format()));
    setText(metrics.elidedText(text, Qt::ElideRight, width - _widthPadding));
}

double QZLabel::textMiddle() const
{
    return textField()->y() + TextField::margin + textHeight() / 2;
}

void QZLabel::updateSize()
{
    // Wrapped text keeps the width it was given, as that decides the line breaks; just the height
    // follows.
    if (autoSize() != TextField::AutoSize::None)
        setSize(textField()->isWordWrap() ? width() : textWidth() + _widthPadding, textHeight() + _heightPadding);
    invalidate();
}

void QZLabel::placeTextField()
{
    Label::placeTextField();
    textField()->setY(optimizeSize(3));
}

}  // namespace aulivo

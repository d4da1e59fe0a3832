/*
 * Lays out a framed text beside an optional picture. fitInto() chooses the size of the box, and
 * layout() places the picture and wraps the text into the width that is left. The label sits in a
 * base as tall as the whole text, of which the scroller shows as much as the box has room for.
 */
#include "checker/panels/CheckerMessageBox.h"

#include "app/parts.h"
#include "ui/QZMobileUtil.h"
#include "ui/QZScrollPanel.h"

namespace aulivo {

using QZMobileUtil::optimizeSize;

namespace {

double gap()
{
    return optimizeSize(6);
}

}  // namespace

void CheckerMessageBox::initialize()
{
    QZContainer::initialize();
    setBackground(_look.ground);
    setBackgroundBorder(1, _look.border);
    if (_look.icon)
        _icon = parts::addPicture(*this, *_look.icon);

    _messageLabelBase = make<QZContainer>();
    TextFormat format = QZMobileUtil::boldText(15, 0x333333);
    format.bold = _look.isBold;
    _messageLabel = parts::addLabel(*_messageLabelBase, format);
    _messageLabel->setPointerEnabled(false);
    _messageScroller = parts::addScrollPanel(*this, _messageLabelBase, _look.ground);
}

QString CheckerMessageBox::text() const
{
    return _messageLabel->text();
}

void CheckerMessageBox::setText(const QString& text)
{
    _messageLabel->setText(text);
    // The old scroll position belongs to the old text.
    _messageScroller->setScrollY(0);
    layout();
}

double CheckerMessageBox::iconColumn() const
{
    return _icon ? _icon->width() + optimizeSize(20) : 0;
}

void CheckerMessageBox::fitInto(double width, double height)
{
    const double usualWidth = optimizeSize(_look.designWidth);
    const double usualHeight = optimizeSize(155);
    const double fittingWidth = std::min(width, usualWidth);
    // Wrapped first, as the height of the text depends on its width.
    _messageLabel->wrapWithin(fittingWidth - iconColumn() - 2 * gap());
    const double needed = std::max(usualHeight, _messageLabel->height() + 2 * gap());
    // At its usual width the box is at most 155 design units high and longer text scrolls. A
    // narrower box may grow with its text, but not beyond the given height.
    setSize(fittingWidth, std::min(height, width < usualWidth ? needed : usualHeight));
}

void CheckerMessageBox::layout()
{
    QZContainer::layout();
    // Nothing can be placed until initialize() has made the scroller, its last part, and the box
    // has a width.
    if (!_messageScroller || width() <= 0)
        return;
    if (_icon)
        _icon->setPosition((iconColumn() - _icon->width()) / 2, (height() - _icon->height()) / 2);
    const double textWidth = width() - iconColumn() - 2 * gap();
    _messageLabel->wrapWithin(textWidth);
    _messageLabelBase->setSize(textWidth, _messageLabel->height());
    _messageScroller->setPosition(iconColumn() + gap(), gap());
    _messageScroller->setSize(textWidth, height() - 2 * gap());
    _messageScroller->update();
}

void CheckerMessageBox::destroy()
{
    _messageScroller->destroy();
    QZContainer::destroy();
}

}  // namespace aulivo

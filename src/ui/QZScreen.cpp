#include "ui/QZScreen.h"

#include "ui/QZApplicationEvent.h"

namespace aulivo {

void QZScreen::initialize()
{
    QZContainer::initialize();
    app()->addEventListener(QZApplicationEvent::DID_CHANGE_TOP_MARGIN, {this, [this] { invalidate(); }});
}

void QZScreen::onStageResize(double stageWidth, double stageHeight)
{
    setSize(stageWidth, stageHeight - app()->topMargin());
    QZContainer::onStageResize(stageWidth, stageHeight);
}

/// A layout before it has taken the stage's size would be for nothing.
bool QZScreen::isStageNew() const
{
    const auto host = app();
    return host && QSizeF(width(), height() + host->topMargin()) == host->stageSize() && QZContainer::isStageNew();
}

void QZScreen::draw()
{
    setClipRect(QRectF(0, 0, width(), height()));
}

}  // namespace aulivo

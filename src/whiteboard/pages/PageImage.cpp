/*
 * Fits a picture into its box without distorting it, again after each change of the box, and
 * passes the outcome of its loading on to the subclass.
 */
#include "whiteboard/pages/PageImage.h"

#include "runtime/event/ErrorEvent.h"
#include "runtime/http/HttpLoader.h"

namespace aulivo {

void PageImage::setWidth(double width)
{
    _box.setWidth(width);
    fit();
}

void PageImage::setHeight(double height)
{
    _box.setHeight(height);
    fit();
}

void PageImage::expect(const std::shared_ptr<Node>& content)
{
    addChild(content);
    content->addEventListener(HttpLoader::complete, {this, &PageImage::contentCame});
    content->addEventListener({ErrorEvent::ioError, ErrorEvent::securityError}, {this, &PageImage::contentFailed});
}

void PageImage::fit()
{
    const auto content = childAt(0);
    const QSizeF size = content ? content->bounds().size() : QSizeF();
    // No picture yet, or one without a size: there is nothing to divide by.
    if (size.isEmpty())
        return;
    // The smaller ratio wins: 800 x 450 in a box of 1200 x 900 gives min(1.5, 2) = 1.5, so it is
    // 675 high and starts at y = 112.5.
    const double scale = std::min(_box.width() / size.width(), _box.height() / size.height());
    content->setScaleX(scale);
    content->setScaleY(scale);
    content->setPosition((_box.width() - size.width() * scale) / 2, (_box.height() - size.height() * scale) / 2);
}

}  // namespace aulivo

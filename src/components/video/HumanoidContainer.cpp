/*
 * Draws a figure that stands on the lower edge of a coloured box. initialize() notes the figure's
 * natural size once, and each layout() scales from that, not from the size set last, so its
 * proportions hold however often the size changes.
 */
#include "components/video/HumanoidContainer.h"

#include "components/video/seatPicture.h"
#include "runtime/kit/SkinnableComponent.h"
#include "skins/SkinBase.h"
#include "skins/SkinConst.h"

namespace aulivo {

void HumanoidContainer::initialize()
{
    QZContainer::initialize();
    setBackgroundVisible(false);
    _box = make<QZContainer>();
    _box->containment = Containment::Uncontained;
    _box->setBackgroundColors(seatPicture::GROUND);
    _box->setBackgroundVisible(true);
    addChild(_box);
    _figure = make<SkinnableComponent>();
    _figure->containment = Containment::Uncontained;
    _figure->setSkin(make<SkinBase>(SkinConst::HumanoidSkin(), false));
    _box->addChild(_figure);
    _naturalSize = {_figure->width(), _figure->height()};
}

void HumanoidContainer::layout()
{
    QZContainer::layout();
    // An empty natural size would make the scale below divide by zero.
    if (!_figure || _naturalSize.isEmpty())
        return;
    constexpr double share = 0.75;  // of the box, at most
    const QRectF box = seatPicture::box(width(), height());
    _box->setPosition(box.x(), box.y());
    _box->setSize(box.width(), box.height());
    // The tighter side decides. A box of 200 by 100 and a figure of 100 by 150 give min(1.5, 0.5)
    // = 0.5, so the figure is 50 by 75 and stands at x = 75, y = 25.
    const double scale =
        std::min(box.width() * share / _naturalSize.width(), box.height() * share / _naturalSize.height());
    const QSizeF size = _naturalSize * scale;
    _figure->setSize(size.width(), size.height());
    _figure->setPosition((box.width() - size.width()) / 2, box.height() - size.height());
}

}  // namespace aulivo

/*
 * Fits a sign into the picture's place, scaled from the size it had when it was made.
 */
#include "components/video/SeatSign.h"

#include "components/video/seatPicture.h"
#include "runtime/kit/SkinnableComponent.h"
#include "skins/SkinBase.h"

namespace aulivo {

void SeatSign::initialize()
{
    QZContainer::initialize();
    containment = Containment::Uncontained;
    setBackgroundVisible(false);
    _box = seatPicture::addBox(*this);
    _sign = make<SkinnableComponent>();
    _sign->containment = Containment::Uncontained;
    _sign->setSkin(make<SkinBase>(_look.sign, false));
    _box->addChild(_sign);
    // Measured once before any resizing, so that repeated layouts don't scale an already scaled
    // sign.
    _naturalSize = QSizeF(_sign->width(), _sign->height());
}

void SeatSign::layout()
{
    QZContainer::layout();
    if (!_sign || _naturalSize.isEmpty())
        return;
    const QRectF box = seatPicture::box(width(), height());
    _box->setPosition(box.x(), box.y());
    _box->setSize(box.width(), box.height());
    // In a box of 320 by 240 with a share of 0.5, a square sign becomes 120 by 120. Its y is 60 in
    // the middle, or 120 when it stands.
    const QSizeF size = _naturalSize.scaled(box.size() * _look.share, Qt::KeepAspectRatio);
    const double free = box.height() - size.height();
    _sign->setSize(size.width(), size.height());
    _sign->setPosition((box.width() - size.width()) / 2, _look.stands ? free : free / 2);
}

}  // namespace aulivo

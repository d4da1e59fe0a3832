/*
 * Covers the picture area of a seat with a dark box and puts a spinner in its middle.
 */
#include "components/video/VideoHideSpinner.h"

#include "app/parts.h"
#include "components/video/seatPicture.h"

namespace aulivo {

void VideoHideSpinner::initialize()
{
    QZContainer::initialize();
    containment = Containment::Uncontained;
    setBackgroundVisible(false);
    _box = make<QZContainer>();
    _box->containment = Containment::Uncontained;
    _box->setBackground(0x333333);
    addChild(_box);
    _spinner = parts::addPicture(*this, SkinConst::SpinnerSkin());
    _spinner->setFilters({parts::shadow()});
}

void VideoHideSpinner::layout()
{
    QZContainer::layout();
    // The spinner is made after the box, so this one check covers both.
    if (!_spinner)
        return;
    const QRectF box = seatPicture::box(width(), height());
    _box->setPosition(box.x(), box.y());
    _box->setSize(box.width(), box.height());
    // Taken from the width alone, which keeps the spinner square: 60 by 60 in a seat 400 wide. Box
    // and spinner are both centred in the seat, so their middles coincide.
    const double side = width() * 0.15;
    _spinner->setSize(side, side);
    _spinner->setPosition((width() - side) / 2, (height() - side) / 2);
}

}  // namespace aulivo

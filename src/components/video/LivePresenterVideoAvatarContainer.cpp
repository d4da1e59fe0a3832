/*
 * Lays a figure over a black box and follows the avatar model to tell whether the figure is seen.
 * The box stays visible all along, so plain black is what remains when the type is not HUMANOID.
 */
#include "components/video/LivePresenterVideoAvatarContainer.h"

#include "business/video/LiveVideoAvatarComponentModel.h"
#include "components/video/HumanoidContainer.h"
#include "components/video/seatPicture.h"

namespace aulivo {

void LivePresenterVideoAvatarContainer::initialize()
{
    QZContainer::initialize();
    containment = Containment::Uncontained;
    setBackgroundVisible(false);
    _box = make<QZContainer>();
    _box->containment = Containment::Uncontained;
    _box->setBackgroundColors({0x000000});
    _box->setBackgroundVisible(true);
    addChild(_box);
    _humanoidContainer = make<HumanoidContainer>();
    addChild(_humanoidContainer);
    _model = LiveVideoAvatarComponentModel::getInstance();
    _model->follow({VideoAvatarComponentModelEvent::DID_CHANGE_PRESENTER_VIDEO_AVATAR}, this,
                   &LivePresenterVideoAvatarContainer::didChangeAvatar);
}

void LivePresenterVideoAvatarContainer::didChangeAvatar()
{
    _humanoidContainer->setVisible(_model->presenterAvatarData()->type == VideoAvatarData::HUMANOID);
}

void LivePresenterVideoAvatarContainer::layout()
{
    QZContainer::layout();
    // The figure is made after the box, so once it is there both are. A layout that comes earlier
    // has nothing to place.
    if (!_humanoidContainer)
        return;
    // The black fills the picture's place only, while the figure gets the whole seat.
    const QRectF box = seatPicture::box(width(), height());
    _box->setPosition(box.x(), box.y());
    _box->setSize(box.width(), box.height());
    _humanoidContainer->setSize(width(), height());
}

void LivePresenterVideoAvatarContainer::destroy()
{
    _model->removeEventListenersOf(this);
    _model->destroy();
    QZContainer::destroy();
}

}  // namespace aulivo

/*
 * Lays a black box where the seat's picture would be and a figure over it. The model's change
 * event decides through didChangeAvatar() whether the figure is visible; the box stays in either
 * case. layout() gives the box the common picture area but the figure the whole seat.
 */
#include "components/video/VideoAvatarContainer.h"

#include "business/video/VideoAvatarComponentModel.h"
#include "components/video/HumanoidContainer.h"
#include "components/video/seatPicture.h"

namespace aulivo {

void VideoAvatarContainer::initialize()
{
    QZContainer::initialize();
    containment = Containment::Uncontained;
    setBackgroundVisible(false);
    _box = make<QZContainer>();
    _box->containment = Containment::Uncontained;
    _box->setBackground(0x000000);
    addChild(_box);
    _humanoidContainer = make<HumanoidContainer>();
    addChild(_humanoidContainer);
    _model->follow({VideoAvatarComponentModelEvent::DID_CHANGE_PRESENTER_VIDEO_AVATAR}, this,
                   &VideoAvatarContainer::didChangeAvatar);
}

void VideoAvatarContainer::didChangeAvatar()
{
    // With a type other than HUMANOID the figure is hidden and the black box is what remains.
    _humanoidContainer->setVisible(_model->presenterAvatarData()->type == VideoAvatarData::HUMANOID);
}

void VideoAvatarContainer::layout()
{
    QZContainer::layout();
    if (!_humanoidContainer)
        return;
    // Can reach beyond the seat: at 320 by 200 the box is about 355.6 wide and starts at x -17.8.
    const QRectF box = seatPicture::box(width(), height());
    _box->setPosition(box.x(), box.y());
    _box->setSize(box.width(), box.height());
    _humanoidContainer->setSize(width(), height());
}

void VideoAvatarContainer::destroy()
{
    _model->destroy();
    QZContainer::destroy();
}

}  // namespace aulivo

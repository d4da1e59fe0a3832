/*
 * Keeps the choice of camera as one boolean and makes two buttons show it. A tap goes through
 * setIsSelectedBackCam(), which dispatches a change only if the choice differs, and then both
 * buttons are set from the boolean again. Locking shows a picture over both halves and leaves the
 * choice as it is.
 */
#include "components/speaking/CameraListComponent.h"

#include "app/parts.h"
#include "skins/SkinBase.h"

namespace aulivo {

void CameraListComponent::initialize()
{
    QZContainer::initialize();
    containment = Containment::Uncontained;
    setBackgroundBorder(1, 0x999999);
    setBackgroundVisible(true);
    _frontButton = addButton(SkinConst::FrontCameraButtonSkin(), false);
    _backButton = addButton(SkinConst::BackCameraButtonSkin(), true);
    // Added after the buttons, so that it lies over them.
    _lock = parts::addPicture(*this, SkinConst::DisableChangeCameraSkin());
    _lock->setVisible(false);
    showChoice();
    setSize(_frontButton->width(), _frontButton->height() + _backButton->height());
}

std::shared_ptr<CheckBox> CameraListComponent::addButton(const SkinClassSet& skin, bool isBack)
{
    auto button = make<CheckBox>();
    button->containment = Containment::Uncontained;
    button->setSkin(make<SkinBase>(skin));
    button->addEventListener(CheckBox::change, {this, [this, isBack](Event& event) {
                                                    // The button's own event ends here; listeners
                                                    // outside hear the list's change instead, and only
                                                    // when the choice is a new one.
                                                    event.stopPropagation();
                                                    setIsSelectedBackCam(isBack);
                                                    showChoice();  // the tapped one stays chosen, whatever it was
                                                }});
    addChild(button);
    return button;
}

void CameraListComponent::setIsSelectedBackCam(bool isBack)
{
    // The exchange stores the new value and returns the old. From front to back it returns false,
    // which differs from true, so the change is shown and dispatched; the same choice again ends
    // here.
    if (std::exchange(_isSelectedBackCam, isBack) == isBack)
        return;
    showChoice();
    dispatchEvent(change);
}

void CameraListComponent::showChoice()
{
    _frontButton->setSelected(!_isSelectedBackCam);
    _backButton->setSelected(_isSelectedBackCam);
}

void CameraListComponent::setLocked(bool locked)
{
    _lock->setVisible(locked);
}

void CameraListComponent::layout()
{
    QZContainer::layout();
    // The lock is made last, so the buttons exist whenever it does.
    if (!_lock)
        return;
    const double half = height() / 2;
    _frontButton->setSize(width(), half);
    _backButton->setPosition(0, half);
    _backButton->setSize(width(), half);
    _lock->setSize(width(), height());
}

}  // namespace aulivo

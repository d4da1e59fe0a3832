/*
 * Turns a set of pictures into the state nodes of a skin, and sizes the skin by the design size of
 * its up picture, scaled for the device.
 */
#include "skins/SkinBase.h"

#include "runtime/kit/ControlState.h"
#include "ui/QZMobileUtil.h"

namespace aulivo {

void SkinBase::initialize()
{
    Skin::initialize();
    // An empty image has no picture to read a design size from.
    if (!needOptimize || !skinClass.upClass)
        return;
    const QSizeF design = skinClass.upClass.designSize();
    setSize(QZMobileUtil::optimizeSize(design.width()), QZMobileUtil::optimizeSize(design.height()));
}

void SkinBase::createStates()
{
    const auto fill = [this](const QString& state, const SkinImage& image) {
        // A state without a picture gets no node here.
        if (image)
            setStateNode(state, image.create());
    };
    fill(ControlState::up, skinClass.upClass);
    fill(ControlState::focus, skinClass.overClass);
    fill(ControlState::down, skinClass.downClass);
    fill(ControlState::disabled, skinClass.disabledClass);
    fill(ControlState::selected, skinClass.selectedUpClass);
    fill(ControlState::disabledSelected, skinClass.selectedDisabledClass);
}

}  // namespace aulivo

/*
 * Puts a skin below the control's other children, keeps it in step with state() and stretches it
 * to skinRect().
 */
#include "runtime/kit/SkinnableComponent.h"

namespace aulivo {

void SkinnableComponent::setSkin(const std::shared_ptr<Skin>& skin)
{
    if (_skin)
        removeChild(_skin.get());
    _skin = skin;
    // Measured before fit() can lead to arrange() stretching the skin, so naturalSize() keeps the
    // size the skin came with.
    _skinSize = skin ? QSizeF(skin->width(), skin->height()) : QSizeF(0, 0);
    if (skin)
        addChildAt(skin, 0);
    showState();
    fit();
}

QString SkinnableComponent::state() const
{
    return isEnabled() ? ControlState::up : ControlState::disabled;
}

void SkinnableComponent::showState()
{
    if (_skin)
        _skin->setState(state());
}

void SkinnableComponent::arrange()
{
    if (!_skin)
        return;
    const QRectF place = skinRect();
    _skin->setPosition(place.x(), place.y());
    _skin->setSize(place.width(), place.height());
}

}  // namespace aulivo

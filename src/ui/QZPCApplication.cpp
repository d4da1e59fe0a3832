/*
 * Hands three layers to the inherited setLayer, each with the field that belongs to it and the two
 * events for before and after the change.
 */
#include "ui/QZPCApplication.h"

#include "ui/QZApplicationEvent.h"

namespace aulivo {

void QZPCApplication::setExclusiveContainer(const std::shared_ptr<QZScreen>& layer)
{
    // Null is allowed here: it skips these settings and still goes on to setLayer.
    if (layer) {
        layer->setBackgroundVisible(true);
        layer->setVisible(false);
    }
    setLayer(_exclusiveContainer, layer, QZApplicationEvent::WILL_EXCLUSIVE_CONTAINER_CHANGE,
             QZApplicationEvent::DID_EXCLUSIVE_CONTAINER_CHANGE);
}

void QZPCApplication::setFloatingContainer(const std::shared_ptr<QZScreen>& layer)
{
    setLayer(_floatingContainer, layer, QZApplicationEvent::WILL_FLOATING_CONTAINER_CHANGE,
             QZApplicationEvent::DID_FLOATING_CONTAINER_CHANGE);
}

void QZPCApplication::setPrintLayer(const std::shared_ptr<QZScreen>& layer)
{
    setLayer(_printLayer, layer, QZApplicationEvent::WILL_PRINT_LAYER_CHANGE,
             QZApplicationEvent::DID_PRINT_LAYER_CHANGE);
}

}  // namespace aulivo

/*
 * Builds pointer events and converts their stage position for the node that is hearing them.
 */
#include "runtime/input/PointerEvent.h"

#include "runtime/display/Node.h"

namespace aulivo {

PointerEvent::PointerEvent(const QString& type, QPointF stagePosition, bool buttonHeld, int wheelSteps)
    : EventClass(type, {}, type != rollOver && type != rollOut),
      _stagePosition(stagePosition),
      _buttonHeld(buttonHeld),
      _wheelSteps(wheelSteps)
{
}

QPointF PointerEvent::localPosition() const
{
    // Worked out at each call, as the current target differs from node to node; one that is no
    // `Node` gets the stage position.
    const auto node = std::dynamic_pointer_cast<Node>(currentTarget());
    return node ? node->fromStage(_stagePosition) : _stagePosition;
}

}  // namespace aulivo

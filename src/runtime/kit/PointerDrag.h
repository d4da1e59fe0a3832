#pragma once

#include "runtime/display/Node.h"
#include "runtime/input/PointerEvent.h"

namespace aulivo {

/// Follows the pointer, wherever on the stage it goes, from a press on a node to its release. Ends early when the node
/// leaves the stage, or the system takes the finger away. Lives as long as its owner holds it.
class PointerDrag final : public Object {
public:
    using Handler = Callback<void(QPointF pointer)>;  ///< in the node's own units

    PointerDrag(const std::shared_ptr<Node>& node, Handler onMove, Handler onEnd);

    [[nodiscard]] bool isOver() const { return _isOver; }
    [[nodiscard]] bool wasTaken() const { return _wasTaken; }  ///< by the system: what was dragged goes back
    void end();                                                ///< as if the pointer were released now

protected:
    void initialize() override;

private:
    void listenToStage(const QString& type, const EventHandler& handler);
    void pointerMoved(const Event& event);
    void pointerReleased(const Event& event);
    void pointerTaken();

    std::weak_ptr<Node> _node;
    std::weak_ptr<EventSource> _stage;
    Handler _onMove;
    Handler _onEnd;
    bool _isOver = false;
    bool _wasTaken = false;
};

}  // namespace aulivo

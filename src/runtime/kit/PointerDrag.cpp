/*
 * Turns stage events into calls of two handlers for one drag. Release, removal of the node, a
 * taken pointer and the owner's own call all meet in end(), which acts once. Without a stage at
 * the start, nothing is listened to.
 */
#include "runtime/kit/PointerDrag.h"

#include "runtime/display/Stage.h"

namespace aulivo {

PointerDrag::PointerDrag(const std::shared_ptr<Node>& node, Handler onMove, Handler onEnd)
    : _node(node), _onMove(std::move(onMove)), _onEnd(std::move(onEnd))
{
}

void PointerDrag::initialize()
{
    const auto node = _node.lock();
    if (!node || !node->stage())
        return;
    _stage = share(node->stage());
    listenToStage(PointerEvent::move, {this, &PointerDrag::pointerMoved});
    listenToStage(PointerEvent::release, {this, &PointerDrag::pointerReleased});
    _stage.lock()->addEventListener(PointerEvent::taken, {this, &PointerDrag::pointerTaken});
    node->addEventListener("removedFromStage", {this, &PointerDrag::end});
}

void PointerDrag::listenToStage(const QString& type, const EventHandler& handler)
{
    // Heard on the way down, as the node under the pointer may keep the event from going up; or on the stage itself.
    const auto stage = _stage.lock();
    stage->addEventListener(type, handler, true);
    stage->addEventListener(type, handler);
}

void PointerDrag::pointerMoved(const Event& event)
{
    const auto node = _node.lock();
    // With both listeners set, an event that bubbles up to the stage was already heard on its way
    // down; skipping that phase avoids handling it twice.
    if (node && !_isOver && event.phase() != Event::Phase::Bubble)
        _onMove(Stage::dragPosition(*node));
}

void PointerDrag::pointerReleased(const Event& event)
{
    if (event.phase() != Event::Phase::Bubble)
        end();
}

void PointerDrag::pointerTaken()
{
    // Set before end(), so that the end handler can already ask wasTaken().
    _wasTaken = !_isOver;
    end();
}

void PointerDrag::end()
{
    if (_isOver)
        return;
    _isOver = true;
    // Keeps this object alive to the end of the method, even if removing listeners or the handler
    // drops the last other hold on it.
    const auto self = share(this);
    if (const auto stage = _stage.lock())
        stage->removeEventListenersOf(this);
    const auto node = _node.lock();
    // If the node is gone there are no units to give a position in, so the end handler isn't
    // called.
    if (!node)
        return;
    node->removeEventListenersOf(this);
    _onEnd(Stage::dragPosition(*node));
}

}  // namespace aulivo

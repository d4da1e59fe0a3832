#pragma once

#include "runtime/object/Object.h"

namespace aulivo {

class Node;
class PresentationWhiteboardViewPort;

/// What one tool makes of the pointer over the board. Belongs to the layer that lies there.
class InputTool : public Object {
public:
    explicit InputTool(PresentationWhiteboardViewPort& layer) : _layer(layer) {}

    // The pointer
    virtual void enter(bool /*isHeld*/) {}
    virtual void press() {}
    virtual void move(bool /*isHeld*/) {}
    virtual void release() {}
    virtual void click(const Node* /*target*/) {}
    virtual void leave() {}

    virtual void putAway(bool /*isForNone*/) { leave(); }  ///< another tool is chosen, or none
    [[nodiscard]] virtual bool wantsIcon() const { return true; }
    virtual void send() {}  ///< time to tell the others, while the layer `isSending`

protected:
    [[nodiscard]] PresentationWhiteboardViewPort& layer() const { return _layer; }

private:
    PresentationWhiteboardViewPort& _layer;
};

}  // namespace aulivo

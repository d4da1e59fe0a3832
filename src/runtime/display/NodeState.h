#pragma once

#include "runtime/display/Node.h"
#include "runtime/display/NodePicture.h"
#include "runtime/display/ShadowPicture.h"

namespace aulivo {

/// What a node keeps to itself, the painter and the stage.
struct Node::State {
    Node* parent = nullptr;  // the parent owns this node, and clears this when it lets go
    Stage* stage = nullptr;
    bool knowsOfStage = false;  // has been told that it is there
    std::vector<std::shared_ptr<Node>> children;

    double x = 0;
    double y = 0;
    double scaleX = 1;
    double scaleY = 1;
    double alpha = 1;
    bool visible = true;
    QString name;

    std::unique_ptr<Graphics> graphics;  // none until something is drawn
    std::optional<QRectF> clip;
    std::shared_ptr<Node> mask;
    std::vector<Node*> masked;  // the nodes that this one cuts; when there are any it is not painted
    std::vector<Filter> filters;

    bool pointerEnabled = true;
    bool pointerChildrenEnabled = true;
    std::shared_ptr<Node> hitArea;

    // Worked out when needed, forgotten when something changes
    std::optional<QRectF> content;  // as it was when it was looked at: that is what has to be painted anew
    std::optional<QRectF> bounds;
    std::optional<QRectF> painted;
    NodePicture look;  // of the node without its children
    ShadowPicture shadow;

    /// The node's bounds with the shadows of all inside it, which may reach beyond them.
    [[nodiscard]] static QRectF paintedArea(const Node& node);
};

}  // namespace aulivo

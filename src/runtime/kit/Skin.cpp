/*
 * Shows one node per control state and stretches it to the skin's size. Derived skins register
 * their nodes during initialize, setState swaps the visible one, and setSize resizes the
 * registered nodes together.
 */
#include "runtime/kit/Skin.h"

namespace aulivo {
namespace {

void resize(Node& node, double width, double height)
{
    if (auto* component = dynamic_cast<Component*>(&node)) {
        component->setSize(width, height);
        return;
    }
    node.setWidth(width);
    node.setHeight(height);
}

}  // namespace

void Skin::initialize()
{
    Component::initialize();
    createStates();
    setState(ControlState::up);
    // Without a size of its own the skin takes that of its first node, less the offsets: a node
    // 100 wide with an offset of 4 gives a skin of 96, still drawn at 100.
    if (_shown && width() == 0 && height() == 0)
        setSize(_shown->width() - widthOffset, _shown->height() - heightOffset);
}

void Skin::setState(const QString& state)
{
    _state = state;
    auto node = stateNode(state);
    for (const QString& standIn : ControlState::standIns(state)) {
        if (!node)
            node = stateNode(standIn);
    }
    if (node == _shown)
        return;
    if (_shown)
        removeChild(_shown.get());
    _shown = node;
    if (node)
        addChildAt(node, 0);
}

std::shared_ptr<Node> Skin::stateNode(const QString& state) const
{
    return _nodes.value(state);
}

// The node must not be null, as setSize dereferences each stored one.
void Skin::setStateNode(const QString& state, const std::shared_ptr<Node>& node)
{
    _nodes.insert(state, node);
}

void Skin::setSize(double width, double height)
{
    if (width == this->width() && height == this->height())
        return;
    Component::setSize(width, height);
    // Hidden nodes are resized too, so a later change of state needs no layout.
    for (const auto& node : std::as_const(_nodes))
        resize(*node, drawnWidth(), drawnHeight());
}

}  // namespace aulivo

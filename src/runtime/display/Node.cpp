/*
 * Keeps the tree of nodes: their place and look, their children, masks and filters, and the search
 * for what lies under a point. Setters run their change between two calls of markDirty, so that
 * the stage repaints both the old area and the new one, and shapeChanged drops the cached bounds
 * from the node upwards. Children are held by shared pointers while the way up is a raw pointer,
 * which removal and the destructor have to clear. Listeners may alter the tree during adding and
 * removing, so those methods check it again after events.
 */
#include "runtime/display/Node.h"

#include <algorithm>
#include <cmath>

#include "runtime/display/NodeState.h"
#include "runtime/display/Stage.h"
#include "runtime/object/Error.h"

namespace aulivo {

Node::Node() : _state(std::make_unique<State>()) {}

Node::~Node()
{
    // Others may still hold a child, whose raw pointer to this node would dangle. The same goes
    // for the mask, which lists the nodes it cuts.
    for (const auto& child : _state->children)
        child->_state->parent = nullptr;
    if (_state->mask)
        std::erase(_state->mask->_state->masked, this);
}

// Place and look

double Node::x() const
{
    return _state->x;
}

double Node::y() const
{
    return _state->y;
}

QPointF Node::position() const
{
    return {_state->x, _state->y};
}

void Node::setX(double x)
{
    placeChanges([&] { _state->x = x; }, x == _state->x);
}

void Node::setY(double y)
{
    placeChanges([&] { _state->y = y; }, y == _state->y);
}

void Node::setPosition(double x, double y)
{
    setX(x);
    setY(y);
}

double Node::width() const
{
    // The bounds are in the node's own units, before its scale. A mirrored node has a negative
    // scale but still a positive width.
    return bounds().width() * std::abs(_state->scaleX);
}

double Node::height() const
{
    return bounds().height() * std::abs(_state->scaleY);
}

void Node::setWidth(double width)
{
    // The scale follows from the unscaled size: with bounds 50 wide, a width of 100 gives a scale
    // of 2, whatever it was before. An empty node keeps its scale, as there is nothing to divide
    // by.
    if (const double natural = bounds().width(); natural > 0)
        setScaleX(width / natural);
}

void Node::setHeight(double height)
{
    if (const double natural = bounds().height(); natural > 0)
        setScaleY(height / natural);
}

double Node::scaleX() const
{
    return _state->scaleX;
}

double Node::scaleY() const
{
    return _state->scaleY;
}

void Node::setScaleX(double scale)
{
    placeChanges([&] { _state->scaleX = scale; }, scale == _state->scaleX);
}

void Node::setScaleY(double scale)
{
    placeChanges([&] { _state->scaleY = scale; }, scale == _state->scaleY);
}

double Node::alpha() const
{
    return _state->alpha;
}

void Node::setAlpha(double alpha)
{
    placeChanges([&] { _state->alpha = alpha; }, alpha == _state->alpha);
}

bool Node::isVisible() const
{
    return _state->visible;
}

void Node::setVisible(bool visible)
{
    placeChanges([&] { _state->visible = visible; }, visible == _state->visible);
    Stage* const stage = _state->stage;
    // Also holds when the focus is on something further down in the subtree. Without a focus
    // contains gets null and answers false.
    if (!visible && stage && contains(stage->focus().get()))
        stage->setFocus(nullptr);  // who types has to see where
}

const QString& Node::name() const
{
    return _state->name;
}

void Node::setName(const QString& name)
{
    _state->name = name;
}

/// A change of what the parents see of this node: its old place is painted anew, and its new one.
template <class Step>
void Node::placeChanges(Step step, bool isNone)
{
    if (isNone)
        return;
    markDirty(Change::Place);
    step();
    // Just the parent's measures depend on the place; this node's own bounds are in its own units
    // and stay valid.
    if (_state->parent)
        _state->parent->shapeChanged();
    markDirty(Change::Place);
}

/// Whatever was worked out from the shape of this subtree no longer holds, here and further up.
void Node::shapeChanged()
{
    insideChanged();
    for (Node* node = this; node; node = node->_state->parent) {
        // The bounds of a parent are worked out from those of its children. An ancestor that has
        // none has therefore been reset already, and so has what lies above it. The node where the
        // walk starts doesn't end it, even if its bounds are unknown.
        const bool wasKnown = node->_state->bounds.has_value();
        node->_state->bounds.reset();
        node->_state->painted.reset();
        if (!node->_state->stage)  // there the shadow is told what has changed
            node->_state->shadow.forget();
        if (!wasKnown && node != this)
            return;  // nothing has been worked out above since
    }
}

void Node::outsideChanged()
{
    if (_state->parent)
        _state->parent->insideChanged();
}

void Node::markDirty(Change change, const std::optional<QRectF>& area) const
{
    if (_state->stage)
        _state->stage->markDirty(*this, change, area);
}

// The tree

Node* Node::parent() const
{
    return _state->parent;
}

Stage* Node::stage() const
{
    return _state->stage;
}

void Node::addChild(const std::shared_ptr<Node>& child)
{
    addChildAt(child, childCount());
}

void Node::addChildAt(const std::shared_ptr<Node>& child, int index)
{
    if (!child)
        return;
    // True for the node itself as well; either way the tree would become a ring, and the walks up
    // through the parents would not end.
    if (child->contains(this))
        throw Error(QStringLiteral("A node cannot hold itself or what holds it"));

    auto& children = _state->children;
    // Moving within the same parent sends no events and leaves the stage alone. The index counts
    // without the child: with A, B and C, putting A at 3 first leaves two, so 3 is cut to 2 and A
    // comes last.
    if (child->_state->parent == this) {
        const auto self = std::ranges::find(children, child);
        children.erase(self);
        children.insert(children.begin() + std::clamp(index, 0, childCount()), child);
        shapeChanged();
        child->markDirty(Change::Place);
        return;
    }
    // The former parent sends its events first, and throws if it keeps its children; in that case
    // nothing has changed here yet.
    if (child->_state->parent)
        child->_state->parent->removeChild(child.get());

    children.insert(children.begin() + std::clamp(index, 0, childCount()), child);
    child->_state->parent = this;
    shapeChanged();
    child->dispatchEvent(make<Event>(added, Value(), true));
    // A listener of the event may have taken the child away again, and then it must not enter this
    // stage.
    if (_state->stage && child->_state->parent == this)
        child->enterStage(_state->stage);
}

void Node::removeChild(const Node* child)
{
    const int index = childIndex(child);
    if (index >= 0)
        removeChildAt(index);
}

std::shared_ptr<Node> Node::removeChildAt(int index)
{
    // This own pointer keeps the child alive until the end, even when the list held the last other
    // one.
    const auto child = childAt(index);
    if (!child)
        return nullptr;
    if (keepsChildren())
        throw Error(QStringLiteral("This node keeps its children"));
    // Heard while the child is still here, so that those further up hear it too
    child->dispatchEvent(make<Event>(removed, Value(), true));
    if (child->_state->parent == this && child->_state->stage)
        child->announceLeaving();
    if (child->_state->parent != this)
        return child;  // a listener has taken it elsewhere

    // Marked while the child still hangs in the tree, since its place on the stage is worked out
    // through its parents. The stage itself is taken from it last.
    child->markDirty(Change::Place);
    std::erase(_state->children, child);
    child->_state->parent = nullptr;
    shapeChanged();
    child->leaveStage();
    return child;
}

void Node::enterStage(Stage* stage)
{
    takeStage(stage);
    announceEntering();
}

/// The whole subtree is on the stage before the first of it hears so.
void Node::takeStage(Stage* stage)
{
    _state->stage = stage;
    for (const auto& child : _state->children)
        child->takeStage(stage);
}

void Node::announceEntering()
{
    // The flag lets a node hear of the stage once per stay. If a listener adds a child, that child
    // is told at once, and the loop below then passes over it. A node that a listener has removed
    // has no stage any more and stops here too.
    if (!_state->stage || std::exchange(_state->knowsOfStage, true))
        return;
    markDirty(Change::Place);
    enteredStage();
    dispatchEvent(addedToStage);
    // A copy, because listeners may add or remove children while the loop runs. It is taken after
    // the event, so it includes children added by that.
    const auto children = _state->children;
    for (const auto& child : children)
        child->announceEntering();
}

void Node::announceLeaving()
{
    // Nodes that haven't been told of entering don't hear of leaving either. The flag stays set
    // until leaveStage clears it.
    if (_state->knowsOfStage)
        dispatchEvent(make<Event>(removedFromStage));
    const auto children = _state->children;
    for (const auto& child : children)
        child->announceLeaving();
}

void Node::leaveStage()
{
    if (!_state->stage)
        return;
    // The stage has to forget the node while the pointer to it is still there; leftStage then runs
    // with no stage set.
    _state->stage->forget(this);
    _state->stage = nullptr;
    _state->shadow.forget();
    if (std::exchange(_state->knowsOfStage, false))
        leftStage();
    const auto children = _state->children;
    for (const auto& child : children)
        child->leaveStage();
}

int Node::childCount() const
{
    return static_cast<int>(_state->children.size());
}

std::shared_ptr<Node> Node::childAt(int index) const
{
    return index >= 0 && index < childCount() ? _state->children[index] : nullptr;
}

int Node::childIndex(const Node* child) const
{
    const auto found = std::ranges::find(_state->children, child, &std::shared_ptr<Node>::get);
    return found == _state->children.end() ? -1 : static_cast<int>(found - _state->children.begin());
}

bool Node::contains(const Node* node) const
{
    // A node counts as containing itself, and null as contained in nothing.
    while (node && node != this)
        node = node->_state->parent;
    return node;
}

std::vector<std::shared_ptr<EventSource>> Node::eventParents() const
{
    std::vector<std::shared_ptr<EventSource>> parents;
    // Lists the nearest parent first. The shared pointers keep the parents alive as long as the
    // list is held.
    for (Node* node = _state->parent; node; node = node->_state->parent)
        parents.push_back(share<EventSource>(node));
    return parents;
}

// Drawing

Graphics& Node::graphics()
{
    // Made on first use, so that nodes that draw nothing carry no graphics. The callback may hold
    // a bare this, since the graphics belong to the state of this node and end with it.
    if (!_state->graphics) {
        _state->graphics = std::make_unique<Graphics>([this](const QRectF& changed) {
            _state->look.forget();
            shapeChanged();
            markDirty(Change::Shape, changed);
        });
    }
    return *_state->graphics;
}

void Node::setClipRect(std::optional<QRectF> rect)
{
    if (_state->clip == rect)
        return;
    markDirty(Change::Shape);
    _state->clip = rect;
    shapeChanged();
    markDirty(Change::Shape);
}

std::optional<QRectF> Node::clipRect() const
{
    return _state->clip;
}

void Node::setMask(const std::shared_ptr<Node>& mask)
{
    if (_state->mask == mask)
        return;
    markDirty(Change::Shape);
    if (_state->mask)  // it can be seen again
        _state->mask->placeChanges([&] { std::erase(_state->mask->_state->masked, this); }, false);
    // A node with an entry in this list counts as a mask: it is left out of its parent's bounds
    // and isn't found by the pointer. Its own parent therefore has to measure anew, which
    // placeChanges sees to.
    if (mask)
        mask->placeChanges([&] { mask->_state->masked.push_back(this); }, false);
    _state->mask = mask;
    shapeChanged();
    markDirty(Change::Shape);
}

std::shared_ptr<Node> Node::mask() const
{
    return _state->mask;
}

void Node::setFilters(std::vector<Filter> filters)
{
    // Goes through placeChanges although the node's own bounds stay the same, because a shadow
    // lies outside them and counts in the painted area of the parent.
    placeChanges(
        [&] {
            _state->filters = std::move(filters);
            _state->shadow.forget();
        },
        false);
}

const std::vector<Filter>& Node::filters() const
{
    return _state->filters;
}

void Node::paintContent(QPainter& /*painter*/) const {}

QRectF Node::contentBounds() const
{
    return {};
}

bool Node::contentContains(QPointF point) const
{
    return contentBounds().contains(point);
}

void Node::contentChanged()
{
    // The cache still holds the old area here, if it was worked out before. Once it has been
    // reset, the second call marks the new one.
    markDirty(Change::Shape, contentArea());
    _state->look.forget();
    _state->content.reset();
    shapeChanged();
    markDirty(Change::Shape, contentArea());
}

void Node::contentChanged(const QRectF& area)
{
    // The cached bounds stay, so this is meant for changes that leave contentBounds as it is;
    // otherwise call the form without an area.
    _state->look.forget();
    markDirty(Change::Look, area);
}

// Pointer input

void Node::setPointerEnabled(bool enabled)
{
    _state->pointerEnabled = enabled;
}

void Node::setPointerChildrenEnabled(bool enabled)
{
    _state->pointerChildrenEnabled = enabled;
}

bool Node::isPointerEnabled() const
{
    return _state->pointerEnabled;
}

bool Node::arePointerChildrenEnabled() const
{
    return _state->pointerChildrenEnabled;
}

void Node::setHitArea(const std::shared_ptr<Node>& area)
{
    _state->hitArea = area;
}

QPointF Node::pointerPosition() const
{
    return _state->stage ? fromStage(_state->stage->pointer()) : QPointF();
}

void Node::startDrag(std::optional<QRectF> bounds)
{
    if (_state->stage)
        _state->stage->startDrag(share(this), bounds);
}

void Node::stopDrag()
{
    if (_state->stage)
        _state->stage->stopDrag(this);
}

// Geometry

QTransform Node::transform() const
{
    // Scales first and then moves: with a scale of 2 and x at 10, an own 5 lies at 20 in the
    // parent.
    return {_state->scaleX, 0, 0, _state->scaleY, _state->x, _state->y};
}

QTransform Node::transformToStage() const
{
    QTransform transform;
    for (const Node* node = this; node; node = node->_state->parent)
        transform *= node->transform();
    return transform;
}

QPointF Node::toStage(QPointF own) const
{
    return transformToStage().map(own);
}

QPointF Node::fromStage(QPointF onStage) const
{
    return transformToStage().inverted().map(onStage);
}

QRectF Node::contentArea() const
{
    if (!_state->content)
        _state->content = contentBounds();
    return *_state->content;
}

QRectF Node::bounds() const
{
    if (_state->bounds)
        return *_state->bounds;
    QRectF bounds = contentArea();
    if (_state->graphics)
        bounds |= _state->graphics->bounds();
    for (const auto& child : _state->children) {
        // Masks don't add to the size, but hidden children do, so hiding one leaves the width and
        // height as they are.
        if (child->_state->masked.empty())
            bounds |= child->transform().mapRect(child->bounds());
    }
    if (_state->clip)
        bounds &= *_state->clip;
    _state->bounds = bounds;
    return bounds;
}

QRectF Node::State::paintedArea(const Node& node)
{
    State& state = *node._state;
    if (state.painted)
        return *state.painted;
    QRectF area = node.bounds();
    for (const auto& child : state.children) {
        const State& inside = *child->_state;
        const QRectF painted = child->transform().mapRect(paintedArea(*child));
        // A child's shadow is added here and not in the child's own area, because it reaches
        // beyond the child into the units of the parent. That is why the child's scale goes along
        // with its filters.
        if (inside.masked.empty() && !painted.isNull())
            area |= painted.marginsAdded(ShadowPicture::reach(inside.filters, {inside.scaleX, inside.scaleY}));
    }
    if (state.clip)
        area &= *state.clip;
    state.painted = area;
    return area;
}

QRectF Node::boundsIn(const Node* space) const
{
    // Goes up to the top and down again, so both nodes have to be in the same tree for the result
    // to mean anything.
    return (transformToStage() * space->transformToStage().inverted()).mapRect(bounds());
}

bool Node::hitTest(QPointF onStage) const
{
    return shapeContains(fromStage(onStage));
}

/// Whether the drawn shape of the subtree covers the point, as cut by clips and masks.
bool Node::shapeContains(QPointF own) const
{
    if (!isWithinCuts(own))
        return false;
    if (drawsAt(own))
        return true;
    // Children that are hidden or serve as masks don't count. Whether this node itself is visible
    // isn't asked, so a hidden node can still serve as a mask or hit area.
    return std::ranges::any_of(_state->children, [&](const auto& child) {
        return child->_state->visible && child->_state->masked.empty() &&
               child->shapeContains(child->transform().inverted().map(own));
    });
}

bool Node::isWithinCuts(QPointF own) const
{
    if (_state->clip && !_state->clip->contains(own))
        return false;
    // The mask may hang anywhere else in the tree, so the point is carried over the top of the
    // tree into its units.
    return !_state->mask ||
           _state->mask->shapeContains((transformToStage() * _state->mask->transformToStage().inverted()).map(own));
}

bool Node::drawsAt(QPointF own) const
{
    return (_state->graphics && _state->graphics->contains(own)) || contentContains(own);
}

QPainterPath Node::outline() const
{
    QPainterPath outline;
    outline.setFillRule(Qt::WindingFill);
    if (_state->graphics)
        outline.addPath(_state->graphics->outline());
    // Content counts as its full rectangle here, whatever contentContains says about single
    // points.
    if (const QRectF content = contentArea(); !content.isEmpty())
        outline.addRect(content);
    for (const auto& child : _state->children) {
        if (child->_state->visible)
            outline.addPath(child->transform().map(child->outline()));
    }
    return outline;
}

std::shared_ptr<Node> Node::nodeAt(QPointF own) const
{
    if (!_state->visible || !_state->masked.empty() || !isWithinCuts(own))
        return nullptr;
    const auto self = [this] { return std::const_pointer_cast<Node>(share(this)); };
    bool childCovers = false;
    // Goes from the last child to the first, so that where siblings overlap the later one is hit.
    for (auto child = _state->children.rbegin(); child != _state->children.rend(); ++child) {
        const QPointF inChild = (*child)->transform().inverted().map(own);
        if (_state->pointerChildrenEnabled) {
            if (auto hit = (*child)->nodeAt(inChild))
                return hit;
        } else if ((*child)->_state->visible && (*child)->_state->masked.empty() && (*child)->shapeContains(inChild)) {
            childCovers = true;  // the children count as part of this node
            break;
        }
    }
    // Asked after the children, so that a node closed to the pointer can still have children that
    // are hit.
    if (!_state->pointerEnabled)
        return nullptr;
    // The hit area replaces the node's own shape, and also what its children cover when they don't
    // take the pointer themselves.
    if (_state->hitArea) {
        const QPointF inArea = (transformToStage() * _state->hitArea->transformToStage().inverted()).map(own);
        return _state->hitArea->shapeContains(inArea) ? self() : nullptr;
    }
    return childCovers || drawsAt(own) ? self() : nullptr;
}

}  // namespace aulivo

/*
 * Walks a tree of nodes from the lowest to the topmost, turning each parent's space into that of
 * the child and multiplying the opacity on the way down. paint() drops what is hidden or outside
 * the region, puts the shadow down first and hands over to paintInside(), which cuts, draws the
 * node's own look and then goes back to paint() for the children. skipHidden() may be called
 * before that; the cover it finds holds for one walk, since paintLook() clears it on arrival.
 */
#include "runtime/display/Painter.h"

#include <QPainter>
#include <ranges>

#include "runtime/display/NodeState.h"

namespace aulivo {
namespace {

/// Puts the painter back as it was.
class Saved {
public:
    explicit Saved(QPainter& painter) : _painter(painter) { _painter.save(); }
    ~Saved() { _painter.restore(); }
    Saved(const Saved&) = delete;
    Saved& operator=(const Saved&) = delete;

private:
    QPainter& _painter;
};

}  // namespace

PixelSpace Painter::spaceOf(const Node& node, const PixelSpace& parent)
{
    // The place counts in the parent's units and is scaled by the parent alone: with a parent at
    // 10 and scale 2, a node at 5 with scale 3 begins at 20 and has scale 6.
    const Node::State& state = *node._state;
    return {parent.scaleX * state.scaleX, parent.scaleY * state.scaleY, parent.x + state.x * parent.scaleX,
            parent.y + state.y * parent.scaleY};
}

bool Painter::skipHidden(const Node& root, const PixelSpace& space)
{
    // The space is taken as the root's own, as in paintInside(), not as that of its parent, as in
    // paint().
    _cover = findCover(root, space);
    return _cover;
}

bool Painter::isWithin(const QRectF& pixels) const
{
    // Rounds the size down, so that a pixel covered in part does not count: 99.5 gives 99, while
    // 99.995 still gives 100. Testing the bounding rectangle asks for more than a region with gaps
    // would need, but never for less.
    return QRect(pixels.topLeft().toPoint(), wholePixels(pixels.size())).contains(_region.boundingRect());
}

/// The topmost one.
const Node* Painter::findCover(const Node& node, const PixelSpace& space) const
{
    // Children lie above the node's own content, so they are asked first, from the top. One that
    // is translucent, masked or clipped inside the region is passed over with its whole subtree,
    // since something below could show through.
    for (const auto& child : node._state->children | std::views::reverse) {
        const Node::State& state = *child->_state;
        const PixelSpace own = spaceOf(*child, space);
        if (!state.visible || state.alpha < 1 || !state.masked.empty() || state.mask ||
            (state.clip && !isWithin(own.map(*state.clip))))
            continue;
        if (const Node* found = findCover(*child, own))
            return found;
    }
    const QRectF opaque = node.opaqueBounds();
    return !opaque.isEmpty() && isWithin(space.map(opaque)) ? &node : nullptr;
}

void Painter::paint(const Node& node, const PixelSpace& space, double opacity)
{
    const Node::State& state = *node._state;
    opacity *= state.alpha;
    if (!state.visible || opacity <= 0 || !state.masked.empty())
        return;
    // Until the cover is reached, only the nodes on the way down to it are entered. Once it is
    // cleared, all that follows lies above it and is painted as usual.
    if (_cover && !node.contains(_cover))
        return;
    const PixelSpace own = spaceOf(node, space);
    const QRectF pixels =
        own.map(Node::State::paintedArea(node)).normalized().marginsAdded(ShadowPicture::reach(state.filters, own));
    if (!_region.intersects(pixels.toAlignedRect().adjusted(-1, -1, 1, 1)))
        return;
    // Comes before the node, so that the shadow lies below it. While a cover is still ahead, the
    // shadow would be hidden by it.
    if (!state.filters.empty() && !_cover)
        paintShadow(node, own, opacity);
    paintInside(node, own, opacity);
}

void Painter::paintInside(const Node& node, const PixelSpace& space, double opacity)
{
    const Node::State& state = *node._state;
    // Lives to the end of the method, so that the children are cut as well and the next sibling is
    // not.
    std::optional<Saved> saved;
    if (state.clip || state.mask) {
        saved.emplace(_painter);
        cut(node, space);
    }
    paintLook(node, space, opacity);
    for (const auto& child : state.children)
        paint(*child, space, opacity);
}

void Painter::paintAsContent(QPainter& painter, const Node& node)
{
    const Saved saved(painter);
    const QTransform units = painter.transform();
    const QRect all(0, 0, painter.device()->width(), painter.device()->height());
    // The painter's present units serve as the space of the parent, so the node's own place and
    // scale still apply.
    Painter(painter, all, Copies::None).paint(node, {units.m11(), units.m22(), units.dx(), units.dy()});
}

void Painter::cut(const Node& node, const PixelSpace& space)
{
    // The clips are worked out in pixels, and Qt would put them through whatever transform was
    // left from the last drawing. Intersecting keeps the cuts of the nodes above.
    _painter.setTransform({});
    if (node._state->clip)
        _painter.setClipRect(space.map(*node._state->clip).normalized().toAlignedRect(), Qt::IntersectClip);
    if (const auto& mask = node._state->mask) {
        // The mask may sit elsewhere in the tree, so its outline goes by way of the stage into
        // this node's units.
        const QTransform fromMask = mask->transformToStage() * node.transformToStage().inverted();
        const QTransform toPixels = fromMask * QTransform(space.scaleX, 0, 0, space.scaleY, space.x, space.y);
        const QPainterPath outline = toPixels.map(mask->outline());
        _painter.setClipPath(outline, Qt::IntersectClip);
    }
}

void Painter::paintShadow(const Node& node, const PixelSpace& space, double opacity)
{
    QRectF seen = Node::State::paintedArea(node);
    if (const auto& mask = node._state->mask)
        seen &= mask->boundsIn(&node);  // a long text may run behind a small window
    // Opacity is applied once, to the finished shadow; the shape below is drawn at full opacity.
    // It uses paintInside(), which leaves out the node's own filters and so does not come back
    // here.
    _painter.setOpacity(opacity);
    node._state->shadow.paint(_painter, space, seen, node._state->filters,
                              [&](QPainter& painter, const PixelSpace& inPicture) {
                                  const QRect all(0, 0, painter.device()->width(), painter.device()->height());
                                  Painter(painter, all).paintInside(node, inPicture, 1);
                              });
}

void Painter::paintLook(const Node& node, const PixelSpace& space, double opacity)
{
    // Cleared before the test below, so that the cover paints itself while the nodes on the way to
    // it don't.
    if (_cover == &node)
        _cover = nullptr;
    if (_cover)
        return;
    const Node::State& state = *node._state;
    const QRectF content = node.contentArea();
    QRectF area = content;
    if (state.graphics)
        area |= state.graphics->bounds();
    if (area.isNull() || !_region.intersects(space.map(area).normalized().toAlignedRect().adjusted(-1, -1, 1, 1)))
        return;
    // Set outside the kept copy, which therefore survives a change of alpha.
    _painter.setOpacity(opacity);
    if (state.graphics && state.graphics->isPlain() && content.isNull()) {
        _painter.setTransform(space.wholePixels());
        state.graphics->paint(_painter);
        return;
    }
    const auto draw = [&](QPainter& painter) {
        if (state.graphics)
            state.graphics->paint(painter);
        node.paintContent(painter);
    };
    if (_copies == Copies::Kept) {
        node._state->look.paint(_painter, space, area, draw);
        return;
    }
    _painter.setTransform(space.wholePixels());
    draw(_painter);
}

}  // namespace aulivo

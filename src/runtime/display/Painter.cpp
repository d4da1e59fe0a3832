#include "runtime/display/Painter.h"

#include <QPainter>
#include <cmath>
#include <numbers>
#include <ranges>

#include "runtime/display/NodeState.h"
#include "runtime/display/Shadow.h"

namespace aulivo {
namespace {

QPointF offsetOf(const Filter& filter)
{
    const double angle = filter.angleDegrees * std::numbers::pi / 180;
    return {filter.distance * std::cos(angle), filter.distance * std::sin(angle)};
}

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

QMarginsF Painter::reachOfFilters(const Node& node, const PixelSpace& space)
{
    QMarginsF reach;
    for (const Filter& filter : node._state->filters) {
        const QPointF offset = offsetOf(filter);
        const double x = filter.blurX * space.scaleX + 2;
        const double y = filter.blurY * space.scaleY + 2;
        const QMarginsF own(x - offset.x() * space.scaleX, y - offset.y() * space.scaleY, x + offset.x() * space.scaleX,
                            y + offset.y() * space.scaleY);
        reach = QMarginsF(std::max(reach.left(), own.left()), std::max(reach.top(), own.top()),
                          std::max(reach.right(), own.right()), std::max(reach.bottom(), own.bottom()));
    }
    return reach;
}

PixelSpace Painter::spaceOf(const Node& node, const PixelSpace& parent)
{
    const Node::State& state = *node._state;
    return {parent.scaleX * state.scaleX, parent.scaleY * state.scaleY, parent.x + state.x * parent.scaleX,
            parent.y + state.y * parent.scaleY};
}

bool Painter::skipHidden(const Node& root, const PixelSpace& space)
{
    _cover = findCover(root, space);
    return _cover;
}

bool Painter::isWithin(const QRectF& pixels) const
{
    return QRect(pixels.topLeft().toPoint(), wholePixels(pixels.size())).contains(_region.boundingRect());
}

/// The topmost one.
const Node* Painter::findCover(const Node& node, const PixelSpace& space) const
{
    for (const auto& child : node._state->children | std::views::reverse) {
        const Node::State& state = *child->_state;
        const PixelSpace own = spaceOf(*child, space);
        if (!state.visible || state.alpha < 1 || state.masks > 0 || state.mask ||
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
    if (!state.visible || opacity <= 0 || state.masks > 0)
        return;
    if (_cover && !node.contains(_cover))
        return;
    const PixelSpace own = spaceOf(node, space);
    const QRectF pixels = own.map(node.bounds()).normalized().marginsAdded(reachOfFilters(node, own));
    if (!_region.intersects(pixels.toAlignedRect().adjusted(-1, -1, 1, 1)))
        return;
    if (!state.filters.empty() && !_cover)
        paintShadows(node, own, opacity);
    paintInside(node, own, opacity);
}

void Painter::paintInside(const Node& node, const PixelSpace& space, double opacity)
{
    const Node::State& state = *node._state;
    std::optional<Saved> saved;
    if (state.clip || state.mask) {
        saved.emplace(_painter);
        cut(node, space);
    }
    paintLook(node, space, opacity);
    for (const auto& child : state.children)
        paint(*child, space, opacity);
}

void Painter::cut(const Node& node, const PixelSpace& space)
{
    _painter.setTransform({});
    if (node._state->clip)
        _painter.setClipRect(space.map(*node._state->clip).normalized().toAlignedRect(), Qt::IntersectClip);
    if (const auto& mask = node._state->mask) {
        const QTransform fromMask = mask->transformToStage() * node.transformToStage().inverted();
        const QTransform toPixels = fromMask * QTransform(space.scaleX, 0, 0, space.scaleY, space.x, space.y);
        const QPainterPath outline = toPixels.map(mask->outline());
        _painter.setClipPath(outline, Qt::IntersectClip);
    }
}

void Painter::paintShadows(const Node& node, const PixelSpace& space, double opacity)
{
    _painter.setOpacity(opacity);
    const QMarginsF reach = reachOfFilters(node, space);
    const QMarginsF ownReach(reach.left() / std::abs(space.scaleX), reach.top() / std::abs(space.scaleY),
                             reach.right() / std::abs(space.scaleX), reach.bottom() / std::abs(space.scaleY));
    const QRectF area = node.bounds().marginsAdded(ownReach);
    const auto drawShadows = [&](QPainter& painter) {
        QPoint origin;
        const PixelSpace inPicture{space.scaleX, space.scaleY};
        const QImage shape = NodePicture::render(
            inPicture, area,
            [&](QPainter& inner) {
                const QTransform at = inner.transform();
                inner.setTransform({});
                Painter(inner, QRect(0, 0, inner.device()->width(), inner.device()->height()))
                    .paintInside(node, {space.scaleX, space.scaleY, at.dx(), at.dy()}, 1);
            },
            origin);
        const QTransform at = painter.transform();
        painter.setTransform(QTransform::fromTranslate(at.dx(), at.dy()));
        for (const Filter& filter : node._state->filters) {
            const QPointF offset = offsetOf(filter);
            painter.drawImage(origin + QPointF(offset.x() * space.scaleX, offset.y() * space.scaleY),
                              makeShadow(shape, filter, space.scaleX, space.scaleY));
        }
    };
    node._state->shadows.paint(_painter, space, area, drawShadows);
}

void Painter::paintLook(const Node& node, const PixelSpace& space, double opacity)
{
    if (_cover == &node)
        _cover = nullptr;
    if (_cover)
        return;
    const Node::State& state = *node._state;
    QRectF area = node.contentBounds();
    if (state.graphics)
        area |= state.graphics->bounds();
    if (area.isNull() || !_region.intersects(space.map(area).normalized().toAlignedRect().adjusted(-1, -1, 1, 1)))
        return;
    _painter.setOpacity(opacity);
    node._state->look.paint(_painter, space, area, [&](QPainter& painter) {
        if (state.graphics)
            state.graphics->paint(painter);
        node.paintContent(painter);
    });
}

}  // namespace aulivo

/*
 * Records fills, lines and figures as a list of shapes, then paints, measures and hit-tests that
 * list. Setting a fill or a line closes the open shape; the next drawing call opens another that
 * copies the present style, so what was drawn earlier keeps its look. Drawing calls widen the
 * bounds of their shape and report the changed area through the callback given at construction.
 */
#include "runtime/display/Graphics.h"

#include <QPainter>
#include <QPen>
#include <cmath>
#include <numbers>
#include <optional>

namespace aulivo {
namespace {

// The alpha comes from the second argument alone, because fromRgb ignores any that is packed into
// the number.
QColor colourOf(QRgb colour, double alpha)
{
    QColor result = QColor::fromRgb(colour);
    result.setAlphaF(static_cast<float>(std::clamp(alpha, 0.0, 1.0)));
    return result;
}

QBrush brushOf(const Gradient& gradient)
{
    const QPointF centre = gradient.box.center();
    const double angle = gradient.angleDegrees * std::numbers::pi / 180;
    // Half the way from the first colour to the last, seen from the centre. In a box of 100 by 40
    // an angle of 90 gives (0, 20), so the run goes from the middle of the top edge to the middle
    // of the bottom edge.
    const QPointF reach(gradient.box.width() / 2 * std::cos(angle), gradient.box.height() / 2 * std::sin(angle));
    const std::size_t count = gradient.colours.size();
    // Without matching ratios three colours lie at 0, 0.5 and 1. A single colour lies at 0, which
    // also avoids a division by zero.
    const auto placeOf = [&](std::size_t i) {
        if (gradient.ratios.size() == count)
            return std::clamp(gradient.ratios[i] / 255, 0.0, 1.0);
        return count > 1 ? static_cast<double>(i) / static_cast<double>(count - 1) : 0;
    };
    const auto withStops = [&](QGradient&& run) {
        for (std::size_t i = 0; i < count; ++i)
            run.setColorAt(placeOf(i),
                           colourOf(gradient.colours[i], gradient.alphas.size() == count ? gradient.alphas[i] : 1));
        return QBrush(run);
    };
    if (gradient.type == Gradient::Type::Linear)
        return withStops(QLinearGradient(centre - reach, centre + reach));
    // The run is made on a circle of radius 1 and then stretched to the box, which gives an
    // ellipse where the box isn't square. Qt applies the step named last first: scale, then turn,
    // then move. In another order the ellipse would be skewed or off its centre.
    QBrush brush = withStops(QRadialGradient({0, 0}, 1));
    QTransform toBox = QTransform::fromTranslate(centre.x(), centre.y());
    toBox.rotate(gradient.angleDegrees);
    toBox.scale(gradient.box.width() / 2, gradient.box.height() / 2);
    brush.setTransform(toBox);
    return brush;
}

/// Lines and curves with one fill and one pen.
struct Shape {
    QPainterPath path;
    std::optional<QBrush> fill;
    std::optional<QPen> pen;
    bool snaps = false;
    QRectF bounds;
    QRectF plain;  // the whole shape when that is a rectangle of one colour without a frame

    void grow(const QRectF& added)
    {
        // A line reaches half its width beyond its path: with a pen of 4, a rectangle from 10 to
        // 30 takes up 8 to 32. Thinner pens count as 1, so that a level line, whose own height is
        // 0, still has an area to repaint and to hit.
        const double half = pen ? std::max(pen->widthF(), 1.0) / 2 : 0;
        const QRectF whole = added.normalized().adjusted(-half, -half, half, half);
        bounds = bounds.isNull() ? whole : bounds | whole;
    }
};

}  // namespace

struct Graphics::State {
    std::function<void(const QRectF&)> onChange;
    std::vector<Shape> shapes;
    std::optional<QBrush> fill;
    std::optional<QPen> pen;
    bool snaps = false;
    bool isOpen = false;  // the last shape still takes what is drawn
    QPointF position;

    /// The shape that takes what is drawn next.
    Shape& open()
    {
        if (!isOpen) {
            shapes.push_back({.fill = fill, .pen = pen, .snaps = snaps});
            // Begins where the last line ended, so that a line goes on without a gap after a
            // change of style.
            shapes.back().path.moveTo(position);
            isOpen = true;
        }
        return shapes.back();
    }

    /// Adds to the open shape and says what has changed.
    template <class Add>
    void draw(const QRectF& area, Add add)
    {
        Shape& shape = open();
        // A second figure in the same shape means it is no longer just a rectangle. drawRect sets
        // this again after the call where it holds.
        shape.plain = {};
        add(shape.path);
        shape.grow(area);
        if (onChange)
            onChange(shape.bounds);
    }
};

Graphics::Graphics(std::function<void(const QRectF& changed)> onChange) : _state(std::make_unique<State>())
{
    _state->onChange = std::move(onChange);
}

Graphics::~Graphics() = default;

void Graphics::clear()
{
    // Has to be read before the shapes go, as it is the area to repaint. The snapping stays as it
    // was, which does no harm: it counts just together with a pen, and lineStyle sets both.
    const QRectF before = bounds();
    _state->shapes.clear();
    _state->fill.reset();
    _state->pen.reset();
    _state->isOpen = false;
    _state->position = {};
    if (!before.isNull() && _state->onChange)
        _state->onChange(before);
}

void Graphics::beginFill(QRgb colour, double alpha)
{
    _state->fill = QBrush(colourOf(colour, alpha));
    _state->isOpen = false;
}

void Graphics::beginFill(const Gradient& gradient)
{
    _state->fill = brushOf(gradient);
    _state->isOpen = false;
}

void Graphics::beginFill(const QImage& picture)
{
    _state->fill = QBrush(picture);
    _state->isOpen = false;
}

void Graphics::endFill()
{
    _state->fill.reset();
    _state->isOpen = false;
}

void Graphics::lineStyle(double thickness, QRgb colour, double alpha, bool snapToPixels, LineScale scale)
{
    QPen pen(colourOf(colour, alpha), scale == LineScale::ScreenPixels ? 1 : thickness, Qt::SolidLine, Qt::RoundCap,
             Qt::RoundJoin);
    // A cosmetic pen keeps its width on the device however the painter is scaled.
    pen.setCosmetic(scale == LineScale::ScreenPixels);
    _state->pen = pen;
    _state->snaps = snapToPixels;
    _state->isOpen = false;
}

void Graphics::noLine()
{
    _state->pen.reset();
    _state->isOpen = false;
}

void Graphics::drawRect(double x, double y, double width, double height)
{
    const QRectF rect = QRectF(x, y, width, height).normalized();
    // Asked before drawing, since draw opens a shape. Gradients and pictures have another brush
    // style and don't count as plain.
    const bool isWhole = !_state->isOpen && !_state->pen && _state->fill && _state->fill->style() == Qt::SolidPattern;
    _state->draw(rect, [&](QPainterPath& path) { path.addRect(rect); });
    if (isWhole)
        _state->shapes.back().plain = rect;
}

void Graphics::drawRoundRect(double x, double y, double width, double height, double cornerWidth, double cornerHeight)
{
    const QRectF rect = QRectF(x, y, width, height).normalized();
    // Corners are given as whole widths and heights, while Qt wants radii, hence the halves.
    _state->draw(rect, [&](QPainterPath& path) { path.addRoundedRect(rect, cornerWidth / 2, cornerHeight / 2); });
}

void Graphics::drawRoundRectTop(double x, double y, double width, double height, double cornerWidth,
                                double cornerHeight)
{
    const QRectF rect = QRectF(x, y, width, height).normalized();
    const double cornerX = std::min(cornerWidth, rect.width());
    // The arc uses half of this height. For a rectangle 10 high a corner of 40 is cut to 20, so
    // the arc is 10 high and ends at the lower edge.
    const double cornerY = std::min(cornerHeight, 2 * rect.height());
    _state->draw(rect, [&](QPainterPath& path) {
        path.moveTo(rect.bottomLeft());
        // Angles start at three o'clock and a negative sweep runs clockwise: from the left edge up
        // to the top, then from the top down to the right edge. arcTo draws the straight piece up
        // to its start by itself.
        path.arcTo(rect.left(), rect.top(), cornerX, cornerY, 180, -90);
        path.arcTo(rect.right() - cornerX, rect.top(), cornerX, cornerY, 90, -90);
        path.lineTo(rect.bottomRight());
        path.closeSubpath();
    });
}

void Graphics::drawEllipse(double x, double y, double width, double height)
{
    const QRectF rect = QRectF(x, y, width, height).normalized();
    _state->draw(rect, [&](QPainterPath& path) { path.addEllipse(rect); });
}

void Graphics::drawPath(const QPainterPath& path)
{
    _state->draw(path.boundingRect(), [&](QPainterPath& whole) { whole.addPath(path); });
}

void Graphics::moveTo(double x, double y)
{
    // Without an open shape just the position is kept, so that moving alone leaves the graphics
    // empty.
    _state->position = {x, y};
    if (_state->isOpen)
        _state->shapes.back().path.moveTo(x, y);
}

void Graphics::lineTo(double x, double y)
{
    // A long line is cut into pieces, so that painting its end does not mean going through all of it. Where that could
    // be seen, in fills and in lines that shine through, it stays whole.
    constexpr int pieceLength = 8;
    const bool isSolidLine = !_state->fill && _state->pen && _state->pen->color().alpha() == 255;
    // The path starts with one element and gains one with each line to a new point. After eight
    // such lines it has nine, so the ninth line begins a new shape.
    if (_state->isOpen && isSolidLine && _state->shapes.back().path.elementCount() > pieceLength)
        _state->isOpen = false;

    const QPointF start = _state->position;
    const QPointF end(x, y);
    Shape& shape = _state->open();
    shape.plain = {};
    shape.path.lineTo(end);
    _state->position = end;
    shape.grow(QRectF(start, end));
    if (!_state->onChange)
        return;
    // Reports the area of the new piece alone, widened by the pen, and not the whole shape as draw
    // does.
    Shape segment{.pen = _state->pen};
    segment.grow(QRectF(start, end));
    _state->onChange(segment.bounds);
}

bool Graphics::isPlain() const
{
    return _state->shapes.size() == 1 && !_state->shapes.front().plain.isEmpty();
}

bool Graphics::isEmpty() const
{
    return _state->shapes.empty();
}

QRectF Graphics::bounds() const
{
    QRectF bounds;
    for (const Shape& shape : _state->shapes)
        bounds |= shape.bounds;
    return bounds;
}

bool Graphics::contains(QPointF point) const
{
    for (const Shape& shape : _state->shapes) {
        if (!shape.bounds.contains(point))
            continue;
        // The alpha of the fill isn't asked, which is how an invisible fill still catches the
        // pointer.
        if (shape.fill && shape.path.contains(point))
            return true;
        if (!shape.pen)
            continue;
        QPainterPathStroker stroker(*shape.pen);
        if (stroker.createStroke(shape.path).contains(point))
            return true;
    }
    return false;
}

QPainterPath Graphics::outline() const
{
    QPainterPath outline;
    // With the odd-even rule, overlapping shapes would cut holes into each other.
    outline.setFillRule(Qt::WindingFill);
    for (const Shape& shape : _state->shapes) {
        // A filled shape counts without its frame; a line counts by its width just where there is
        // no fill.
        if (shape.fill)
            outline.addPath(shape.path);
        else if (shape.pen)
            outline.addPath(QPainterPathStroker(*shape.pen).createStroke(shape.path));
    }
    return outline;
}

void Graphics::paint(QPainter& painter) const
{
    // Stays null for a painter without clipping, and then no shape is skipped.
    const QRectF visible = painter.hasClipping() ? painter.clipBoundingRect() : QRectF();
    for (const Shape& shape : _state->shapes) {
        if (!visible.isNull() && !visible.intersects(shape.bounds.adjusted(-1, -1, 1, 1)))
            continue;
        if (!shape.plain.isEmpty()) {
            painter.fillRect(shape.plain, *shape.fill);
            continue;
        }
        painter.setPen(shape.pen.value_or(Qt::NoPen));
        painter.setBrush(shape.fill.value_or(Qt::NoBrush));
        // Lines lie on the middle of what they frame; one of odd width would cover two half pixels.
        const bool shifts = shape.snaps && shape.pen && qRound(shape.pen->widthF()) % 2 == 1;
        if (shifts)
            painter.translate(0.5, 0.5);
        painter.drawPath(shape.path);
        if (shifts)
            painter.translate(-0.5, -0.5);
    }
}

}  // namespace aulivo

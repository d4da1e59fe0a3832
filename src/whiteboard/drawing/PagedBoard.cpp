#include "whiteboard/drawing/PagedBoard.h"

#include <cmath>

namespace aulivo {
namespace {

constexpr QSizeF board(PagedBoard::DEFAULT_WORKAREA_WIDTH, PagedBoard::DEFAULT_WORKAREA_HEIGHT);

/// Where a page of this zoom begins when it lies in the middle of the board.
QPointF centred(double zoom)
{
    return {board.width() * (1 - zoom) / 2, board.height() * (1 - zoom) / 2};
}

}  // namespace

void PagedBoard::initialize()
{
    const QRectF area({0, 0}, board);
    setClipRect(area.adjusted(0, 0, 1, 1));
    _page->setClipRect(area);
    addChild(_page);
}

// The board's size

void PagedBoard::setWidth(double width)
{
    _given.setWidth(width);
    fit();
}

void PagedBoard::setHeight(double height)
{
    _given.setHeight(height);
    fit();
}

void PagedBoard::fit()
{
    const double scale = std::min(_given.width() / board.width(), _given.height() / board.height());
    setScaleX(scale);
    setScaleY(scale);
    fitted();
}

void PagedBoard::keepSize(Node& node) const
{
    if (fitScale() <= 0)
        return;  // the board can't be seen
    node.setScaleX(1 / fitScale());
    node.setScaleY(1 / fitScale());
}

// The page on the board

void PagedBoard::changeScale(double percent)
{
    if (!isZoom(percent))
        return;
    const double zoom = percent / 100;
    if (zoom == 1) {
        showWholePage();
        return;
    }
    const double before = _page->scaleX();
    const QPointF position = centred(zoom) - (centred(before) - _page->position()) * zoom / before;
    // The page covers the board; one that is too small for that lies in the lower left corner.
    const QPointF furthest = 2 * centred(zoom);
    place(zoom,
          {std::min(std::max(position.x(), furthest.x()), 0.0), std::max(std::min(position.y(), 0.0), furthest.y())});
}

void PagedBoard::scrollView(QPointF point)
{
    constexpr double furthest = 100'000;
    const bool isPlace = std::isfinite(point.x()) && std::isfinite(point.y());
    place(_page->scaleX(),
          isPlace ? QPointF(std::clamp(point.x(), -furthest, furthest), std::clamp(point.y(), -furthest, furthest))
                  : QPointF());
}

void PagedBoard::place(double zoom, QPointF position)
{
    _page->setScaleX(zoom);
    _page->setScaleY(zoom);
    _page->setPosition(position.x(), position.y());
}

}  // namespace aulivo

#include "whiteboard/drawing/WhiteboardViewport.h"

#include <cmath>

#include "runtime/display/Bitmap.h"
#include "runtime/display/Stage.h"
#include "whiteboard/drawing/BlinkerLayer.h"

namespace aulivo {
namespace {

constexpr QSizeF board(WhiteboardViewport::DEFAULT_WORKAREA_WIDTH, WhiteboardViewport::DEFAULT_WORKAREA_HEIGHT);

/// Where a page of this zoom begins when it lies in the middle of the board.
QPointF centred(double zoom)
{
    return {board.width() * (1 - zoom) / 2, board.height() * (1 - zoom) / 2};
}

QImage pictureOf(const Node& node, QSize size, const QColor& ground)
{
    return drawToPicture(
        node, size,
        {.scaleX = size.width() / board.width(), .scaleY = size.height() / board.height(), .ground = ground});
}

void empty(Node& node)
{
    while (node.childCount() > 0)
        node.removeChildAt(node.childCount() - 1);
}

}  // namespace

WhiteboardViewport::WhiteboardViewport() : _snapshot(make<Bitmap>()) {}

void WhiteboardViewport::initialize()
{
    const QRectF area({0, 0}, board);
    graphics().beginFill(0xFFFFFF);
    graphics().drawRect(0, 0, board.width(), board.height());
    setClipRect(area.adjusted(0, 0, 1, 1));
    _page->setClipRect(area);
    for (const auto& layer : {_images, _drawings, _highlight})
        _page->addChild(layer);
    addChild(_page);
    addChild(_pointers);
    addChild(_snapshot);
}

// The board's size

void WhiteboardViewport::setWidth(double width)
{
    _given.setWidth(width);
    fit();
}

void WhiteboardViewport::setHeight(double height)
{
    _given.setHeight(height);
    fit();
}

void WhiteboardViewport::fit()
{
    const double scale = std::min(_given.width() / board.width(), _given.height() / board.height());
    setScaleX(scale);
    setScaleY(scale);
    for (int i = 0; i < _pointers->childCount(); ++i)
        keepSize(*_pointers->childAt(i));
}

void WhiteboardViewport::keepSize(Node& pointer) const
{
    if (fitScale() <= 0)
        return;  // the board can't be seen
    pointer.setScaleX(1 / fitScale());
    pointer.setScaleY(1 / fitScale());
}

// The page on the board

void WhiteboardViewport::changeScale(double percent)
{
    if (!(percent >= 1 && percent <= 10'000))
        return;
    const double zoom = percent / 100;
    if (zoom == 1) {
        place(1, {0, 0});
        return;
    }
    const double before = _page->scaleX();
    const QPointF position = centred(zoom) - (centred(before) - _page->position()) * zoom / before;
    // The page covers the board; one that is too small for that lies in the lower left corner.
    const QPointF furthest = 2 * centred(zoom);
    place(zoom,
          {std::min(std::max(position.x(), furthest.x()), 0.0), std::max(std::min(position.y(), 0.0), furthest.y())});
}

void WhiteboardViewport::scrollView(QPointF point)
{
    constexpr double furthest = 100'000;
    const bool isPlace = std::isfinite(point.x()) && std::isfinite(point.y());
    place(_page->scaleX(),
          isPlace ? QPointF(std::clamp(point.x(), -furthest, furthest), std::clamp(point.y(), -furthest, furthest))
                  : QPointF());
}

QPointF WhiteboardViewport::getViewPosition() const
{
    return _page->position();
}

void WhiteboardViewport::place(double zoom, QPointF position)
{
    _page->setScaleX(zoom);
    _page->setScaleY(zoom);
    _page->setPosition(position.x(), position.y());
}

// What is on the page

void WhiteboardViewport::changeBackground(const std::shared_ptr<Node>& first, const std::shared_ptr<Node>& second)
{
    // The new ones come first: one that stays must not be taken off, nor dropped as if nobody needed it.
    for (const auto& image : {first, second}) {
        if (!image)
            continue;
        image->setWidth(board.width());
        image->setHeight(board.height());
        _images->addChild(image);
    }
    const int wanted = (first ? 1 : 0) + (second ? 1 : 0);
    while (_images->childCount() > wanted)
        _images->removeChildAt(0);
}

void WhiteboardViewport::addDrawLayer(const std::shared_ptr<IWhitebordDataRender>& layer)
{
    _drawings->addChild(layer);
}

void WhiteboardViewport::undo()
{
    _drawings->removeChildAt(_drawings->childCount() - 1);
}

void WhiteboardViewport::clear(bool protectImage)
{
    stopBlink();
    empty(*_drawings);
    if (protectImage)
        return;
    empty(*_images);
    place(1, {0, 0});
}

void WhiteboardViewport::startBlink(const std::shared_ptr<BlinkerLayer>& blinker)
{
    stopBlink();
    _highlight->addChild(blinker);
}

void WhiteboardViewport::stopBlink()
{
    empty(*_highlight);
}

void WhiteboardViewport::setPoiner(const std::shared_ptr<Node>& pointer)
{
    keepSize(*pointer);
    _pointers->addChild(pointer);
}

void WhiteboardViewport::clearAllPointers()
{
    empty(*_pointers);
}

// Pictures

void WhiteboardViewport::useSnapshot()
{
    _pointers->setVisible(false);
    _snapshot->setPixels(pictureOf(*this, board.toSize(), Qt::white));
    _page->setVisible(false);
}

void WhiteboardViewport::clearSnapshot()
{
    _snapshot->setPixels({});
    _page->setVisible(true);
    _pointers->setVisible(true);
}

std::shared_ptr<Bitmap> WhiteboardViewport::getSnapshotForThumbnail()
{
    const bool arePointersShown = _pointers->isVisible();
    _pointers->setVisible(false);
    auto picture = make<Bitmap>(pictureOf(*this, {120, 90}, Qt::white));
    _pointers->setVisible(arePointersShown);
    return picture;
}

std::shared_ptr<Bitmap> WhiteboardViewport::getDrawToolSnapShot() const
{
    return make<Bitmap>(pictureOf(*_drawings, {1200, 900}, Qt::transparent));
}

}  // namespace aulivo

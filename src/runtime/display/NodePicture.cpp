/*
 * Draws a node's look either straight to the painter or into an image that later paintings copy,
 * whichever promises to cost less. paint() decides, render() makes the image, and keep() swaps it
 * so that the byte count shared by all nodes stays right. When the drawing or its area changes,
 * forget() has to be called, for paint() compares nothing but the scale. How often the lost copy
 * was used then steers the next decisions of paint().
 */
#include "runtime/display/NodePicture.h"

#include <QPainter>
#include <QTransform>
#include <cmath>

namespace aulivo {
namespace {

constexpr int largestPicture = 4'000'000;  // pixels
constexpr int longestSide = 8000;          // of what reaches further, little lies on the screen
constexpr qsizetype mostBytesOfAll = 128 * 1024 * 1024;
constexpr int smallPicture = 10'000;  // costs next to nothing
constexpr int shortestPatience = 3;
constexpr int longestPatience = 60;

}  // namespace

QImage NodePicture::render(const PixelSpace& space, const QRectF& area, const Draw& draw, QPoint& origin)
{
    // Leaves out the position of the space, so a node that merely moves can go on using its
    // picture. The extra pixel on each side holds softened edges.
    const QRect pixels =
        PixelSpace{space.scaleX, space.scaleY}.map(area).normalized().toAlignedRect().adjusted(-1, -1, 1, 1);
    origin = pixels.topLeft();
    QImage image(pixels.size(), QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::transparent);
    QPainter painter(&image);
    painter.setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
    painter.setTransform(QTransform(space.scaleX, 0, 0, space.scaleY, -origin.x(), -origin.y()));
    draw(painter);
    return image;
}

void NodePicture::paint(QPainter& painter, const PixelSpace& space, const QRectF& area, const Draw& draw)
{
    const QSizeF size = space.map(area).normalized().size();
    const double pixels = size.width() * size.height();
    const bool isFresh = !_image.isNull() && _scaleX == space.scaleX && _scaleY == space.scaleY;
    // Texts look a little bolder when drawn directly: small ones, such as clocks, would seem to flicker.
    const bool isDrawnDirectly =
        pixels > largestPicture || std::max(size.width(), size.height()) > longestSide ||
        (pixels > smallPicture && (_restlessness > 0 || _bytesOfAll + 4 * pixels > mostBytesOfAll));
    if (!isFresh && isDrawnDirectly) {
        _restlessness = std::max(0, _restlessness - 1);
        painter.setTransform(space.wholePixels());
        draw(painter);
        return;
    }
    if (!isFresh) {
        keep(render(space, area, draw, _origin));
        _scaleX = space.scaleX;
        _scaleY = space.scaleY;
        _useCount = 0;
    }
    ++_useCount;
    painter.setTransform({});
    painter.drawImage(QPoint(qRound(space.x), qRound(space.y)) + _origin, _image);
}

void NodePicture::forget()
{
    // Changes during direct drawing end here and so leave the patience and the countdown alone.
    if (_image.isNull())
        return;
    // The painting that made the copy counts as one use, so a second is needed. Copies lost before
    // that raise the patience to 3, 6, 12, 24, 48 and then 60 direct paintings.
    const bool wasWorthWhile = _useCount > 1;
    _patience = wasWorthWhile ? shortestPatience : std::clamp(2 * _patience, shortestPatience, longestPatience);
    _restlessness = wasWorthWhile ? 0 : _patience;
    keep({});
}

void NodePicture::keep(QImage image)
{
    // Has to come before the move, while _image still holds the old picture. A null image counts
    // as 0 bytes.
    _bytesOfAll += image.sizeInBytes() - _image.sizeInBytes();
    _image = std::move(image);
}

}  // namespace aulivo

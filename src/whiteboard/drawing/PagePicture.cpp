/*
 * Paints parts one after another into an image of the page, within a given effort per call, so
 * that a long page can be built over several calls. Removing a part only widens the outdated area.
 * beginAnew() then gives a successor that keeps the old pixels outside that area, and add() has to
 * run through all parts again to fill the gap.
 */
#include "whiteboard/drawing/PagePicture.h"

#include <QPainter>

#include "runtime/display/Painter.h"
#include "runtime/display/paintPicture.h"
#include "whiteboard/drawing/PagedBoard.h"

namespace aulivo {
namespace {

constexpr QRectF page(0, 0, PagedBoard::DEFAULT_WORKAREA_WIDTH, PagedBoard::DEFAULT_WORKAREA_HEIGHT);

PixelSpace spaceOf(const QImage& image)
{
    return {image.width() / page.width(), image.height() / page.height()};
}

/// Paints layers on a picture of the page.
class PagePainter {
public:
    explicit PagePainter(QImage& image) : _painter(&image), _space(spaceOf(image)), _whole(image.rect())
    {
        _painter.setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
    }
    void paint(const Node& layer, const QRectF& area)
    {
        Painter(_painter, cutTo(area), Painter::Copies::None).paint(layer, _space);
    }
    /// Leaves nothing else there.
    void lay(const QImage& ground, const QRectF& area)
    {
        const QRect region = cutTo(area);
        _painter.setCompositionMode(QPainter::CompositionMode_Source);
        // Needs the Source mode above: painted over in the usual mode, transparent would erase
        // nothing.
        _painter.fillRect(region, Qt::transparent);
        _painter.setCompositionMode(QPainter::CompositionMode_SourceOver);
        if (!ground.isNull())
            _painter.drawImage(_space.map(page), ground);
    }

private:
    QRect cutTo(const QRectF& area)
    {
        const QRect region = _space.map(area).toAlignedRect() & _whole;
        // A clip rectangle is read in the painter's current coordinates, so the transform left by
        // the last layer has to go first.
        _painter.setTransform({});
        _painter.setClipRect(region);
        return region;
    }

    QPainter _painter;
    PixelSpace _space;
    QRect _whole;
};

QRectF areaOf(const Node& layer)
{
    // One unit more on each side leaves room for smoothed edges. A layer wholly off the page gets
    // an empty area, which add() later passes over.
    return layer.transform().mapRect(layer.bounds()).adjusted(-1, -1, 1, 1) & page;
}

}  // namespace

PagePicture::PagePicture(QSize size) : _image(size, QImage::Format_ARGB32_Premultiplied)
{
    _image.fill(Qt::transparent);
}

void PagePicture::paint(QPainter& painter) const
{
    if (!isBlank())
        paintPicture(painter, page, _image);
}

QRectF PagePicture::add(std::span<MarkList::Part> next, double mostEffort)
{
    PagePainter painter(_image);
    QRectF changed;
    for (MarkList::Part& part : next) {
        // Asked before each part, so the last one may exceed the effort, and any positive effort
        // gets at least one part looked at.
        if (mostEffort <= 0)
            break;
        _latest = part.number;
        // With parts up to 12 taken over, part 9 is painted only inside the missing area, and part
        // 13 anywhere on the page.
        const QRectF& open = part.number <= _takenUpTo ? _missing : page;
        if (part.area && !part.area->intersects(open))
            continue;
        const auto layer = part.look();
        painter.paint(*layer, open);
        mostEffort -= layer->effort();
        if (!part.area) {
            layer->fix();
            part.area = areaOf(*layer);
            if (part.make)
                part.layer.reset();
        }
        changed |= *part.area;
    }
    return changed;
}

void PagePicture::remove(const MarkList::Part& part)
{
    // While a new picture is being filled, parts beyond `_latest` may still show from the one
    // before, hence the higher of both numbers.
    if (part.area && part.number <= std::max(_latest, _takenUpTo))
        _outdated |= *part.area;
}

PagePicture PagePicture::beginAnew(QSize size) const
{
    const bool isKept = size == _image.size();
    PagePicture next = isKept ? *this : PagePicture(size);
    next._ground = _ground;
    next._latest = 0;
    next._outdated = {};
    next._takenUpTo = isKept ? _latest : 0;
    next._missing = isKept ? _outdated : page;
    PagePainter(next._image).lay(_ground, next._missing);
    return next;
}

}  // namespace aulivo

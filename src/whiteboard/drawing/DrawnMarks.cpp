#include "whiteboard/drawing/DrawnMarks.h"

#include <QPainter>

#include "runtime/display/Painter.h"
#include "runtime/display/paintPicture.h"
#include "runtime/time/Schedule.h"
#include "whiteboard/drawing/IWhitebordDataRender.h"
#include "whiteboard/drawing/PagedBoard.h"

namespace aulivo {
namespace {

constexpr QRectF page(0, 0, PagedBoard::DEFAULT_WORKAREA_WIDTH, PagedBoard::DEFAULT_WORKAREA_HEIGHT);

// Efforts of painting; a thousand take some milliseconds
constexpr double mostOneByOne = 4'000;  // whenever something changes
constexpr double mostAtOnce = 10'000;
constexpr double mostOffStage = 50'000;

constexpr double mostPixels = 8'000'000;
constexpr double mostSteps = 4'000'000;  // of all that is kept

QImage blank(QSize size)
{
    QImage image(size, QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::transparent);
    return image;
}

/// Paints layers on a picture of the page.
class PagePainter {
public:
    PagePainter(QImage& image, const QRectF& area)
        : _painter(&image), _scale{image.width() / page.width(), image.height() / page.height()}
    {
        _painter.setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
        _region = _scale.map(area).toAlignedRect() & image.rect();
        _painter.setClipRect(_region);
    }
    void paint(const Node& layer) { Painter(_painter, _region, Painter::Copies::None).paint(layer, _scale); }
    void lay(const QImage& ground)
    {
        _painter.setCompositionMode(QPainter::CompositionMode_Source);
        _painter.fillRect(_region, Qt::transparent);
        _painter.setCompositionMode(QPainter::CompositionMode_SourceOver);
        if (!ground.isNull())
            _painter.drawImage(_scale.map(page), ground);
    }

private:
    QPainter _painter;
    PixelSpace _scale;
    QRect _region;
};

QRectF areaOf(const Node& layer)
{
    return layer.transform().mapRect(layer.bounds()).adjusted(-1, -1, 1, 1) & page;
}

}  // namespace

void DrawnMarks::initialize()
{
    setClipRect(page);
}

// Marks

void DrawnMarks::add(const Layer& mark)
{
    push(++_lastMark, mark);
}

void DrawnMarks::addPart(const Layer& before, const Layer& part)
{
    const auto found = std::find_if(_parts.rbegin(), _parts.rend(), [&](const Part& it) { return it.layer == before; });
    if (found != _parts.rend())
        push(found->mark, part);
}

void DrawnMarks::push(int mark, const Layer& layer)
{
    _parts.push_back({.mark = mark, .layer = layer});
    addChild(layer);
    while (effortFrom(_parts.size() - childCount()) > mostAtOnce && childCount() > 1)
        removeChildAt(0);  // it comes so fast that the oldest have to wait for the picture
    follow();
}

void DrawnMarks::addLater(std::vector<Make> parts, double effort)
{
    letAllWait();
    ++_lastMark;
    for (Make& make : parts)
        _parts.push_back({.mark = _lastMark, .make = std::move(make), .effort = effort});
    contentChanged();
    if (stage())
        plan();
}

void DrawnMarks::undo()
{
    if (_parts.empty())
        return;
    const int latest = std::ranges::max_element(_parts, {}, &Part::mark)->mark;
    for (std::size_t i = _parts.size(); i-- > 0;) {
        if (_parts[i].mark == latest)
            remove(i);
    }
    follow();
}

void DrawnMarks::remove(std::size_t index)
{
    const Part& part = _parts[index];
    if (index < _picture.count) {
        _stale |= part.area;
        --_picture.count;
        if (_next && index < _next->count)
            --_next->count;
    } else if (part.layer) {
        removeChild(part.layer.get());
    }
    _parts.erase(_parts.begin() + static_cast<std::ptrdiff_t>(index));
}

void DrawnMarks::clear()
{
    letAllWait();
    _parts.clear();
    _ground = {};
    _picture = {};
    _stale = {};
    _next.reset();
    contentChanged();
}

std::shared_ptr<DrawnMarks> DrawnMarks::copy()
{
    letAllWait();
    for (const Part& part : _parts) {
        if (part.layer)
            part.layer->fix();
    }
    const auto copy = make<DrawnMarks>();
    copy->_parts = _parts;
    copy->_ground = copy->_picture.image = _ground;
    return copy;
}

// The work

void DrawnMarks::letAllWait()
{
    while (childCount() > 0)
        removeChildAt(childCount() - 1);
}

void DrawnMarks::follow()
{
    constexpr std::size_t nowAndThen = 1000;
    if (stage() && isRestShort())
        showRest();
    if ((stage() || _parts.size() % nowAndThen == 0) && isBehind())
        plan();
}

bool DrawnMarks::isBehind() const
{
    return stage() ? _next || !isRestShort() || isOutdated() : isTooMuch();
}

void DrawnMarks::plan() const
{
    if (std::exchange(_isPlanned, true))
        return;
    const auto self = std::const_pointer_cast<DrawnMarks>(share(this));
    Schedule::instance().onNextFrame(Callback<void()>(self.get(), &DrawnMarks::work));
}

void DrawnMarks::work()
{
    _isPlanned = false;
    if (isBehind() && !_next && isOutdated())
        beginRenewal();
    if (_next)
        renew();
    else if (isBehind())
        grow();
    follow();
    if (isBehind())
        plan();
}

bool DrawnMarks::isOutdated() const
{
    return !_picture.image.isNull() && (!_stale.isNull() || _picture.image.size() != pictureSize());
}

QSize DrawnMarks::pictureSize() const
{
    const double finest = std::sqrt(mostPixels / (page.width() * page.height()));
    return (page.size() * std::min(_pixelsPerUnit, finest)).toSize().expandedTo({1, 1});
}

void DrawnMarks::beginRenewal()
{
    const QSize size = pictureSize();
    const bool isWhole = size != _picture.image.size();
    _next = {.image = isWhole ? blank(size) : _picture.image.copy(), .area = isWhole ? page : _stale};
    _stale = {};
    PagePainter(_next->image, _next->area).lay(_ground);
}

void DrawnMarks::renew()
{
    paintNext();
    if (_next->count < _picture.count)
        return;
    _picture = *std::exchange(_next, {});
    contentChanged();
}

void DrawnMarks::paintNext()
{
    PagePainter painter(_next->image, _next->area);
    for (double effort = 0; _next->count < _picture.count && effort < mostAtOnce;) {
        const Part& part = _parts[_next->count++];
        if (!part.area.intersects(_next->area))
            continue;
        const Layer layer = part.look();
        painter.paint(*layer);
        effort += layer->effort();
    }
}

/// The oldest of the rest go over to the picture.
void DrawnMarks::grow()
{
    if (isRestShort())
        return;
    const bool isNew = _picture.image.isNull();
    if (isNew)
        _picture.image = blank(pictureSize());
    PagePainter painter(_picture.image, page);
    QRectF changed;
    for (double effort = 0; effort < mostAtOnce && !isRestShort();) {
        Part& part = _parts[_picture.count++];
        const Layer layer = part.look();
        removeChild(layer.get());
        painter.paint(*layer);
        layer->fix();
        effort += layer->effort();
        part.area = areaOf(*layer);
        changed |= part.area;
        if (part.make)
            part.layer.reset();
    }
    if (isNew)
        contentChanged();
    else
        contentChanged(changed);
    if (isTooMuch())
        dropOldest();
}

void DrawnMarks::showRest()
{
    for (std::size_t i = _parts.size() - childCount(); i-- > _picture.count;) {
        _parts[i].layer = _parts[i].look();
        addChildAt(_parts[i].layer, 0);
    }
}

/// They stay in sight, but can't be taken back any more.
void DrawnMarks::dropOldest()
{
    _ground = _picture.image;
    _parts.erase(_parts.begin(), _parts.begin() + static_cast<std::ptrdiff_t>(_picture.count));
    _picture.count = 0;
}

/// Of painting these parts and all later ones; no more than it takes to know that it is too much.
double DrawnMarks::effortFrom(std::size_t index) const
{
    double effort = 0;
    for (; index < _parts.size() && effort <= mostAtOnce; ++index)
        effort += _parts[index].layer ? _parts[index].layer->effort() : _parts[index].effort;
    return effort;
}

bool DrawnMarks::isRestShort() const
{
    return effortFrom(_picture.count) <= mostOneByOne;
}

bool DrawnMarks::isTooMuch() const
{
    constexpr int ofEach = 20;
    constexpr std::size_t seldomTooMany = 8'000;
    if (_parts.size() < seldomTooMany)
        return false;
    double steps = 0;
    for (const Part& part : _parts)
        steps += ofEach + (part.layer ? part.layer->steps() : part.effort);
    return steps > mostSteps;
}

// The look

QRectF DrawnMarks::contentBounds() const
{
    const bool areAllChildren = std::ssize(_parts) == childCount();
    return _picture.image.isNull() && areAllChildren ? QRectF() : page;
}

void DrawnMarks::paintContent(QPainter& painter) const
{
    if (!_picture.image.isNull())
        paintPicture(painter, page, _picture.image);
    if (stage() && !isBeingCopied) {
        _pixelsPerUnit = painter.transform().m11();
        if (isOutdated())
            plan();
    }
    if (stage())
        return;
    // Off the stage nobody adds the rest later
    const QTransform units = painter.transform();
    const PixelSpace space{units.m11(), units.m22(), units.dx(), units.dy()};
    const QRect all(0, 0, painter.device()->width(), painter.device()->height());
    double effort = 0;
    for (std::size_t i = _picture.count; i < _parts.size() - childCount() && effort < mostOffStage; ++i) {
        const Layer layer = _parts[i].look();
        Painter(painter, all).paint(*layer, space);
        effort += layer->effort();
    }
}

}  // namespace aulivo

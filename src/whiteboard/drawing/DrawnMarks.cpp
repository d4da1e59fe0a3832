/*
 * Keeps the marks of a page in one list, which falls in drawing order into parts on the picture,
 * parts that wait, and the latest as children. What waits isn't stored: it is what lies between
 * the picture's latest part and the last childCount() parts. Adding or undoing leads to follow()
 * or plan(); cheap parts are shown at once, others are left to work() on the next frame. That
 * moves a limited share onto the picture and plans itself again until nothing is behind.
 */
#include "whiteboard/drawing/DrawnMarks.h"

#include <cmath>
#include <ranges>

#include "runtime/display/DevicePixels.h"
#include "runtime/display/Painter.h"
#include "runtime/time/Schedule.h"
#include "whiteboard/drawing/PagedBoard.h"

namespace aulivo {
namespace {

constexpr QRectF page(0, 0, PagedBoard::DEFAULT_WORKAREA_WIDTH, PagedBoard::DEFAULT_WORKAREA_HEIGHT);

// Efforts of painting; a thousand take some milliseconds
constexpr double mostOneByOne = 4'000;  // whenever something changes
constexpr double mostAtOnce = 10'000;
constexpr double mostOffStage = 50'000;

/// How many of the latest can be painted with so much effort.
int countWithin(double effort, std::span<const MarkList::Part> parts)
{
    // Goes from the latest backwards: with 4,000 to spend and parts of 3,000, 1,500 and 2,000, the
    // last two leave 500, the first doesn't fit, and the count is 2.
    int count = 0;
    while (count < std::ssize(parts) && (effort -= parts[parts.size() - count - 1].effort()) >= 0)
        ++count;
    return count;
}

}  // namespace

void DrawnMarks::initialize()
{
    setClipRect(page);
}

// Marks

void DrawnMarks::add(const Layer& mark)
{
    _marks.add(mark);
    show(mark);
}

void DrawnMarks::addPart(const Layer& before, const Layer& part)
{
    if (_marks.addPart(before, part))
        show(part);
}

void DrawnMarks::addLater(std::vector<Make> parts, double effort)
{
    // The children have to be the end of the list, and the new parts come after them without being
    // children. So the older ones wait, too, or waiting() would count wrongly.
    letWait(childCount());
    _marks.addLater(std::move(parts), effort);
    contentChanged();
    if (stage())
        plan();
}

void DrawnMarks::undo()
{
    const auto gone = _marks.undo();
    for (const MarkList::Part& part : gone | std::views::reverse) {  // children first: how many wait goes by them
        if (part.layer && part.layer->parent() == this) {
            removeChild(part.layer.get());
            continue;
        }
        _picture.remove(part);
        if (_next)
            _next->remove(part);
        contentChanged();
    }
    follow();
}

void DrawnMarks::clear()
{
    letWait(childCount());
    _marks.clear();
    _picture = {};
    _next.reset();
    contentChanged();
}

std::shared_ptr<DrawnMarks> DrawnMarks::copy()
{
    const auto copy = make<DrawnMarks>();
    copy->_marks = _marks.copy();
    copy->_picture = _picture;
    return copy;
}

// What is painted one by one

std::span<const MarkList::Part> DrawnMarks::waiting() const
{
    const auto rest = _marks.parts(_picture.latest());
    return rest.first(rest.size() - childCount());
}

void DrawnMarks::show(const Layer& latest)
{
    addChild(latest);
    // They may come so fast that the oldest have to wait for the picture
    const auto children = std::as_const(_marks).parts().last(childCount());
    // The latest stays a child even if it alone costs more than the limit.
    letWait(childCount() - std::max(1, countWithin(mostAtOnce, children)));
    follow();
}

void DrawnMarks::letWait(int children)
{
    if (children == 0)
        return;
    while (children-- > 0)
        removeChildAt(0);
    contentChanged();
}

void DrawnMarks::showWaiting()
{
    const auto rest = _marks.parts(_picture.latest());
    if (std::ssize(rest) == childCount())
        return;
    // From the latest down, each to the bottom: with A and B waiting beneath C, B goes under C,
    // then A under B. The layer is kept in the list, where undo() finds it as a child.
    for (MarkList::Part& part : rest.first(rest.size() - childCount()) | std::views::reverse) {
        part.layer = part.look();
        addChildAt(part.layer, 0);
    }
    contentChanged();
}

// What is to be done next

void DrawnMarks::enteredStage()
{
    contentChanged();  // nothing that waits is painted there
    follow();
}

void DrawnMarks::follow()
{
    constexpr std::size_t nowAndThen = 1000;
    if (stage() && countTooOld() == 0)
        showWaiting();
    if ((stage() || _marks.parts().size() % nowAndThen == 0) && isBehind())
        plan();
}

bool DrawnMarks::isBehind() const
{
    return _next || isPictureOutdated() || (stage() ? countTooOld() > 0 : _marks.isTooLong());
}

void DrawnMarks::plan() const
{
    // One call per frame is enough. work() resets the flag before anything else, so that it can
    // plan the next turn.
    if (std::exchange(_isPlanned, true))
        return;
    const auto self = std::const_pointer_cast<DrawnMarks>(share(this));
    Schedule::instance().onNextFrame(Callback<void()>(self.get(), &DrawnMarks::work));
}

void DrawnMarks::work()
{
    _isPlanned = false;
    if (!_next && isPictureOutdated())
        _next = _picture.beginAnew(pictureSize());
    if (_next)
        renewPicture();
    else if (isBehind())
        growPicture();
    follow();
    if (isBehind())
        plan();
}

void DrawnMarks::renewPicture()
{
    _next->add(_marks.parts(_next->latest(), _picture.latest()), mostAtOnce);
    if (!_marks.parts(_next->latest(), _picture.latest()).empty())
        return;
    // Both pictures now end at the same part, so the swap leaves the number of waiting parts as it
    // was.
    _picture = *std::exchange(_next, {});
    contentChanged();
}

void DrawnMarks::growPicture()
{
    const bool isNew = _picture.isBlank();
    if (isNew)
        _picture = PagePicture(pictureSize());
    const QRectF changed = _picture.add(_marks.parts(_picture.latest()).first(countTooOld()), mostAtOnce);
    // Waiting parts are the older ones and go onto the picture first; children leave once they
    // outnumber the parts that aren't on it.
    while (childCount() > std::ssize(_marks.parts(_picture.latest())))
        removeChildAt(0);
    if (isNew)
        contentChanged();
    else
        contentChanged(changed);
    if (!_marks.isTooLong())
        return;
    _marks.forget(_picture.latest());
    _picture.settle();
}

/// Of those that are not on the picture, how many are too much to be painted one by one.
std::size_t DrawnMarks::countTooOld() const
{
    const auto rest = _marks.parts(_picture.latest());
    return rest.size() - countWithin(mostOneByOne, rest);
}

bool DrawnMarks::isPictureOutdated() const
{
    return _picture.isOutdated() || (!_picture.isBlank() && _picture.size() != pictureSize());
}

/// As many pixels as on the screen, wherever that can be known.
QSize DrawnMarks::pictureSize() const
{
    constexpr double mostPixels = 8'000'000;
    const double pixelsPerUnit = stage() ? DevicePixels::perUnitOf(*this) : 0;
    // Without a known scale an existing picture keeps its size, so leaving the stage doesn't make
    // it outdated.
    if (pixelsPerUnit <= 0)
        return _picture.isBlank() ? 2 * page.size().toSize() : _picture.size();
    // For a page of 1,000 by 500 units this allows 4 pixels per unit, a picture of 4,000 by 2,000.
    const double finest = std::sqrt(mostPixels / (page.width() * page.height()));
    return (page.size() * std::min(pixelsPerUnit, finest)).toSize().expandedTo({1, 1});
}

// The look

QRectF DrawnMarks::contentBounds() const
{
    return _picture.isBlank() && waiting().empty() ? QRectF() : page;
}

void DrawnMarks::paintContent(QPainter& painter) const
{
    _picture.paint(painter);
    if (stage()) {
        if (isPictureOutdated())
            plan();
        return;
    }
    // Off the stage nobody adds the rest later
    double effort = 0;
    for (const MarkList::Part& part : waiting()) {
        // Checked before each part, so the last one painted may go beyond the limit; those after
        // it are left out.
        if (effort >= mostOffStage)
            break;
        const Layer layer = part.look();
        Painter::paintAsContent(painter, *layer);
        effort += layer->effort();
    }
}

}  // namespace aulivo

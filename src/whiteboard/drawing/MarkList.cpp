/*
 * Keeps all parts in one vector sorted by number, since push() hands out rising numbers and
 * appends. A part holds a layer or a function that makes one, and look() and effort() hide which.
 * Undo goes by mark, forgetting and slicing by number; removals never set the counters back.
 */
#include "whiteboard/drawing/MarkList.h"

#include <algorithm>
#include <iterator>

#include "whiteboard/drawing/LayerCopy.h"

namespace aulivo {
namespace {

template <class Part, class Parts>
std::span<Part> between(Parts& parts, int after, int upTo)
{
    // Leaves out `after` and includes `upTo`: of the numbers 3, 5 and 8, between 3 and 8 lie 5 and
    // 8.
    const auto first = std::ranges::upper_bound(parts, after, {}, &MarkList::Part::number);
    const auto end = std::ranges::upper_bound(first, parts.end(), upTo, {}, &MarkList::Part::number);
    return {first, end};
}

}  // namespace

MarkList::Part& MarkList::push(int mark)
{
    return _parts.emplace_back(Part{.number = ++_lastNumber, .mark = mark});
}

void MarkList::add(const Layer& mark)
{
    push(++_lastMark).layer = mark;
}

bool MarkList::addPart(const Layer& before, const Layer& part)
{
    const auto found = std::find_if(_parts.rbegin(), _parts.rend(), [&](const Part& it) { return it.layer == before; });
    if (found == _parts.rend())
        return false;
    push(found->mark).layer = part;
    return true;
}

void MarkList::addLater(std::vector<Make> parts, double effort)
{
    ++_lastMark;
    for (Make& make : parts) {
        Part& part = push(_lastMark);
        part.make = std::move(make);
        part.estimate = effort;
    }
}

std::vector<MarkList::Part> MarkList::undo()
{
    if (_parts.empty())
        return {};
    // The last part may belong to an older mark: after addPart() the marks can read 1, 2, 1, and
    // then 2 has to go.
    const int latest = std::ranges::max_element(_parts, {}, &Part::mark)->mark;
    const auto isGone = [&](const Part& part) { return part.mark == latest; };
    std::vector<Part> gone;
    std::ranges::copy_if(_parts, std::back_inserter(gone), isGone);
    std::erase_if(_parts, isGone);
    return gone;
}

void MarkList::forget(int upTo)
{
    std::erase_if(_parts, [&](const Part& part) { return part.number <= upTo; });
}

MarkList MarkList::copy()
{
    MarkList copy = *this;
    for (Part& part : copy._parts) {
        if (!part.layer)
            continue;
        // Read before the layer is reset, for afterwards effort() has only this estimate.
        part.estimate = part.effort();
        if (!part.make) {
            part.layer->fix();
            part.make = [layer = part.layer] { return make<LayerCopy>(layer); };
        }
        part.layer.reset();
    }
    return copy;
}

std::span<const MarkList::Part> MarkList::parts(int after, int upTo) const
{
    return between<const Part>(_parts, after, upTo);
}

std::span<MarkList::Part> MarkList::parts(int after, int upTo)
{
    return between<Part>(_parts, after, upTo);
}

bool MarkList::isTooLong() const
{
    constexpr std::size_t seldomTooMany = 8'000;
    constexpr double mostSteps = 4'000'000;
    constexpr int ofEach = 20;
    // With 8'000 parts the limit is passed above 480 steps a part on average: 8'000 × (20 + 480) =
    // 4'000'000.
    if (_parts.size() < seldomTooMany)
        return false;
    double steps = 0;
    for (const Part& part : _parts)
        steps += ofEach + (part.layer ? part.layer->steps() : part.estimate);
    return steps > mostSteps;
}

}  // namespace aulivo

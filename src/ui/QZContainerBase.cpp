/*
 * Lays children out in a row or column and sizes the container to them if it has no size of its
 * own. A change clears the settled flag; layoutIfChanged then runs layout until sizes stop moving
 * and settles the containers below. One layout prepares the children, measures what they take, and
 * places them, sharing a Pass that hides whether the flow is vertical. Placing a child sets its
 * size, and for a child container that leads into its own layoutIfChanged, so layouts run down the
 * tree.
 */
#include "ui/QZContainerBase.h"

#include "runtime/object/Error.h"
#include "runtime/value/Numbers.h"

namespace aulivo {

/// One layout under way. "Main" is the direction of the flow, "cross" the other one.
struct QZContainerBase::Pass {
    bool vertical;
    bool shrinkWrap;  // the container takes the size that its children need
    double mainMargin;
    double mainMargins;
    double crossMargin;
    double crossMargins;
    // Margins are already off it, or in shrink-wrap mode already in it. After measure, fixed
    // lengths and padding are accounted for too.
    double mainLength;   // free for the children; in shrink-wrap mode the outer length
    double crossLength;  // likewise
    // Sum of the layout sizes given in percent, by which place divides the free length.
    double percents = 0;
    std::vector<std::shared_ptr<Node>> children;

    [[nodiscard]] double mainOf(const Node& node) const { return vertical ? node.height() : node.width(); }
    [[nodiscard]] double crossOf(const Node& node) const { return vertical ? node.width() : node.height(); }

    /// Takes the length off what is free, or adds it to what is needed.
    void use(double length) { mainLength += shrinkWrap ? length : -length; }
    void widenFor(const Node& node)
    {
        // With a given size the cross length is fixed, and a wider child does not stretch it.
        if (shrinkWrap)
            crossLength = std::max(crossLength, crossOf(node) + crossMargins);
    }

    // For a container 200 across with margins of 10, crossLength is 180. A child of 100 leaves 80
    // free, so Near puts it at 10, Mid at 50 and Far at 90. In shrink-wrap mode the length
    // includes the margins, so Mid adds none.
    [[nodiscard]] double crossPosition(Align align, double length) const
    {
        const double free = crossLength - length;
        switch (align) {
        case Align::Near: return crossMargin;
        case Align::Far: return shrinkWrap ? free - crossMargin : crossMargin + free;
        case Align::Mid: break;
        }
        return (shrinkWrap ? 0 : crossMargin) + numbers::round(free / 2);
    }

    void put(Node& node, double main, double cross) const
    {
        node.setPosition(vertical ? cross : main, vertical ? main : cross);
    }
    void resize(Component& component, double main, double cross) const
    {
        component.setSize(vertical ? cross : main, vertical ? main : cross);
    }
};

QZContainerBase::QZContainerBase(double size, SizeUnit unit)
{
    layoutSize = size;
    sizeUnit = unit;
}

void QZContainerBase::setPadding(double padding)
{
    _padding = numbers::round(padding);
    insideChanged();
}

void QZContainerBase::setMargins(const std::vector<double>& leftTopRightBottom)
{
    // Checked before anything is stored, so the old margins survive the exception.
    if (leftTopRightBottom.size() != _margins.size())
        throw Error(QStringLiteral("Invalid container margins. Must have a length of 4."));
    std::ranges::transform(leftTopRightBottom, _margins.begin(), numbers::round);
    insideChanged();
}

void QZContainerBase::setSize(double width, double height)
{
    // Zero by zero without a layout size means "wrap the children". A container that has done so
    // and is settled keeps its size; otherwise it would be reset to nothing and measured again.
    const bool shallWrap = width == 0 && height == 0 && layoutSize == 0;
    if (shallWrap && _isWrapped && _isSettled)
        return;
    _isWrapped = false;
    Component::setSize(width, height);
    layoutIfChanged();
}

void QZContainerBase::startLayout()
{
    _layoutStopped = false;
    // Calls layout directly, so it runs even if nothing has changed in the meantime.
    layout();
}

void QZContainerBase::drawNow()
{
    for (int i = 0; i < childCount(); ++i) {
        if (const auto component = std::dynamic_pointer_cast<Component>(childAt(i)))
            component->drawNow();
    }
}

void QZContainerBase::insideChanged()
{
    _isSettled = false;
    outsideChanged();
}

void QZContainerBase::layoutIfChanged()
{
    if (!needsLayout())
        return;
    // Wrapping usually takes two rounds. Two children 50 high with padding 10 give a height of 110
    // in the first; the second starts from that size, so it counts as given and backgrounds are
    // stretched to it. The limit ends the loop if an override keeps changing sizes.
    constexpr int rounds = 3;
    for (int round = 0; round < rounds; ++round) {
        const QSizeF before(width(), height());
        layout();
        // An override may have resized the container, or what had already got its place
        if (QSizeF(width(), height()) == before && lengthsInFlow() == _placedLengths)
            break;
    }
    // Done even when the rounds ran out, so the container counts as settled until the next change.
    settle();
}

void QZContainerBase::layout()
{
    if (_layoutStopped)
        return;
    ++layoutCount;

    const bool vertical = flow == Flow::Vertical;
    Pass pass{.vertical = vertical,
              .shrinkWrap = width() == 0 && height() == 0 && layoutSize == 0,
              .mainMargin = _margins[vertical ? Top : Left],
              .mainMargins = vertical ? _margins[Top] + _margins[Bottom] : _margins[Left] + _margins[Right],
              .crossMargin = _margins[vertical ? Left : Top],
              .crossMargins = vertical ? _margins[Left] + _margins[Right] : _margins[Top] + _margins[Bottom]};
    // Shrink-wrap starts at the margins and grows with each child. A given size starts with what
    // the margins leave, such as 280 of 300 with 10 at either end, and is used up.
    pass.mainLength = pass.shrinkWrap ? pass.mainMargins : pass.mainOf(*this) - pass.mainMargins;
    pass.crossLength = pass.shrinkWrap ? pass.crossMargins : pass.crossOf(*this) - pass.crossMargins;

    // Comes before measuring, because containers that wrap their children have no usable length
    // until they are laid out.
    pass.children = prepareChildren();
    measure(pass);
    place(pass);
    if (pass.shrinkWrap) {
        takeSize(vertical ? pass.crossLength : pass.mainLength, vertical ? pass.mainLength : pass.crossLength);
        _isWrapped = true;
    }
    drawDebugFrame();
    // Taken after placing, which may resize children, so that layoutIfChanged notices only what
    // changes later.
    _placedLengths = lengthsInFlow();
}

/// Whether the parent's layout sizes the container, and so lays it out, whatever size it has had.
bool QZContainerBase::takesGivenSize() const
{
    return isVisible() && containment == Containment::Contained && layoutSize != 0 && sizeMode == SizeMode::Both;
}

/// What the layout has moved further down, after that was laid out, is where it shall be.
void QZContainerBase::settle()
{
    _isSettled = true;
    for (int i = 0; i < childCount(); ++i) {
        const auto container = std::dynamic_pointer_cast<QZContainerBase>(childAt(i));
        // Stops at containers that are settled already, and does not look below them.
        if (container && container->needsLayout())
            container->settle();
    }
}

bool QZContainerBase::isInFlow(const Node& child)
{
    const auto* component = dynamic_cast<const Component*>(&child);
    // Visible nodes that are not components have no containment and always take part.
    return child.isVisible() && (!component || component->containment == Containment::Contained);
}

QSizeF QZContainerBase::lengthsInFlow() const
{
    QSizeF lengths(0, 0);
    for (int i = 0; i < childCount(); ++i) {
        if (const auto child = childAt(i); isInFlow(*child))
            lengths += QSizeF(child->width(), child->height());
    }
    return lengths;
}

/// Lays child containers out, spreads backgrounds, and gives the children that take part in the flow.
std::vector<std::shared_ptr<Node>> QZContainerBase::prepareChildren()
{
    std::vector<std::shared_ptr<Node>> flowing;
    for (int i = 0; i < childCount(); ++i) {
        const auto child = childAt(i);
        const auto container = std::dynamic_pointer_cast<QZContainerBase>(child);
        // The others get their size in place, and with it their layout; laying them out here as
        // well would do the work twice.
        if (container && !container->takesGivenSize())
            container->layoutIfChanged();
        // May be null, but not where it is used below: a visible node that is no component is in
        // the flow and takes the first branch.
        const auto component = std::dynamic_pointer_cast<Component>(child);
        if (isInFlow(*child)) {
            flowing.push_back(child);
        } else if (child->isVisible() && component->containment == Containment::Background) {
            // Margins do not apply to a background; it covers the whole box.
            component->setPosition(0, 0);
            component->setSize(width(), height());
        }
    }
    return flowing;
}

void QZContainerBase::measure(Pass& pass) const
{
    for (const auto& child : pass.children) {
        const auto* component = dynamic_cast<const Component*>(child.get());
        const double size = component ? component->layoutSize : 0;
        if (size != 0 && component->sizeUnit == SizeUnit::Percent) {
            // Its length depends on what the others leave, so it is only summed up here and takes
            // nothing off the free length.
            pass.percents += size;
            continue;
        }
        pass.use(size != 0 ? size : pass.mainOf(*child));
        pass.widenFor(*child);
    }
    // Padding lies between neighbours only: three children with padding 10 use 20.
    if (pass.children.size() > 1)
        pass.use(_padding * static_cast<double>(pass.children.size() - 1));
}

void QZContainerBase::place(const Pass& pass) const
{
    double cursor = pass.mainMargin;
    for (const auto& child : pass.children) {
        auto* component = dynamic_cast<Component*>(child.get());
        // Children without a layout size keep their own length and are only aligned across the
        // flow.
        if (!component || component->layoutSize == 0) {
            pass.put(*child, cursor, pass.crossPosition(align, pass.crossOf(*child)));
            // Looks idle, but a child container that still needs a layout gets it through setSize.
            // The cursor then moves on by the length it has afterwards.
            if (component)
                component->setSize(component->width(), component->height());
            cursor += pass.mainOf(*child) + _padding;
            continue;
        }

        // With 200 free, two children of 50 percent get 100 each. Sums below 100 leave a rest: a
        // single child of 50 percent gets 100. Larger sums are scaled down: 150 and 50 percent get
        // 150 and 50.
        const double share = component->sizeUnit == SizeUnit::Pixels
                                 ? component->layoutSize
                                 : component->layoutSize * pass.mainLength / std::max(pass.percents, 100.0);
        // Each share is rounded by itself, so the sum can miss the free length: 100 over three
        // equal children gives 33 each.
        const double length = numbers::round(share);
        // Both fills the container across the flow; otherwise the child keeps its own cross size
        // and is aligned.
        if (component->sizeMode == SizeMode::Both) {
            pass.put(*component, cursor, pass.crossMargin);
            pass.resize(*component, length, pass.crossLength);
        } else {
            const double cross = pass.crossOf(*component);
            pass.put(*component, cursor, pass.crossPosition(align, cross));
            pass.resize(*component, length, cross);
        }
        cursor += length + _padding;
    }
}

void QZContainerBase::drawDebugFrame()
{
    if (debugColor == 0 || width() == 0 || height() == 0)
        return;
    // Wipes whatever else was drawn on the container's own graphics, though only while a debug
    // colour is set.
    graphics().clear();
    graphics().beginFill(debugColor, 0.5);
    graphics().drawRect(0, 0, _margins[Left], height());
    graphics().drawRect(width() - _margins[Right], 0, _margins[Right], height());
    graphics().drawRect(0, 0, width(), _margins[Top]);
    graphics().drawRect(0, height() - _margins[Bottom], width(), _margins[Bottom]);
    graphics().endFill();
    graphics().lineStyle(2, debugColor);
    // Inset by half the line's thickness of 2, to keep the frame inside the box.
    graphics().drawRect(1, 1, width() - 2, height() - 2);
}

}  // namespace aulivo

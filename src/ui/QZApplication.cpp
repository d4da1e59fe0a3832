/*
 * Holds the application's layers and a stack of screens inside the main one, and announces changes
 * as QZApplicationEvents. _viewStack and _stackHistory grow and shrink together, one direction for
 * each screen. A covered screen leaves the main container but stays on the stack, and popView()
 * adds it again. An animated pop records a departure, which is finished by the end of its tween or
 * earlier by endDeparture(). Besides this, the class follows the stage's size and can mark visible
 * components for bitmap caching on every frame.
 */
#include "ui/QZApplication.h"

#include "runtime/time/Schedule.h"
#include "runtime/tween/Tween.h"
#include "ui/QZApplicationEvent.h"

namespace aulivo {
namespace {

/// Marks the components of a tree that can be seen for caching, and takes the mark from all others without filters.
void markForCaching(Node& node, bool isChainVisible)
{
    // A hidden node makes its whole branch count as hidden. The walk still goes down into it,
    // because marks set earlier have to be taken off there.
    const bool isVisible = isChainVisible && node.isVisible();
    if (dynamic_cast<const Component*>(&node)) {
        if (isVisible && node.parent())
            node.cacheAsBitmap = true;
        else if (node.filters().empty())
            node.cacheAsBitmap = false;
    }
    for (int i = 0; i < node.childCount(); ++i)
        markForCaching(*node.childAt(i), isVisible);
}

/// Each node below hears of its own removal, too.
void unmarkRemoved(const Event& event)
{
    const auto component = std::dynamic_pointer_cast<Component>(event.target());
    if (component && component->filters().empty())
        component->cacheAsBitmap = false;
}

}  // namespace

void QZApplication::setStage(const std::shared_ptr<Stage>& stage)
{
    // Must come before the pointer is replaced, or the old stage would go on calling this object.
    if (_stage)
        _stage->removeEventListenersOf(this);
    _stage = stage;
    if (!_stage)
        return;
    _stage->addEventListener(Stage::resized, {this, &QZApplication::onStageResize});
    _stage->addEventListener(PointerEvent::press, {this, &QZApplication::onStagePress});
    _stage->addEventListener(Node::removedFromStage, {this, unmarkRemoved}, true);
}

void QZApplication::setUseCacheAsBitmap(bool use)
{
    if (_useCacheAsBitmap == use)
        return;
    _useCacheAsBitmap = use;
    if (use) {
        Schedule::instance().addEventListener(Schedule::enterFrame, {this, &QZApplication::cacheWhatIsVisible});
        return;
    }
    // The frame listener goes first, as its next run would set the marks again. This removes all
    // listeners this object has on the Schedule, so a new one for another purpose would be lost
    // here too.
    Schedule::instance().removeEventListenersOf(this);
    if (_stage)
        markForCaching(*_stage, false);
}

void QZApplication::cacheWhatIsVisible()
{
    if (_stage)
        markForCaching(*_stage, true);
}

QSizeF QZApplication::stageSize() const
{
    return _stage ? QSizeF(_stage->width(), _stage->height()) : QSizeF(0, 0);
}

void QZApplication::onStageResize()
{
    dispatchEvent(make<QZApplicationEvent>(QZApplicationEvent::STAGE_RESIZE, _stage));
}

void QZApplication::announce(const QString& eventType)
{
    dispatchEvent(make<QZApplicationEvent>(eventType));
}

// Listeners to the first event still find the old layer in the slot, and those to the second find
// the new one. A null layer empties the slot, and clearOld, if given, runs between the two.
void QZApplication::setLayer(std::shared_ptr<QZScreen>& slot, const std::shared_ptr<QZScreen>& layer,
                             const QString& willEvent, const QString& didEvent, const std::function<void()>& clearOld)
{
    announce(willEvent);
    if (clearOld)
        clearOld();
    if (layer) {
        layer->containment = Containment::Uncontained;
        if (_stage)
            layer->setSize(_stage->width(), _stage->height());
    }
    slot = layer;
    announce(didEvent);
}

void QZApplication::setMainContainer(const std::shared_ptr<QZScreen>& layer)
{
    setLayer(_mainContainer, layer, QZApplicationEvent::WILL_MAIN_CONTAINER_CHANGE,
             QZApplicationEvent::DID_MAIN_CONTAINER_CHANGE);
}

void QZApplication::setNotifyContainer(const std::shared_ptr<QZScreen>& layer)
{
    setLayer(_notifyContainer, layer, QZApplicationEvent::WILL_POPUP_CONTAINER_CHANGE,
             QZApplicationEvent::DID_POPUP_CONTAINER_CHANGE);
}

std::shared_ptr<QZScreen> QZApplication::currentScreen() const
{
    return _viewStack.empty() ? nullptr : _viewStack.back();
}

void QZApplication::pushView(const std::shared_ptr<QZScreen>& view, bool useTransition, StackTransition direction)
{
    if (!view || !_mainContainer)
        return;
    // A view that is still sliding out from an earlier pop is finished first. Otherwise its
    // pending leave action would take it out of the container after it had been pushed again.
    endDeparture(view);
    view->containment = Containment::Uncontained;
    announce(QZApplicationEvent::WILL_PUSH_VIEW);

    if (const auto covered = currentScreen()) {
        covered->stackPause();
        // Holds the container itself, not the member, so the screen is removed from where it was
        // even if the main container changes during the slide.
        const auto leave = [main = _mainContainer, covered] { main->removeChild(covered.get()); };
        if (useTransition)
            slide(covered, direction, {}, -1, leave);
        else
            leave();
    }

    view->willStackPush();
    _mainContainer->addChild(view);
    const auto arrive = [this, view] {
        view->didStackPush();
        announce(QZApplicationEvent::DID_PUSH_VIEW);
    };
    if (useTransition) {
        slide(view, direction, 1, 0, arrive);
    } else {
        view->setPosition(0, 0);
        arrive();
    }
    _viewStack.push_back(view);
    // Kept so that popView() can move the screen back along the same axis.
    _stackHistory.push_back(direction);
}

std::shared_ptr<QZScreen> QZApplication::popView(bool useTransition)
{
    if (!_mainContainer || _viewStack.empty())
        return nullptr;
    announce(QZApplicationEvent::WILL_POP_VIEW);

    const auto view = _viewStack.back();
    const StackTransition direction = _stackHistory.back();
    // Both stacks shrink before willStackPop(), so currentScreen() already names the uncovered
    // screen while the view is told.
    _viewStack.pop_back();
    _stackHistory.pop_back();
    view->willStackPop();
    const auto leave = [main = _mainContainer, view] {
        view->didStackPop();
        main->removeChild(view.get());
    };
    if (useTransition) {
        // Recorded before the slide starts, so a push of the same view or popAllView() can cut it
        // short. The tween ends through endDeparture() too, which runs the leave action once,
        // whichever comes first.
        depart(_mainContainer, view, leave);
        slide(view, direction, {}, 1, [this, view] { endDeparture(view); });
    } else {
        Schedule::instance().after(0.3, leave);  // the next turn, after whatever the present handler pushes
    }

    if (const auto uncovered = currentScreen()) {
        _mainContainer->addChild(uncovered);
        const auto arrive = [this, uncovered] {
            uncovered->stackResume();
            announce(QZApplicationEvent::DID_POP_VIEW);
        };
        if (useTransition) {
            // In a container 400 wide, a horizontal pop moves the old screen to x 400 while this
            // one comes from -400 to 0.
            slide(uncovered, direction, -1, 0, arrive);
        } else {
            uncovered->setPosition(0, 0);
            arrive();
        }
    }
    return view;
}

void QZApplication::popToTargetView(const std::shared_ptr<QZScreen>& targetView, bool useTransition)
{
    // Without this check a target that is not on the stack, null included, would make the loop pop
    // every screen.
    if (!_mainContainer || std::ranges::find(_viewStack, targetView) == _viewStack.end())
        return;
    while (!_viewStack.empty() && currentScreen() != targetView)
        popView(useTransition);
}

void QZApplication::popAllView(bool useTransition)
{
    while (_mainContainer && !_viewStack.empty())
        popView(useTransition);
    // Also finishes slides left over from earlier animated pops, so none of them keeps a screen in
    // the container.
    if (!useTransition)
        endDepartures(_mainContainer);
}

void QZApplication::depart(const std::shared_ptr<QZScreen>& layer, const std::shared_ptr<QZScreen>& view,
                           const std::function<void()>& leave)
{
    _departures.push_back({layer, view, leave});
}

void QZApplication::endDeparture(const std::shared_ptr<QZScreen>& view)
{
    const auto found = std::ranges::find(_departures, view, &Departure::view);
    if (found == _departures.end())
        return;
    // Copied because erase() invalidates the iterator. The record is gone before the leave action
    // runs, so a nested call for the same view finds nothing and returns.
    const Departure departure = *found;
    _departures.erase(found);
    Tween::stop(view.get());
    departure.leave();
}

void QZApplication::endDepartures(const std::shared_ptr<QZScreen>& layer)
{
    // Goes through a copy, since endDeparture() erases from _departures. An entry that has been
    // ended meanwhile is simply not found.
    for (const Departure& departure : std::vector(_departures)) {
        if (departure.layer == layer)
            endDeparture(departure.view);
    }
}

void QZApplication::slide(const std::shared_ptr<QZScreen>& view, StackTransition direction, std::optional<double> from,
                          double to, std::function<void()> atEnd) const
{
    // from and to are multiples of the container's size: at width 400, 1 means x 400 and -1 means
    // x -400. Without from the view starts where it stands, so a slide can take over from an
    // unfinished one.
    Tween tween{.seconds = STACK_TRANSITION_TIME, .easing = easing::easeInOutCubic, .onComplete = std::move(atEnd)};
    if (direction == StackTransition::Horizontal) {
        if (from)
            view->setPosition(*from * _mainContainer->width(), 0);
        tween.x = to * _mainContainer->width();
    } else {
        if (from)
            view->setPosition(0, *from * _mainContainer->height());
        tween.y = to * _mainContainer->height();
    }
    tween.run(view);
}

}  // namespace aulivo

/*
 * Keeps the views in a vector whose last element is the one on top, and turns a push or pop into a
 * pair of slides, one view going out while the other comes in. A covered view stays in the vector
 * but leaves the display list, so a pop has to add it again. The calls on the views and the will
 * and did events frame each change: with a transition the did half waits for the end of the tween,
 * without one it has happened before the call returns.
 */
#include "ui/QZStackView.h"

#include "runtime/display/Stage.h"
#include "runtime/tween/Tween.h"
#include "ui/QZStackViewEvent.h"

namespace aulivo {

void QZStackView::initialize()
{
    QZContainer::initialize();
    flow = Flow::Horizontal;
    setUseClippping(true);
}

std::shared_ptr<QZContainer> QZStackView::currentView() const
{
    return _viewStack.empty() ? nullptr : _viewStack.back();
}

void QZStackView::draw()
{
    QZContainer::draw();
    // On a stage 1600 wide, a stack of 1200 takes 0.225 s; one of 400 would take 0.075 s and is
    // raised to 0.15 s.
    if (stage() && stage()->width() > 0)
        _slideSeconds = std::max(STACK_TRANSITION_TIME * width() / stage()->width(), MIN_STACK_TRANSITION_TIME);
}

void QZStackView::pushView(const std::shared_ptr<QZContainer>& view, bool useTransition)
{
    if (!view)
        return;
    announce(QZStackViewEvent::WILL_PUSH_VIEW);
    view->containment = Containment::Background;  // every layout gives it the whole stack
    view->sizeUnit = SizeUnit::Percent;
    view->sizeMode = SizeMode::Both;
    view->layoutSize = 100;

    if (const auto covered = currentView()) {
        covered->stackPause();
        // The closure holds the stack and the view, so both last until the slide has ended.
        const auto leave = [self = share(this), covered] { self->removeChild(covered.get()); };
        if (useTransition)
            slide(covered, -width(), leave);
        else
            leave();
    }
    view->willStackPush();
    addChild(view);
    // Lays the view out before it is moved to its starting place at the right edge.
    layout();
    const auto arrive = [self = share(this), view] {
        view->didStackPush();
        self->announce(QZStackViewEvent::DID_PUSH_VIEW);
    };
    if (useTransition) {
        view->setX(width());
        slide(view, 0, arrive);
    } else {
        arrive();
    }
    _viewStack.push_back(view);
}

std::shared_ptr<QZContainer> QZStackView::popView(bool useTransition)
{
    if (_viewStack.empty())
        return nullptr;
    announce(QZStackViewEvent::WILL_POP_VIEW);
    const auto view = _viewStack.back();
    // Off the stack before its hooks run: from willStackPop on, currentView() is the uncovered
    // view, while listeners to WILL_POP_VIEW still find the old one.
    _viewStack.pop_back();
    view->willStackPop();
    const auto leave = [self = share(this), view] {
        view->didStackPop();
        self->removeChild(view.get());
    };
    if (useTransition)
        slide(view, width(), leave);
    else
        leave();

    if (const auto uncovered = currentView()) {
        addChild(uncovered);
        layout();
        const auto arrive = [self = share(this), uncovered] {
            uncovered->stackResume();
            self->announce(QZStackViewEvent::DID_POP_VIEW);
        };
        if (useTransition) {
            uncovered->setX(-width());
            slide(uncovered, 0, arrive);
        } else {
            arrive();
        }
    }
    return view;
}

void QZStackView::popAllView()
{
    // Each round adds and resumes the next view before that one is popped in its turn.
    while (!_viewStack.empty())
        popView(false);
}

void QZStackView::destroy()
{
    while (!_viewStack.empty()) {
        removeChild(_viewStack.back().get());
        _viewStack.pop_back();
    }
    QZContainer::destroy();
}

void QZStackView::slide(const std::shared_ptr<QZContainer>& view, double to, std::function<void()> atEnd) const
{
    Tween{.x = to, .seconds = _slideSeconds, .easing = easing::easeInOutCubic, .onComplete = std::move(atEnd)}.run(
        view);
}

void QZStackView::announce(const QString& eventType)
{
    dispatchEvent(make<QZStackViewEvent>(eventType));
}

}  // namespace aulivo

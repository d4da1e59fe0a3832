#include "ui/QZApplication.h"

#include "runtime/time/Schedule.h"
#include "runtime/tween/Tween.h"
#include "ui/QZApplicationEvent.h"

namespace aulivo {

void QZApplication::setStage(const std::shared_ptr<Stage>& stage)
{
    if (_stage)
        _stage->removeEventListenersOf(this);
    _stage = stage;
    if (!_stage)
        return;
    _stage->addEventListener(Stage::resized, {this, &QZApplication::onStageResize});
    _stage->addEventListener(PointerEvent::press, {this, &QZApplication::onStagePress});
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

void QZApplication::setLayer(std::shared_ptr<QZScreen>& slot, const std::shared_ptr<QZScreen>& layer,
                             const QString& willEvent, const QString& didEvent)
{
    announce(willEvent);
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
    view->containment = Containment::Uncontained;
    announce(QZApplicationEvent::WILL_PUSH_VIEW);

    if (const auto covered = currentScreen()) {
        covered->stackPause();
        const auto leave = [main = _mainContainer, covered] { main->removeChild(covered.get()); };
        if (useTransition)
            slide(covered, direction, 0, -1, leave);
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
    _stackHistory.push_back(direction);
}

std::shared_ptr<QZScreen> QZApplication::popView(bool useTransition)
{
    if (!_mainContainer || _viewStack.empty())
        return nullptr;
    announce(QZApplicationEvent::WILL_POP_VIEW);

    const auto view = _viewStack.back();
    const StackTransition direction = _stackHistory.back();
    _viewStack.pop_back();
    _stackHistory.pop_back();
    view->willStackPop();
    const auto leave = [main = _mainContainer, view] {
        view->didStackPop();
        main->removeChild(view.get());
    };
    if (useTransition)
        slide(view, direction, 0, 1, leave);
    else
        Schedule::instance().after(0.3, leave);  // the next turn, after whatever the present handler pushes

    if (const auto uncovered = currentScreen()) {
        _mainContainer->addChild(uncovered);
        const auto arrive = [this, uncovered] {
            uncovered->stackResume();
            announce(QZApplicationEvent::DID_POP_VIEW);
        };
        if (useTransition) {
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
    if (!_mainContainer || std::ranges::find(_viewStack, targetView) == _viewStack.end())
        return;
    while (!_viewStack.empty() && currentScreen() != targetView)
        popView(useTransition);
}

void QZApplication::popAllView(bool useTransition)
{
    while (_mainContainer && !_viewStack.empty())
        popView(useTransition);
}

void QZApplication::slide(const std::shared_ptr<QZScreen>& view, StackTransition direction, double from, double to,
                          std::function<void()> atEnd) const
{
    Tween tween{.seconds = STACK_TRANSITION_TIME, .easing = easing::easeInOutCubic, .onComplete = std::move(atEnd)};
    if (direction == StackTransition::Horizontal) {
        view->setPosition(from * _mainContainer->width(), 0);
        tween.x = to * _mainContainer->width();
    } else {
        view->setPosition(0, from * _mainContainer->height());
        tween.y = to * _mainContainer->height();
    }
    tween.run(view);
}

}  // namespace aulivo

/*
 * Manages the layers of the mobile client: a modal view that slides up, a popover beside a target,
 * a stack of popups of which one is on show, and a masking view, plus the strip drawn in the top
 * margin. Showing a view does nothing until the layer for its kind is set. _modalView and
 * _popoverContent are emptied before the closing callbacks run, so that a callback may open or
 * close views itself. forgetView() drops a view that is destroyed while still held here.
 */
#include "ui/QZMobileApplication.h"

#include <cmath>

#include "runtime/tween/Tween.h"
#include "runtime/value/Numbers.h"
#include "ui/QZApplicationEvent.h"

namespace aulivo {

using numbers::round;

void QZMobileApplication::pushView(const std::shared_ptr<QZScreen>& view, bool useTransition, StackTransition direction)
{
    QZApplication::pushView(view, useTransition, direction);
}

// The modal view

void QZMobileApplication::presentModalView(const std::shared_ptr<QZScreen>& view, bool useTransition)
{
    if (!_modalContainer)
        return;
    // One modal view at a time: the present one leaves first, and a null view asks for no more
    // than that.
    hideModalView(_modalView, useTransition);
    if (!view)
        return;

    // The view may still be sliding out from an earlier close, even the one just above if it is
    // presented again. That has to finish now, or its clean-up would later take the view off the
    // layer.
    endDeparture(view);
    putModalLayerAbovePopups(_popupView != nullptr);
    announce(QZApplicationEvent::WILL_MODAL);
    view->containment = Containment::Uncontained;
    if (modalViewBackgroundSkinClass) {
        _modalBackdrop = modalViewBackgroundSkinClass();
        _modalContainer->addChild(_modalBackdrop);
    }
    view->willModal();
    _modalView = view;
    _modalContainer->addChild(view);
    Stage::windowOpened(view);

    const auto arrive = [this, view] {
        view->didModal();
        announce(QZApplicationEvent::DID_MODAL);
    };
    if (!useTransition) {
        view->setPosition(0, 0);
        arrive();
        return;
    }
    view->setPosition(0, _modalContainer->height());
    Tween{.y = 0, .seconds = 0.3, .easing = easing::easeOutCubic, .onComplete = arrive}.run(view);
}

void QZMobileApplication::hideModalView(const std::shared_ptr<QZScreen>& target, bool useTransition)
{
    // A view that is no longer the modal one is left alone, so a late call cannot close its
    // successor.
    if (!_modalContainer || target != _modalView)
        return;
    if (const auto view = std::exchange(_modalView, nullptr)) {
        Stage::windowCloses(*view);
        const auto backdrop = std::exchange(_modalBackdrop, nullptr);
        // The callback holds its own layer, view and backdrop, because the members may stand for
        // others by the time the slide ends.
        depart(_modalContainer, view, [this, layer = _modalContainer, view, backdrop] {
            layer->removeChild(view.get());
            layer->removeChild(backdrop.get());
            view->didCloseModal();
            announce(QZApplicationEvent::DID_CLOSE_MODAL);
        });
        announce(QZApplicationEvent::WILL_CLOSE_MODAL);
        view->willCloseModal();
        if (useTransition)
            Tween{.y = _modalContainer->height(),
                  .seconds = 0.33,
                  .easing = easing::easeInCubic,
                  .onComplete = [this, view] { endDeparture(view); }}
                .run(view);
    }
    // Ending the departures here runs the callback given to depart() above, so didCloseModal()
    // still comes after willCloseModal(). Earlier slides on this layer are cut short as well, even
    // when no view is on show.
    if (!useTransition)
        endDepartures(_modalContainer);
}

// _usualModalPlace holds a value just while the layer is raised, so it serves as the flag too: a
// repeated request changes nothing, and the old index is not overwritten.
void QZMobileApplication::putModalLayerAbovePopups(bool isAbove)
{
    Node* const layers = _modalContainer ? _modalContainer->parent() : nullptr;
    if (!layers || isAbove == _usualModalPlace.has_value())
        return;
    if (isAbove) {
        _usualModalPlace = layers->childIndex(_modalContainer.get());
        layers->addChildAt(_modalContainer, layers->childIndex(_popupContainer.get()));
    } else {
        layers->addChildAt(_modalContainer, *std::exchange(_usualModalPlace, {}));
    }
}

// The popover

void QZMobileApplication::showPopoverView(const std::shared_ptr<QZContainer>& view,
                                          const std::shared_ptr<Node>& displayTarget, const QString& direction,
                                          std::optional<QPointF> globalPosition, bool useChrome)
{
    if (!view || !_popoverContainer)
        return;
    hidePopoverView();
    view->containment = Containment::Uncontained;
    _popoverContainer->setVisible(true);
    view->willPopover();

    _popoverChrome = useChrome && popoverPanelSkinClass ? popoverPanelSkinClass() : nullptr;
    if (_popoverChrome) {
        _popoverChrome->setContent(view);
        _popoverPanel->addChild(_popoverChrome);
    } else {
        _popoverPanel->addChild(view);
    }
    // The panel is measured for its position, so the content has to be in it by now.
    if (stage()) {
        const QPointF position = popoverPosition(displayTarget.get(), direction, globalPosition);
        _popoverPanel->setPosition(position.x(), position.y());
    }
    _popoverContent = view;
    _popoverContainer->addChild(_popoverPanel);
    Stage::windowOpened(_popoverPanel);
    view->didPopover();
}

// A given position counts only without a target; with neither, the panel is centred on the stage.
// Beside a target 40 by 20 at (100, 50), a panel 200 by 100 goes to (140, 10) on the right and to
// (20, 70) below, which is also where an unknown direction leads.
QPointF QZMobileApplication::popoverPosition(const Node* target, const QString& direction,
                                             std::optional<QPointF> position) const
{
    const double width = _popoverPanel->width();
    const double height = _popoverPanel->height();
    if (!target) {
        const QRectF shown = stage()->bounds();
        return position.value_or(
            QPointF(std::trunc((shown.width() - width) / 2), std::trunc((shown.height() - height) / 2)));
    }

    const QPointF origin = _popoverContainer->fromStage(target->toStage({0, 0}));
    const double centreX = round(origin.x() + target->width() / 2);
    const double centreY = round(origin.y() + target->height() / 2);
    if (direction == QZPopoverDirection::TOP)
        return {round(centreX - width / 2), origin.y() - height};
    if (direction == QZPopoverDirection::LEFT)
        return {origin.x() - width, std::max(0.0, round(centreY - height / 2))};
    if (direction == QZPopoverDirection::RIGHT)
        return {origin.x() + target->width(), std::max(0.0, round(centreY - height / 2))};
    if (direction == QZPopoverDirection::CENTER)
        return {round(centreX - width / 2), round(centreY - height / 2)};
    return {round(centreX - width / 2), origin.y() + target->height()};
}

void QZMobileApplication::hidePopoverView()
{
    if (!_popoverContainer || !_popoverContent)
        return;
    // Emptied first, so a callback that hides the popover again finds nothing to do. The local
    // pointer keeps the view alive until didClosePopover().
    const auto view = std::exchange(_popoverContent, nullptr);
    Stage::windowCloses(*_popoverPanel);
    emptyPopoverPanel(*view);
    view->willClosePopover();
    removePopoverPanel();
    view->didClosePopover();
}

void QZMobileApplication::emptyPopoverPanel(const QZContainer& view)
{
    if (const auto chrome = std::exchange(_popoverChrome, nullptr)) {
        chrome->setContent(nullptr);
        chrome->destroy();
        _popoverPanel->removeChild(chrome.get());
    } else {
        _popoverPanel->removeChild(&view);
    }
}

void QZMobileApplication::removePopoverPanel()
{
    _popoverContainer->removeChild(_popoverPanel.get());
    _popoverContainer->setVisible(false);
}

std::shared_ptr<Node> QZMobileApplication::popoverView() const
{
    return _popoverContent ? _popoverPanel : nullptr;
}

void QZMobileApplication::onStagePress(const PointerEvent& event)
{
    // While a popup is on show, presses beside the popover do not close it.
    if (_popoverContent && !_popupView && !_popoverPanel->hitTest(event.stagePosition()))
        hidePopoverView();
}

// Popups

void QZMobileApplication::showPopupView(const std::shared_ptr<QZScreen>& view)
{
    if (!view || !_popupContainer || view == _popupView)
        return;
    // A view that waits in the stack is taken out first, so it does not stand there twice.
    std::erase(_popupViewStack, view);
    view->containment = Containment::Uncontained;
    // True where the present view must stay above the new one; without a mayCoverPopup rule a new
    // view may cover anything.
    const auto isAbove = [&](const auto& present) { return mayCoverPopup && !mayCoverPopup(*view, *present); };
    const auto above = std::ranges::find_if(_popupViewStack, isAbove);
    if (above != _popupViewStack.end() || (_popupView && isAbove(_popupView))) {
        // The stack runs from the lowest popup to the next to return. With A and B waiting under a
        // shown C, a new view that may not cover B gives A, new, B; if just C forbids it, the new
        // view goes to the end.
        _popupViewStack.insert(above, view);
        view->stackedAsPopup();
        return;
    }
    if (const auto covered = std::exchange(_popupView, view)) {
        _popupViewStack.push_back(covered);
        covered->stackedAsPopup();
        _popupContainer->removeChild(covered.get());
    }
    putModalLayerAbovePopups(_modalView && isAbove(_modalView));
    _popupContainer->addChild(view);
    Stage::windowOpened(view);
    announce(QZApplicationEvent::DID_POPUP);
}

void QZMobileApplication::hidePopupView(const std::shared_ptr<QZScreen>& view)
{
    if (view)
        removePopup(view.get());
}

void QZMobileApplication::removePopup(const QZContainer* view)
{
    std::erase_if(_popupViewStack, [&](const auto& covered) { return covered.get() == view; });
    if (_popupView.get() != view)
        return;
    Stage::windowCloses(*view);
    _popupContainer->removeChild(view);
    // Let go after the last use of the raw pointer, as this may be the last reference to the view.
    _popupView = nullptr;
    if (_popupViewStack.empty())
        return;
    // The popup at the end of the stack returns: with A and B waiting, B is shown and A stays. It
    // leaves the stack before reShowAsPopup(), which may open or close popups itself; the check
    // below adds the view only if it is still the current one.
    const auto uncovered = _popupView = _popupViewStack.back();
    _popupViewStack.pop_back();
    uncovered->reShowAsPopup();
    if (_popupView == uncovered)
        _popupContainer->addChild(uncovered);
}

// The popover and modal branches skip the closing callbacks, as the view is going away already. A
// popup that waited below a destroyed one still comes back.
void QZMobileApplication::forgetView(const QZContainer* destroyed)
{
    removePopup(destroyed);
    if (_popoverContent.get() == destroyed) {
        emptyPopoverPanel(*std::exchange(_popoverContent, nullptr));
        removePopoverPanel();
    }
    if (_modalView.get() == destroyed) {
        // Stops a slide in progress, which would otherwise go on moving the destroyed view.
        Tween::stop(destroyed);
        _modalContainer->removeChild(std::exchange(_modalView, nullptr).get());
        _modalContainer->removeChild(std::exchange(_modalBackdrop, nullptr).get());
    }
}

void QZMobileApplication::setFreeStrip(double height)
{
    if (std::exchange(_freeStrip, height) == height)
        return;
    // Waiting popups are laid out as well, so they fit when they come back.
    for (const auto& window : _popupViewStack)
        window->layout();
    for (const auto& window : {_popupView, _modalView}) {
        if (window)
            window->layout();
    }
}

// The masking view

void QZMobileApplication::showMaskingView(const std::shared_ptr<QZScreen>& view)
{
    if (!view || !_maskingContainer)
        return;
    hideMaskingView();
    view->containment = Containment::Uncontained;
    _maskingContainer->addChild(view);
    _maskingView = view;
}

void QZMobileApplication::hideMaskingView()
{
    if (!_maskingContainer || !_maskingView)
        return;
    _maskingContainer->removeChild(std::exchange(_maskingView, nullptr).get());
}

// Layers and stage

void QZMobileApplication::setModalContainer(const std::shared_ptr<QZScreen>& layer)
{
    // The clean-up closes the modal view without a slide, so that no departure is left on the
    // layer being replaced.
    setLayer(_modalContainer, layer, QZApplicationEvent::WILL_MODAL_CONTAINER_CHANGE,
             QZApplicationEvent::DID_MODAL_CONTAINER_CHANGE, [this] { hideModalView(_modalView, false); });
}

void QZMobileApplication::setPopoverContainer(const std::shared_ptr<QZScreen>& layer)
{
    if (layer)
        layer->setVisible(false);
    setLayer(_popoverContainer, layer, QZApplicationEvent::WILL_POPOVER_CONTAINER_CHANGE,
             QZApplicationEvent::DID_POPOVER_CONTAINER_CHANGE, [this] { hidePopoverView(); });
}

void QZMobileApplication::setMaskingContainer(const std::shared_ptr<QZScreen>& layer)
{
    setLayer(_maskingContainer, layer, QZApplicationEvent::WILL_MASKING_CONTAINER_CHANGE,
             QZApplicationEvent::DID_MASKING_CONTAINER_CHANGE, [this] { hideMaskingView(); });
}

void QZMobileApplication::setPopupContainer(const std::shared_ptr<QZScreen>& layer)
{
    setLayer(_popupContainer, layer, QZApplicationEvent::WILL_POPUP_CONTAINER_CHANGE,
             QZApplicationEvent::DID_POPUP_CONTAINER_CHANGE);
}

void QZMobileApplication::setStage(const std::shared_ptr<Stage>& newStage)
{
    // stage() still gives the old stage here, so the strip must leave it before the base class
    // takes the new one.
    if (stage() && _topMarginStrip)
        stage()->removeChild(_topMarginStrip.get());
    QZApplication::setStage(newStage);
    if (!newStage)
        return;
    if (!_topMarginStrip)
        _topMarginStrip = make<Node>();
    newStage->addChild(_topMarginStrip);
}

void QZMobileApplication::onStageResize()
{
    // The popover's place was worked out for the old stage size, so it closes rather than stand in
    // the wrong spot.
    hidePopoverView();
    drawTopMargin();
    QZApplication::onStageResize();
}

void QZMobileApplication::setTopMargin(double margin)
{
    announce(QZApplicationEvent::WILL_CHANGE_TOP_MARGIN);
    // Listeners to the first announcement come before the new margin is stored, those to the
    // second after it.
    _topMargin = margin;
    announce(QZApplicationEvent::DID_CHANGE_TOP_MARGIN);
}

void QZMobileApplication::setTopMarginColors(const std::vector<QRgb>& topToBottom)
{
    _topMarginColors = topToBottom;
    drawTopMargin();
}

void QZMobileApplication::drawTopMargin()
{
    if (!_topMarginStrip || _topMarginColors.empty())
        return;
    Graphics& graphics = _topMarginStrip->graphics();
    graphics.clear();
    // The gradient's box equals the rectangle, so the colours span exactly the margin; the 90
    // degrees make them run from top to bottom.
    graphics.beginFill(
        Gradient{.colours = _topMarginColors, .box = {0, 0, stageSize().width(), _topMargin}, .angleDegrees = 90});
    graphics.drawRect(0, 0, stageSize().width(), _topMargin);
    graphics.endFill();
}

}  // namespace aulivo

/*
 * Puts the application object on a stage of its own, with six screens as its layers, and undoes
 * the global part of that when the test ends.
 */
#include "mobile/MobileStage.h"

#include "runtime/time/Schedule.h"
#include "support/waitFor.h"

namespace aulivo::testing {

MobileStage::MobileStage(double width, double height) : stage(make<Stage>(width, height))
{
    QZContainer::isMobile = true;
    app = QZMobileApplication::getInstance();
    app->setStage(stage);
    const auto layer = [this] {
        auto screen = make<QZScreen>();
        stage->addChild(screen);
        return screen;
    };
    app->setMainContainer(layer());
    app->setModalContainer(layer());
    app->setPopoverContainer(layer());
    app->setMaskingContainer(layer());
    app->setPopupContainer(layer());
    app->setNotifyContainer(layer());
    letPass(Schedule::frameMs);
}

MobileStage::~MobileStage()
{
    // The mobile flag is static and the application object comes from getInstance, so both could
    // carry over into the next test.
    app->setStage(nullptr);
    QZContainer::isMobile = false;
}

void MobileStage::click(const Node& node) const
{
    const QPointF middle = node.toStage(node.bounds().center());
    stage->pointerPressed(middle);
    stage->pointerReleased(middle);
}

}  // namespace aulivo::testing

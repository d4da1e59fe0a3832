/*
 * Shifts the layers up when the keyboard's area would cover the focused field, and back to the top
 * margin when typing ends. Stage events about the keyboard drive both moves with a short tween;
 * application events about views, modals and the margin put the layers back at once. The stage
 * size kept between resizes tells a turned device from a stage that merely became lower.
 */
#include "app/KeyboardRoom.h"

#include "runtime/input/FocusEvent.h"
#include "runtime/tween/Tween.h"
#include "ui/QZApplicationEvent.h"
#include "ui/QZMobileApplication.h"
#include "ui/QZMobileUtil.h"

namespace aulivo {
namespace {

void moveTo(const std::shared_ptr<QZScreen>& layers, double y)
{
    // Must come before the comparison: if y happens to equal the target, a tween still running
    // would carry the layers past it.
    Tween::stop(layers.get());  // on the way from field to field it has only set off
    if (layers->y() != y)
        Tween{.y = y, .seconds = 0.2}.run(layers);
}

}  // namespace

void KeyboardRoom::initialize()
{
    const auto application = QZMobileApplication::getInstance();
    _stageSize = application->stageSize();
    application->stage()->addEventListener(FocusEvent::keyboardActivate, {this, &KeyboardRoom::makeRoom});
    application->stage()->addEventListener(FocusEvent::keyboardDeactivate, {this, [this] { moveBack(false); }});
    application->stage()->addEventListener(Stage::resized, {this, &KeyboardRoom::endTypingWhenTurned});
    using Events = QZApplicationEvent;
    application->addEventListener({Events::DID_CHANGE_TOP_MARGIN, Events::WILL_POP_VIEW, Events::WILL_PUSH_VIEW,
                                   Events::WILL_MODAL, Events::WILL_CLOSE_MODAL},
                                  {this, [this] { moveBack(true); }});
}

void KeyboardRoom::makeRoom(const FocusEvent& event)
{
    const auto* field = dynamic_cast<const Node*>(event.target().get());
    const QRectF keyboard = event.keyboardArea();
    if (!field || keyboard.top() == 0 || keyboard.width() == 0)
        return;
    // After an earlier move up, toStage includes that negative shift; adding its amount back gives
    // the field's bottom as if the layers stood at 0.
    const double bottom = field->toStage({0, 0}).y() + field->height() + std::abs(_layers->y());
    const double stageHeight = QZMobileApplication::getInstance()->stageSize().height();
    // The margin shrinks for a field close to the lower edge of the stage. With stage height 800,
    // field bottom 700, keyboard top 500 and a margin of 20, the target is 500 - 700 - 20 = -220,
    // so the field ends at 480. A field 600 high is held at 600 - 700 = -100, which puts its top
    // at 0.
    const double margin = std::min(QZMobileUtil::optimizeSize(20), stageHeight - bottom);
    if (bottom + margin > keyboard.top())
        moveTo(_layers,
               std::max(keyboard.top() - bottom - margin, field->height() - bottom));  // its top stays in sight
}

void KeyboardRoom::endTypingWhenTurned()
{
    const auto isUpright = [](QSizeF size) { return size.height() > size.width(); };
    const QSizeF now = QZMobileApplication::getInstance()->stageSize();
    const QSizeF before = std::exchange(_stageSize, now);
    // From 400x800 to 800x400 the typing ends. From 400x800 to 400x350 the shape flips too, but
    // the width is the same, so the focus stays.
    if (now.width() != before.width() && isUpright(now) != isUpright(before))
        QZMobileApplication::getInstance()->stage()->setFocus(nullptr);
}

void KeyboardRoom::moveBack(bool atOnce)
{
    const double top = QZMobileApplication::getInstance()->topMargin();
    if (!atOnce) {
        moveTo(_layers, top);
        return;
    }
    // A tween left running would overwrite the position set next.
    Tween::stop(_layers.get());
    _layers->setY(top);
}

}  // namespace aulivo

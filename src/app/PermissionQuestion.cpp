/*
 * Shows a modal question over the whole stage and reports the answer once through a callback. Taps
 * and keys both end in answer(), which takes the question off the stage before it calls back.
 * Dropping the handle from ask() also removes it, but without an answer. While it is open it holds
 * the keyboard focus, taking it again after a resize or when nothing else has it.
 */
#include "app/PermissionQuestion.h"

#include "app/Text.h"
#include "runtime/display/Stage.h"
#include "runtime/input/FocusEvent.h"
#include "runtime/input/KeyEvent.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/kit/LabelButton.h"
#include "runtime/tween/Tween.h"
#include "skins/Palette.h"
#include "ui/QZMobileApplication.h"
#include "ui/QZMobileUtil.h"
#include "ui/parts.h"

namespace aulivo {

using QZMobileUtil::boldText;
using QZMobileUtil::optimizeSize;

std::shared_ptr<void> PermissionQuestion::ask(Kind kind, const Answer& onAnswer)
{
    const auto question = make<PermissionQuestion>(kind, onAnswer);
    QZMobileApplication::getInstance()->stage()->addChild(question);
    // The handle points to the question, but its deleter holds the reference that keeps it alive
    // and closes it when the last copy goes. After an answer the deleter still runs, and close()
    // then finds no stage and does nothing.
    return {question.get(), [question](void*) { question->close(); }};
}

void PermissionQuestion::initialize()
{
    Component::initialize();
    constexpr auto middle = TextFormat::Align::Center;
    _text = parts::addLabel(*this, boldText(18, palette::text, middle),
                            _kind == Kind::Camera ? "PERMISSION_CAMERA"_text : "PERMISSION_MICROPHONE"_text);
    _allow = addButton("PERMISSION_ALLOW"_text, true);
    _refuse = addButton("PERMISSION_DENY"_text, false);
    addEventListener(KeyEvent::down, {this, &PermissionQuestion::readKey});
    // Windows that open below end the typing in what they cover
    addEventListener(FocusEvent::focusOut, {this, [this] {
                                                // Focus is taken back only when nobody has it; a
                                                // component that has just received it keeps it.
                                                if (stage() && !stage()->focus())
                                                    stage()->setFocus(share(this));
                                            }});
}

std::shared_ptr<LabelButton> PermissionQuestion::addButton(const QString& label, bool isAllowed)
{
    auto button = make<LabelButton>();
    button->setSkin(make<FaceSkin>(FaceSkin::Look::Flat));
    button->setFormat(boldText(17, palette::accentDeep));
    button->setLabel(label);
    button->addEventListener(PointerEvent::click, {this, [this, isAllowed] { answer(isAllowed); }});
    addChild(button);
    return button;
}

void PermissionQuestion::enteredStage()
{
    Component::enteredStage();
    // The size follows the stage from here on; the first call is made by hand, as no resize need
    // come.
    stage()->addEventListener(Stage::resized, {this, &PermissionQuestion::cover});
    cover();
    Stage::windowOpened(share(this));
    setAlpha(0);
    Tween{.alpha = 1, .seconds = 0.5, .easing = easing::easeOutCubic}.run(share(this));
}

/// All of the window, and takes its keys.
void PermissionQuestion::cover()
{
    // Guards against a call when the question is no longer on a stage.
    if (!stage())
        return;
    setSize(stage()->width(), stage()->height());
    stage()->setFocus(share(this));
}

// Lays out and paints in one pass, from the size that cover() has set. At scale 1 the gap is 20: a
// window 400 wide gets a panel of 320, one 300 wide gets 300 - 40 = 260.
void PermissionQuestion::draw()
{
    const double gap = optimizeSize(20);
    const double panelWidth = std::min(optimizeSize(320), width() - 2 * gap);
    const double buttonHeight = optimizeSize(46);
    // Wrapping must come before the text's height is read below. A text 40 high gives a panel of
    // 20 + 40 + 20 + 92 + 10 + 20 = 202.
    _text->wrapWithin(panelWidth - 2 * gap);
    const double panelHeight = gap + _text->height() + gap + 2 * buttonHeight + gap / 2 + gap;
    const QRectF panel(std::floor((width() - panelWidth) / 2), std::floor((height() - panelHeight) / 2), panelWidth,
                       panelHeight);

    double y = panel.y() + gap;
    _text->setPosition(std::floor(panel.center().x() - _text->width() / 2), y);
    y += _text->height() + gap;
    for (const auto& button : {_allow, _refuse}) {
        button->setSize(panelWidth - 2 * gap, buttonHeight);
        button->setPosition(panel.x() + gap, y);
        y += buttonHeight + gap / 2;
    }

    graphics().clear();
    graphics().beginFill(palette::ink, 0.6);
    graphics().drawRect(0, 0, width(), height());
    graphics().beginFill(palette::white);
    graphics().drawRoundRect(panel.x(), panel.y(), panel.width(), panel.height(), 2 * gap, 2 * gap);
    graphics().endFill();
    if (!_chosen)
        return;
    const double frame = optimizeSize(3);
    graphics().lineStyle(frame, palette::accent);
    // The frame's path runs half a line width outside the button on each side, so the whole size
    // grows by one line width: with a line of 3, 1.5 per side.
    graphics().drawRoundRect(_chosen->x() - frame / 2, _chosen->y() - frame / 2, _chosen->width() + frame,
                             _chosen->height() + frame, gap, gap);
    graphics().noLine();
}

// Answers

void PermissionQuestion::readKey(KeyEvent& event)
{
    event.stopPropagation();  // nothing below is meant
    event.preventDefault();
    switch (event.code()) {
    case KeyEvent::Back: return answer(false);
    case KeyEvent::Enter:
        if (_chosen)
            answer(_chosen == _allow);
        // Enter without a choice does nothing, so a key still held from before can't answer.
        return;
    case Qt::Key_Tab:
    case Qt::Key_Backtab:
    case Qt::Key_Up:
    // With nothing chosen yet, the first press selects _allow; after that each press switches to
    // the other button, whatever its direction.
    case Qt::Key_Down: _chosen = _chosen == _allow ? _refuse : _allow; return invalidate();
    default: return;
    }
}

void PermissionQuestion::answer(bool isAllowed)
{
    // Keeps the object alive to the end of the method, as close() removes it from the stage and
    // the callback may drop the handle.
    const auto self = share(this);
    close();
    // Emptied before the call, so a second tap or key, even one during the callback, finds nothing
    // to call.
    if (const auto onAnswer = std::exchange(_onAnswer, nullptr))
        onAnswer(isAllowed);
}

void PermissionQuestion::close()
{
    // Makes repeated calls harmless: both answer() and the handle's deleter come here.
    if (!stage())
        return;
    Stage::windowCloses(*this);
    stage()->removeChild(this);
}

}  // namespace aulivo

/*
 * Takes a password and passes it to check once the keyboard closes. That closing is the one
 * trigger: Enter merely drops the focus to bring it about, while the back key and the close button
 * keep it from counting as an entry. A refusal sets a flag and shows an error; the flag lasts
 * until the text changes, the error may go sooner.
 */
#include "screens/EnterPasswordContent.h"

#include "app/parts.h"
#include "runtime/display/Stage.h"
#include "runtime/input/FocusEvent.h"
#include "runtime/input/KeyEvent.h"
#include "runtime/input/PointerEvent.h"
#include "ui/QZMobileUtil.h"
#include "ui/QZTextInput.h"

namespace aulivo {

using QZMobileUtil::boldText;
using QZMobileUtil::optimizeSize;

EnterPasswordContent::EnterPasswordContent() : AulivoContent({.size = 0.7, .rightButtonVisible = true}) {}

SkinClassSet EnterPasswordContent::rightButtonSkinClass() const
{
    return SkinConst::CloseButtonSkin();
}

void EnterPasswordContent::createChildrens()
{
    AulivoContent::createChildrens();
    constexpr auto middle = TextFormat::Align::Center;
    _message = parts::addLabel(*this, boldText(18, 0x000000, middle), "ENTER_PASSWORD_MESSAGE"_text);
    _input = make<QZTextInput>();
    _input->containment = Containment::Uncontained;
    _input->setPassword(true);
    // Both events are needed: a tap on a field that already has the focus brings no new focusIn.
    _input->addEventListener({FocusEvent::focusIn, PointerEvent::click}, {this, &EnterPasswordContent::offerRefused});
    _input->addEventListener(KeyEvent::down, {this, &EnterPasswordContent::noteBackKey});
    _input->addEventListener(KeyEvent::up, {this, &EnterPasswordContent::readKey});
    _input->textField()->addEventListener(TextField::change, {this, &EnterPasswordContent::forgetRefusal});
    _input->addEventListener(FocusEvent::keyboardDeactivate, {this, &EnterPasswordContent::entered});
    addChild(_input);
    _error = parts::addLabel(*this, boldText(18, 0xFF3333, middle), "PASSWORD_INVALID"_text);
    _error->setVisible(false);
}

/// Nobody sees where in it the mistake is, so the next one takes its place, however often the field is tapped.
void EnterPasswordContent::offerRefused()
{
    if (_isRefused)
        _input->textField()->selectAll();
}

/// It ends the typing, too, but of somebody who gives up.
void EnterPasswordContent::noteBackKey(const KeyEvent& event)
{
    // Assigned on each key press, so another key after Back clears the mark. It has to be set
    // before the keyboard closes, because entered reads it then.
    _isGivingUp = event.code() == KeyEvent::Back;
}

void EnterPasswordContent::readKey(KeyEvent& event)
{
    // Other keys hide the error but leave _isRefused alone, so a key that changes no text still
    // leaves the refused entry to be selected on the next tap.
    if (event.code() != KeyEvent::Enter)
        _error->setVisible(false);
    else if (stage())
        stage()->setFocus(nullptr);  // closes the keyboard, and so has the password checked
}

void EnterPasswordContent::entered()
{
    // Reading the mark also clears it, so the next closing of the keyboard counts again.
    if (std::exchange(_isGivingUp, false))
        return;
    // An empty entry is refused here and never reaches check.
    if (_input->text().isEmpty())
        refuse();
    else
        check(_input->text());
}

void EnterPasswordContent::onClickRightButton()
{
    stopListening();  // the same tap lowers the keyboard, which would have the password checked
    dispatchEvent(CANCEL);
}

void EnterPasswordContent::refuse()
{
    _isRefused = true;
    _error->setVisible(true);
}

void EnterPasswordContent::forgetRefusal()
{
    _isRefused = false;
    _error->setVisible(false);
}

void EnterPasswordContent::layout()
{
    AulivoContent::layout();
    // The error label is made last, so its presence shows that the message and the input exist as
    // well.
    if (!_error)
        return;
    const double margin = optimizeSize(15);
    const double room = bodyBackground->width() - 2 * margin;
    double y = contentOriginalPosition().y() + margin;
    // Centres a part and moves y below it. Unscaled, with a message 40 high: it sits 15 below the
    // content's top and the input at 15 + 40 + 45 = 100, or at 70 in a low window.
    const auto place = [&](Component& part, double gap) {
        part.setPosition(bodyBackground->x() + (bodyBackground->width() - part.width()) / 2, y);
        y += part.height() + gap;
    };
    // Widths are settled before place is called, because it reads each part's width to centre it
    // and its height to go on.
    _message->wrapWithin(room);
    _input->setWidth(std::min(optimizeSize(472), room));
    _error->wrapWithin(room);
    const bool isLow = bodyBackground->height() < optimizeSize(320);  // a phone held across
    place(*_message, isLow ? margin : optimizeSize(45));
    place(*_input, isLow ? margin : optimizeSize(30));
    place(*_error, 0);
}

}  // namespace aulivo

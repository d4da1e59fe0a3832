#include "screens/LiveEnterPasswordContent.h"

#include "app/parts.h"
#include "core/DeviceTypeUtils.h"
#include "runtime/display/Stage.h"
#include "runtime/encoding/Digest.h"
#include "runtime/input/FocusEvent.h"
#include "runtime/input/KeyEvent.h"
#include "ui/QZMobileUtil.h"
#include "ui/QZTextInput.h"

namespace aulivo {

using QZMobileUtil::boldText;
using QZMobileUtil::optimizeSize;

LiveEnterPasswordContent::LiveEnterPasswordContent(QString password)
    : AulivoContent({.size = DeviceTypeUtils::isSmartPhone() ? 1 : 0.7, .rightButtonVisible = true}),
      _password(std::move(password))
{
}

SkinClassSet LiveEnterPasswordContent::rightButtonSkinClass() const
{
    return SkinConst::CloseButtonSkin();
}

void LiveEnterPasswordContent::createChildrens()
{
    AulivoContent::createChildrens();
    constexpr auto middle = TextFormat::Align::Center;
    _message = parts::addLabel(*this, boldText(18, 0x000000, middle), Text::ENTER_PASSWORD_MESSAGE);
    _input = make<QZTextInput>();
    _input->containment = Containment::Uncontained;
    _input->setPassword(true);
    _input->addEventListener(KeyEvent::up, {this, &LiveEnterPasswordContent::readKey});
    _input->addEventListener(FocusEvent::keyboardDeactivate, {this, &LiveEnterPasswordContent::check});
    addChild(_input);
    _error = parts::addLabel(*this, boldText(18, 0xFF3333, middle), Text::PASSWORD_INVALID);
    _error->setVisible(false);
}

void LiveEnterPasswordContent::readKey(KeyEvent& event)
{
    if (event.code() != KeyEvent::Enter)
        _error->setVisible(false);
    else if (stage())
        stage()->setFocus(nullptr);  // closes the keyboard, and so has the password checked
}

void LiveEnterPasswordContent::check()
{
    const QString entry = _input->text();
    if (!entry.isEmpty() && digest::sha1(entry) == _password)
        dispatchEvent(COMPLETE);
    else
        _error->setVisible(true);
}

void LiveEnterPasswordContent::layout()
{
    AulivoContent::layout();
    if (!_error)
        return;
    const double margin = optimizeSize(15);
    const double room = bodyBackground->width() - 2 * margin;
    double y = contentOriginalPosition().y() + margin;
    const auto place = [&](Component& part, double gap) {
        part.setPosition(bodyBackground->x() + (bodyBackground->width() - part.width()) / 2, y);
        y += part.height() + gap;
    };
    _message->wrapWithin(room);
    _input->setWidth(std::min(optimizeSize(472), room));
    _error->wrapWithin(room);
    const bool isLow = bodyBackground->height() < optimizeSize(320);  // a phone held across
    place(*_message, isLow ? margin : optimizeSize(45));
    place(*_input, isLow ? margin : optimizeSize(30));
    place(*_error, 0);
}

}  // namespace aulivo

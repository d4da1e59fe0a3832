/*
 * Builds the login form, passes ID and password to the login manager, and shows how the attempt
 * ended. A click on the button and the Enter key in the password field both lead to login(); the
 * manager's events come back through onLoginEnded(), which sets or hides the error and lays the
 * form out again. The layout puts the inputs side by side or one above the other, and shrinks the
 * whole form when it is too high.
 */
#include "account/settings/QidLoginConponent.h"

#include "account/login/QidAuthManager.h"
#include "account/login/QidAuthManagerEvent.h"
#include "account/login/QidDefine.h"
#include "account/settings/QidAuthLinkedLabel.h"
#include "account/settings/QidInputWithLabel.h"
#include "app/parts.h"
#include "runtime/input/KeyEvent.h"
#include "ui/QZMobileUtil.h"

namespace aulivo {

using QZMobileUtil::optimizeSize;

void QidLoginConponent::initialize()
{
    using News = QidAuthManagerEvent;
    const auto account = QidDefine::getInstance();
    QZContainer::initialize();
    containment = Containment::Uncontained;

    _error = parts::addLabel(*this, QZMobileUtil::boldText(14, 0xFF0000, TextFormat::Align::Center));
    _error->setVisible(false);
    _id = make<QidInputWithLabel>("LABEL_QID_LOGOUT_COMPONENT_QID"_text);
    _id->setInputText(account->quazelId());
    addChild(_id);
    _password = make<QidInputWithLabel>("LABEL_QID_LOGOUT_COMPONENT_PW"_text, true);
    _password->addEventListener(KeyEvent::up, {this, [this](const KeyEvent& event) {
                                                   if (event.code() == KeyEvent::Enter)
                                                       login();
                                               }});
    addChild(_password);
    _loginButton = parts::addButton(*this, SkinConst::LoginButtonSkin(), {this, &QidLoginConponent::login});
    // Without a page the link isn't made at all, which is why layout() tests _forgotten.
    if (const QString page = account->qidPwChangeUrl(); !page.isEmpty()) {
        _forgotten = make<QidAuthLinkedLabel>("LABEL_QID_LOGOUT_COMPONENT_PW_FORGOT"_text, page);
        addChild(_forgotten);
    }
    QidAuthManager::getInstance()->addEventListener({News::FAILED_LOGIN, News::REJECT_AUTH, News::DID_LOGIN},
                                                    {this, &QidLoginConponent::onLoginEnded});
}

void QidLoginConponent::login()
{
    const QString password = _password->inputText();
    // Emptied as soon as it has been read, so the password doesn't stay in the field while the
    // login runs, and has to be typed again after a failure.
    _password->setInputText({});
    QidAuthManager::getInstance()->requestLogin(_id->inputText(), password);
}

void QidLoginConponent::onLoginEnded(const QidAuthManagerEvent& event)
{
    if (event.type() == QidAuthManagerEvent::DID_LOGIN)
        _password->setInputText({});  // keys still reach it while the login runs
    // A rejection has a fixed text of its own; for a failure the event brings the message.
    _error->setText(event.type() == QidAuthManagerEvent::REJECT_AUTH ? "NOTICE_DID_REJECT_AUTH"_text
                                                                     : event.errorMessage());
    _error->setVisible(event.type() != QidAuthManagerEvent::DID_LOGIN);
    // The new message may take more or fewer lines, which moves everything below it.
    layout();
}

void QidLoginConponent::layout()
{
    QZContainer::layout();
    // Calls that come before the button exists or before there is a size are skipped; the height
    // is also needed above zero for the scale.
    if (!_loginButton || width() <= 0 || height() <= 0)
        return;
    const double gap = optimizeSize(10);
    // Wrapped before the heights are added up, because wrapping changes the label's height.
    _error->wrapWithin(width() - 2 * gap);
    // Two inputs of 250 with a gap of 10 make a row of 250 + 20 + 250 = 520. With a gap kept free
    // at both sides, the form has to be at least 540 wide for it.
    const double rowWidth = _id->width() + 2 * gap + _password->width();
    const bool fitsInRow = rowWidth <= width() - 2 * gap;
    const double inputsHeight = fitsInRow ? _id->height() : _id->height() + gap + _password->height();
    double block = _error->height() + inputsHeight + gap + _loginButton->height();
    if (_forgotten)
        block += gap + _forgotten->height();

    const double scale = std::min(1.0, height() / block);  // small tablets leave the window too low for all of it
    setScaleX(scale);
    setScaleY(scale);
    // Positions are counted before scaling, so the room is divided by the scale. At 0.75 a width
    // of 600 offers 800, and a part 250 wide starts at 275.
    const auto centred = [&](double partWidth) { return (width() / scale - partWidth) / 2; };
    double y = (height() / scale - block) / 2;
    _error->setPosition(centred(_error->width()), y);
    y += _error->height();
    if (fitsInRow) {
        _id->setPosition(centred(rowWidth), y);
        _password->setPosition(_id->x() + _id->width() + 2 * gap, y);
    } else {
        _id->setPosition(centred(_id->width()), y);
        _password->setPosition(centred(_password->width()), y + _id->height() + gap);
    }
    y += inputsHeight + gap;
    _loginButton->setPosition(centred(_loginButton->width()), y);
    if (_forgotten)
        _forgotten->setPosition(centred(_forgotten->width()), y + _loginButton->height() + gap);
}

}  // namespace aulivo

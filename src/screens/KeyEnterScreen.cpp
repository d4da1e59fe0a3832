/*
 * Reads an eight-character key, has the gateway look it up and acts on the answer: it opens the
 * seminar, shows the page for one that has not begun, or puts an error in place of the prompt.
 * Several input events lead to readKey(), which empties the field as soon as a key is complete so
 * that one key makes one call. A single call is listened to at a time, and the busy overlay lasts
 * until its answer or the screen's end. The key page and the page before the start share the main
 * container, with one visible at a time.
 */
#include "screens/KeyEnterScreen.h"

#include <QRegularExpression>

#include "app/AmfUtil.h"
#include "app/Aulivo.h"
#include "app/ContentsInfoResultType.h"
#include "app/parts.h"
#include "app/processing.h"
#include "core/gateway/AMFGetMobileLiveUriByPassCodeAction.h"
#include "core/gateway/AMFGetResultEvent.h"
#include "data/wire.h"
#include "runtime/display/Stage.h"
#include "runtime/input/FocusEvent.h"
#include "runtime/input/KeyEvent.h"
#include "runtime/time/Schedule.h"
#include "screens/BeforeStartPage.h"
#include "screens/goToMainScreen.h"
#include "skins/Palette.h"
#include "ui/QZMobileUtil.h"
#include "ui/QZTextInput.h"

namespace aulivo {

using QZMobileUtil::boldText;
using QZMobileUtil::optimizeSize;

namespace {

/// Keys begin with a number; the rest is the gateway's affair.
bool chekKeyInput(const QString& key)
{
    // Allows leading spaces and a sign, then wants a decimal digit, or 0x followed by a
    // hexadecimal digit. "12ab34cd" and "0x1fabcd" pass; "abcd1234" fails, and so does "0xzz1234",
    // because the lookahead keeps its 0 from counting as a plain digit.
    static const QRegularExpression form("^\\s*[+-]?(?:0[xX][0-9a-fA-F]|(?!0[xX])[0-9])");
    return form.match(key).hasMatch();
}

/// Who types Japanese gets wide letters and digits.
QString withUsualLetters(QString key)
{
    // The wide forms stand in the same order as ASCII "!" to "~", so one fixed shift converts
    // them: U+FF11 less U+FF01 is 0x10, and added to "!" (0x21) gives 0x31, the digit 1.
    constexpr char16_t firstWide = u'\uFF01';
    constexpr char16_t lastWide = u'\uFF5E';
    for (QChar& c : key) {
        // Wide punctuation is left as it was typed.
        if (c.isLetterOrNumber() && c >= firstWide && c <= lastWide)
            c = QChar(c.unicode() - firstWide + u'!');
    }
    return key;
}

}  // namespace

KeyEnterScreen::KeyEnterScreen() : HeaderScreen({.title = "LABEL_HEADER_MOBILE_KEY"_text, .rightButtonVisible = true})
{
}

void KeyEnterScreen::initialize()
{
    HeaderScreen::initialize();
    _keyEnterContainer = make<QZContainer>();
    _keyEnterContainer->containment = Containment::Uncontained;
    _keyEnterContainer->setBackground(palette::page);
    mainContainer()->addChild(_keyEnterContainer);

    constexpr auto middle = TextFormat::Align::Center;
    _enterKeyLabel = parts::addLabel(*_keyEnterContainer, boldText(18, 0x000000, middle), "INPUT_KEY_LABEL"_text);
    _errorLabel = parts::addLabel(*_keyEnterContainer, boldText(18, 0xFF0000, middle));
    _errorLabel->setVisible(false);
    _keyInput = make<QZTextInput>();
    _keyInput->containment = Containment::Uncontained;
    _keyInput->setMaxChars(NUMBER_OF_CHARACTERS);
    _keyInput->setFormat(boldText(24, 0x000000, middle));
    _keyInput->setSize(optimizeSize(300), _keyInput->height() * 1.2);
    _amfUrlSettingsButton = Aulivo::rootScreen()->services().settingsButton();
    _amfUrlSettingsButton->containment = Containment::Uncontained;
    _keyEnterContainer->addChild(_keyInput);
    _keyEnterContainer->addChild(_amfUrlSettingsButton);

    // Key, text and keyboard events overlap, so one entry may call readKey() several times; it has
    // to bear that.
    _keyInput->addEventListener(KeyEvent::up, {this, &KeyEnterScreen::readKey});
    // Keyboards on the screen send texts, not keys
    _keyInput->textField()->addEventListener(TextField::change, {this, &KeyEnterScreen::readKeySoon});
    _keyInput->addEventListener(FocusEvent::keyboardDeactivate, {this, &KeyEnterScreen::readKey});
    _keyInput->addEventListener(FocusEvent::focusIn, {this, &KeyEnterScreen::showPrompt});
}

// The gateway

void KeyEnterScreen::readKeySoon()
{
    // Puts the reading off until the change event is over, because readKey() empties the very
    // field that is reporting the change.
    Schedule::instance().after(0, Callback<void()>(this, &KeyEnterScreen::readKey));
}

void KeyEnterScreen::readKey()
{
    const QString key = withUsualLetters(_keyInput->text());
    // An unfinished key is simply ignored, which lets this run on every keystroke: seven
    // characters do nothing, the eighth goes on.
    if (key.size() != NUMBER_OF_CHARACTERS)
        return;
    // The field is emptied before the focus goes. Losing the focus may close the keyboard and call
    // this method again, which then finds no text and returns.
    _keyInput->setText({});
    if (stage())
        stage()->setFocus(nullptr);
    if (chekKeyInput(key))
        liveEnter(key);
    else
        showMessage("WRONG_KEY_MESSAGE"_text);
}

void KeyEnterScreen::liveEnter(const QString& key)
{
    // A newer key replaces a call still under way, whose answer must not be taken for this one.
    endCall();
    _amf = make<AMFGetMobileLiveUriByPassCodeAction>();
    _amf->addEventListener(AMFGetResultEvent::SUCCESS, {this, &KeyEnterScreen::onSuccess});
    _amf->addEventListener({AMFGetResultEvent::ERROR, AMFGetResultEvent::TIMEOUT}, {this, &KeyEnterScreen::onFailure});
    processing::show(ProcessingCauseType::GET_LIVE_INFO_FROM_KEY, this);
    _amf->doAMF(AmfUtil::addLiveAmfPath(AmfUtil::lastInputAMFUrl()), key);
}

void KeyEnterScreen::endCall()
{
    // The call itself isn't stopped here; its answer just no longer reaches this screen.
    if (const auto call = std::exchange(_amf, nullptr))
        call->removeEventListenersOf(this);
}

void KeyEnterScreen::onSuccess(const AMFGetResultEvent& event)
{
    // Taken before endCall(), which lets go of the call that delivered the event.
    const Value result = event.data();
    endCall();
    // The address is registered only now that the gateway has answered successfully through it.
    AmfUtil::registURL(AmfUtil::lastInputAMFUrl());
    processing::hide(ProcessingCauseType::GET_LIVE_INFO_FROM_KEY, this);

    const Value code = result["code"];
    // A missing code counts as NOT_EXIST, which has no case of its own and so ends in the
    // wrong-key message.
    switch (code.isNothing() ? ContentsInfoResultType::NOT_EXIST : code.toInt32()) {
    case ContentsInfoResultType::SUCCESS:
        // A success without an address offers no way in, so it is reported as a seminar that isn't
        // public.
        if (const QString uri = wire::text(result["uri"]); uri.isEmpty())
            tell("ERROR_OF_NOT_PUBLIC_SEMINAR"_text);
        else
            Aulivo::rootScreen()->invokeProcess({uri});
        break;
    case ContentsInfoResultType::BEFORE: showBeforeContainer(result); break;
    case ContentsInfoResultType::AFTER: showMessage("ERROR_OF_ALREADY_END_SEMINAR"_text); break;
    case ContentsInfoResultType::IP_RESTRICT: showMessage("ERROR_OF_IP_RESTRICT"_text); break;
    default: showMessage("WRONG_KEY_MESSAGE"_text);
    }
}

void KeyEnterScreen::onFailure()
{
    endCall();
    showMessage("ERROR_OF_MOBILE_URL"_text);
    processing::hide(ProcessingCauseType::GET_LIVE_INFO_FROM_KEY, this);
}

// The two faces

void KeyEnterScreen::showMessage(Text text)
{
    _keyInput->setText({});
    _errorLabel->setText(text);
    _errorLabel->setVisible(true);
    _enterKeyLabel->setVisible(false);
    // The new text may wrap to another height, and the error's position depends on that height.
    layout();
}

void KeyEnterScreen::showPrompt()
{
    _errorLabel->setVisible(false);
    _enterKeyLabel->setVisible(true);
}

void KeyEnterScreen::showBeforeContainer(const Value& seminar)
{
    // Made on first need and reused afterwards; clearPage() only hides it.
    if (!_beforeContainer) {
        _beforeContainer = make<BeforeStartPage>();
        mainContainer()->addChild(_beforeContainer);
    }
    // This button leads back to the key through clearPage(), which hides it again.
    leftButton()->setVisible(true);
    _keyEnterContainer->setVisible(false);
    _beforeContainer->show(seminar);
    layout();
}

void KeyEnterScreen::clearPage()
{
    _keyInput->setText({});
    if (_beforeContainer)
        _beforeContainer->setVisible(false);
    _keyEnterContainer->setVisible(true);
    leftButton()->setVisible(false);
    showPrompt();
    layout();
}

void KeyEnterScreen::backMain()
{
    // Resetting first leaves no typed key, error or seminar page behind on this screen.
    clearPage();
    goToMainScreen();
}

void KeyEnterScreen::layout()
{
    HeaderScreen::layout();
    // The base can lay out before initialize() is through. The settings button is made after the
    // labels and the input, so its presence vouches for them.
    if (!_amfUrlSettingsButton)
        return;
    const QSizeF face(width(), containerHeight());
    _keyEnterContainer->setSize(face.width(), face.height());
    if (_beforeContainer)
        _beforeContainer->setSize(face.width(), face.height());

    const double gap = optimizeSize(10);
    for (const auto& label : {_enterKeyLabel, _errorLabel})
        label->wrapWithin(width() - 2 * gap);
    // Only prompt and input are centred; the error grows upwards from the input, so a long one
    // doesn't push the input down. With a face 500 high, a prompt of 20, a gap of 10 and an input
    // of 40, the block is 70: the prompt stands at 215, the input at 245, and an error 50 high at
    // 185.
    const double block = _enterKeyLabel->height() + gap + _keyInput->height();
    const auto place = [&](Component& part, double y) { part.setPosition((face.width() - part.width()) / 2, y); };
    place(*_enterKeyLabel, (face.height() - block) / 2);
    place(*_keyInput, _enterKeyLabel->y() + _enterKeyLabel->height() + gap);
    place(*_errorLabel, _keyInput->y() - gap - _errorLabel->height());
    _amfUrlSettingsButton->setPosition(face.width() - _amfUrlSettingsButton->width() - gap,
                                       face.height() - _amfUrlSettingsButton->height() - gap);
}

void KeyEnterScreen::destroy()
{
    endCall();
    // After endCall() no answer can take the overlay away any more, so it has to be done here.
    processing::hide(ProcessingCauseType::GET_LIVE_INFO_FROM_KEY, this);
    _amfUrlSettingsButton->destroy();
    HeaderScreen::destroy();
}

}  // namespace aulivo

/*
 * Connects the model of the live chat with the list of lines, two buttons and the window for
 * writing. Accepted messages are formatted and handed to the base class, while status and error
 * events change _permitted and _restricted, which together enable the input button. Sending sets
 * the restriction before the model is called, and events of the model lift it. Text that was
 * refused or left half written waits in _unsent for the next window. The model is attached on
 * entering the stage and let go on deactivation or destruction, so _model can be null.
 */
#include "components/chat/LiveTextChatComponent.h"

#include "app/Absence.h"
#include "app/MobileLanguageManager.h"
#include "app/WebBrowserFactory.h"
#include "app/parts.h"
#include "business/chat/LiveTextChatComponentModel.h"
#include "business/chat/LiveTextChatSendErrorEvent.h"
#include "business/chat/TextChatStatusPropertyChangeEvent.h"
#include "components/chat/LiveInputTextChatModalViewContent.h"
#include "components/chat/LiveInputTextChatModalViewContentEvent.h"
#include "data/settings/LiveDefine.h"
#include "foundation/users/MyUserData.h"
#include "runtime/encoding/PercentEncoding.h"
#include "ui/QZMobileApplication.h"
#include "ui/QZMobileUtil.h"
#include "ui/QZNotify.h"

namespace aulivo {

using QZMobileUtil::optimizeSize;
using Chat = TextChatComponentModelEvent;
using Status = TextChatStatusPropertyChangeEvent;
using Window = LiveInputTextChatModalViewContentEvent;

void LiveTextChatComponent::initialize()
{
    TextChatComponent::initialize();
    _inputButton =
        parts::addButton(*this, SkinConst::ChatInputButtonSkin(), {this, &LiveTextChatComponent::openWindow});
    // Stays off until attach has asked the model whether the user may write.
    _inputButton->setEnabled(false);
    _historyButton =
        parts::addButton(*this, SkinConst::ChatHistoryButtonSkin(), {this, &LiveTextChatComponent::openLog});
    _line = make<Component>();
    _line->containment = Containment::Uncontained;
    addChild(_line);
    // Only enteredStage attaches again. Until then no event of the model arrives and _model is
    // null.
    Absence::getInstance()->addEventListener(Absence::deactivate, {this, &LiveTextChatComponent::detach});
}

void LiveTextChatComponent::enteredStage()
{
    TextChatComponent::enteredStage();
    attach();
}

void LiveTextChatComponent::destroy()
{
    stopListening();
    // A reference of its own is needed here, because detach sets _model to null and the model is
    // destroyed after that.
    if (const auto model = _model) {
        detach();
        model->destroy();
    }
    // The window is presented by the application and is no child of this component, so it is
    // hidden explicitly, here without a transition.
    closeWindow(false);
    TextChatComponent::destroy();
}

// The model

void LiveTextChatComponent::attach()
{
    // Detaching first keeps a second entry to the stage from adding listeners to a model that
    // already has them. The list then starts empty.
    detach();
    clearLines();
    _model = LiveTextChatComponentModel::getInstance();
    _model->addEventListener(Chat::DID_ACCEPT_CHAT_MESSAGE, {this, &LiveTextChatComponent::didAcceptMessage});
    _model->addEventListener(Chat::WILL_SEND_MESSAGE, {this, &LiveTextChatComponent::didSend});
    _model->addEventListener(Chat::DID_REMOVE_RESTRICTION_REPEATED_SENDING_MESSAGE,
                             {this, [this] { setRestricted(false); }});
    _model->addEventListener(
        {Chat::DID_ERROR_PERMISSION_SENDING_MESSAGE, Chat::DID_ERROR_INCLUDE_INVALID_CHARACTER,
         Chat::DID_ERROR_VALIDATION_SENDING_MESSAGE_LENGTH, Chat::DID_ERROR_SENDING_MESSAGE_WHILE_DISCONNECTING},
        {this, &LiveTextChatComponent::didNotSend});
    _model->addEventListener(
        {Status::DID_UPDATE_PERMITTED, Status::DID_UPDATE_PROHIBITED, Status::DID_UPDATE_CLOSED_MODE},
        {this, &LiveTextChatComponent::didChangeStatus});
    // The events tell of changes, so the state at the time of attaching is read once here. A
    // prohibition outweighs a permission.
    setPermitted(_model->permitted() && !_model->prohibited());
}

void LiveTextChatComponent::detach()
{
    // _model is null before the listeners are removed, so a second call finds nothing to do.
    if (const auto model = std::exchange(_model, nullptr))
        model->removeEventListenersOf(this);
}

void LiveTextChatComponent::didAcceptMessage(TextChatComponentModelEvent& event)
{
    if (const auto message = event.value().toObject<ChatMessageData>())  // else what is left of older ones
        addLines({format(*message)});
}

QString LiveTextChatComponent::format(const ChatMessageData& message)
{
    const QString myName = MyUserData::getInstance()->uid;
    // The uid serves as the name: send hands the same value to the model with each message.
    const bool isMine = message.senderName == myName;
    QString line = nameOf(message) + u" : "_s + textOf(message);
    // Tags that came with the message win over the colour for own messages, so a line gets one of
    // the two at most.
    if (hasColourOfItsOwn(message))
        line = message.startTag + line + message.closingTag;
    else if (isMine)
        line = u"<font color=\"#6666aa\">%1</font>"_s.arg(line);

    // An own message with neither the public nor the presenter flag gets the red mark, and so does
    // one addressed to the own name. The mark is appended after the colour tags are closed and
    // keeps its own colour. With a default size of 20 and a scale of 1.5 it is 0.8 * 20 * 1.5 = 24
    // in size.
    const bool isOnlyForHosts = isMine && !message.publicFlag && !message.presenterFlag;
    if (isOnlyForHosts || message.receiverName == myName) {
        const double size = 0.8 * QZMobileUtil::DEFAULT_FONT_SIZE * QZMobileUtil::getOptimizeScale();
        line += u"<font size=\"%1\" color=\"#ff0000\"> (%2)</font>"_s.arg(QString::number(size),
                                                                          "TEXT_CHAT_SENT_TYPE_DIRECT"_text);
    }
    return line;
}

void LiveTextChatComponent::didChangeStatus(TextChatStatusPropertyChangeEvent& event)
{
    const bool isOn = event.newValue().truth();
    // Closed mode changes who receives a message, not whether the user may write. So the
    // permission stays as it is and an open window gets a new label instead of being closed.
    if (event.type() == Status::DID_UPDATE_CLOSED_MODE) {
        showReceiver();
        return QZNotify::notify(isOn ? "TEXT_CHAT_CHANGE_PRIVATE_NOTICE"_text : "TEXT_CHAT_CHANGE_PUBLIC_NOTICE"_text);
    }
    // The event speaks of one of the two states, but the button depends on both, so both are read
    // from the model again.
    setPermitted(_model->permitted() && !_model->prohibited());
    if (!_permitted)
        closeWindow();
    // The notice follows _permitted, not the value of the event: a user who is permitted but also
    // prohibited reads the unpermit notice. A change of the prohibition itself shows none.
    if (event.type() == Status::DID_UPDATE_PERMITTED)
        QZNotify::notify(_permitted ? "TEXT_CHAT_CHANGE_PERMIT_NOTICE"_text : "TEXT_CHAT_CHANGE_UNPERMIT_NOTICE"_text);
}

void LiveTextChatComponent::didSend()
{
    // With a duration of 0 there is no wait, and the restriction ends as soon as the model reports
    // the sending. Otherwise it holds until the model removes it or reports an error.
    if (LiveDefine::getInstance()->limitRepeatedSendDurationSeconds() == 0)
        setRestricted(false);
}

void LiveTextChatComponent::didNotSend(TextChatComponentModelEvent& event)
{
    // A refused message costs no wait. Its text goes back to _unsent, so the next window opens
    // with it.
    setRestricted(false);
    if (const auto message = event.value().toObject<ChatMessageData>())
        _unsent = message->message;
    // The errors for permission and disconnection bring the text back as well, but show no notice
    // here.
    if (event.type() == Chat::DID_ERROR_INCLUDE_INVALID_CHARACTER)
        QZNotify::notify("HAS_INVALID_CHARACTER"_text);
    else if (event.type() == Chat::DID_ERROR_VALIDATION_SENDING_MESSAGE_LENGTH)
        QZNotify::notify(
            MobileLanguageManager::getValue("LABEL_CHAT_ERROR_LENGTH_MESSAGE"_text,
                                            {QString::number(LiveDefine::getInstance()->maxChatMessageByteLength())}));
}

// The window

void LiveTextChatComponent::openWindow()
{
    closeWindow();  // a question may have taken its place
    _window = make<LiveInputTextChatModalViewContent>();
    // If a window was still open, closeWindow has just put its text into _unsent. Taking it out
    // here carries it over and leaves _unsent empty.
    _window->setText(std::exchange(_unsent, {}));
    _window->addEventListener(Window::WILL_SEND_CHAT_MESSAGE, {this, &LiveTextChatComponent::send});
    // Closing by the user's own button discards the text. closeWindow stores it first, so the
    // clearing has to come second.
    _window->addEventListener(Window::CLOSE_WINDOW, {this, [this] {
                                                         closeWindow();
                                                         _unsent.clear();
                                                     }});
    QZMobileApplication::getInstance()->presentModalView(_window);
    showReceiver();
}

void LiveTextChatComponent::closeWindow(bool useTransition)
{
    // _window is emptied before anything else happens, so a nested call does nothing. The text is
    // always kept; a caller that wants it gone clears _unsent afterwards.
    if (const auto window = std::exchange(_window, nullptr)) {
        _unsent = window->text();
        window->removeEventListenersOf(this);
        QZMobileApplication::getInstance()->hideModalView(window, useTransition);
    }
}

void LiveTextChatComponent::send(LiveInputTextChatModalViewContentEvent& event)
{
    // During the wait or without a model nothing is sent, and the window stays open with its text.
    if (_restricted || !_model)
        return;
    setRestricted(true);
    const auto me = MyUserData::getInstance();
    closeWindow();
    // This has to stand between its neighbours: closeWindow has just stored the sent text, and an
    // error raised while the model sends may put it back. Clearing after the call would lose such
    // a refused message.
    _unsent.clear();
    _model->sendChatMessage(event.text(), me->uid, me->pid);
}

void LiveTextChatComponent::showReceiver()
{
    if (_window && _model)
        _window->infoLabel->setText(_model->isClosed() ? "TEXT_CHAT_PRIVATE_TYPE_INFO"_text
                                                       : "TEXT_CHAT_PERMITTED_TYPE_INFO"_text);
}

// The buttons

void LiveTextChatComponent::openLog()
{
    const auto define = LiveDefine::getInstance();
    // The three values are encoded so that a sign such as & in a name does not begin another
    // parameter.
    WebBrowserFactory::show(define->chatLogUrl() + u"?mode=seminar&lang=ja&meeting_key="_s +
                            percent::encodeQuery(define->seminarId()) + u"&user_name="_s +
                            percent::encodeQuery(MyUserData::getInstance()->uid) + u"&presenter_key="_s +
                            percent::encodeQuery(define->presenterKey()));
}

void LiveTextChatComponent::setPermitted(bool permitted)
{
    // An observer may not write, whatever the model says. _permitted and _restricted are kept
    // apart, so one can change without losing the other.
    _permitted = permitted && !MyUserData::getInstance()->isObserver();
    _inputButton->setEnabled(_permitted && !_restricted);
}

void LiveTextChatComponent::setRestricted(bool restricted)
{
    _restricted = restricted;
    _inputButton->setEnabled(_permitted && !_restricted);
}

void LiveTextChatComponent::layout()
{
    TextChatComponent::layout();
    // _line is the last child made in initialize, so it stands for both buttons as well.
    if (!_line)
        return;
    const double rowHeight = optimizeSize(46);
    const double rowWidth = width() - buttonDisabledWidth();
    // With a height of 300 and a scale of 1 the history gets 244, the row begins at 249 and ends
    // at 295, which leaves 5 below it.
    const double historyHeight = height() - rowHeight - optimizeSize(10);
    const double rowTop = historyHeight + optimizeSize(5);
    placeHistory(width(), historyHeight);

    const auto place = [&](PushButton& button, double share) {
        const double scale = rowHeight / button.height();
        button.setSize(button.width() * scale, rowHeight);
        // The width read here is already the scaled one. A button of 92 by 92 becomes 46 by 46; in
        // a row 400 wide with a share of 0.25 its centre lies at 100 and its left edge at 77.
        button.setPosition(rowWidth * share - button.width() / 2, rowTop);
    };
    place(*_inputButton, 0.25);
    place(*_historyButton, 0.75);
    // Layout runs again and again, so the old rectangle is cleared before the new one is drawn.
    _line->graphics().clear();
    _line->graphics().beginFill(0xFFFFFF);
    _line->graphics().drawRect(0, 0, std::max(1.0, optimizeSize(1)), rowHeight);
    _line->setPosition(rowWidth / 2, rowTop);
}

}  // namespace aulivo

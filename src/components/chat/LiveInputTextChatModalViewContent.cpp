/*
 * Lets the user write one chat message and turns what they do into events. Enter and the send
 * button end in the same method, which reports the text as WILL_SEND_CHAT_MESSAGE, while the right
 * button reports CLOSE_WINDOW. The window neither sends nor closes itself: a listener has to do
 * both, and can read or replace the text from outside.
 */
#include "components/chat/LiveInputTextChatModalViewContent.h"

#include "app/parts.h"
#include "components/chat/LiveInputTextChatModalViewContentEvent.h"
#include "runtime/input/KeyEvent.h"
#include "ui/QZMobileUtil.h"
#include "ui/QZTextInput.h"

namespace aulivo {

using QZMobileUtil::optimizeSize;
using Told = LiveInputTextChatModalViewContentEvent;

LiveInputTextChatModalViewContent::LiveInputTextChatModalViewContent()
    : AulivoContent({.fixedWidth = optimizeSize(500), .fixedHeight = optimizeSize(250), .rightButtonVisible = true})
{
}

void LiveInputTextChatModalViewContent::createChildrens()
{
    AulivoContent::createChildrens();
    setBackgroundAlphas({0});
    setTitle("TEXT_CHAT_TITLE"_text);

    TextFormat format = QZMobileUtil::createTextFormat();
    format.size = optimizeSize(18);
    format.colour = 0x666666;
    infoLabel = parts::addLabel(*this, format);
    _inputArea = make<QZTextInput>();
    _inputArea->containment = Containment::Uncontained;
    _inputArea->addEventListener(KeyEvent::down, {this, &LiveInputTextChatModalViewContent::readKey});
    addChild(_inputArea);
    _sendButton =
        parts::addButton(*this, SkinConst::SendButtonSkin(), {this, &LiveInputTextChatModalViewContent::send});
}

QString LiveInputTextChatModalViewContent::text() const
{
    return _inputArea->text();
}

void LiveInputTextChatModalViewContent::setText(const QString& text)
{
    _inputArea->setText(text);
}

void LiveInputTextChatModalViewContent::readKey(KeyEvent& event)
{
    // Enter sends and, like Back, travels on. Other keys stop here, so that listeners further up
    // do not react to typing.
    if (event.code() == KeyEvent::Enter)
        send();
    else if (event.code() != KeyEvent::Back)
        event.stopPropagation();
}

void LiveInputTextChatModalViewContent::send()
{
    // Only an empty text is held back. Nothing is trimmed, so a text of spaces goes out.
    if (!text().isEmpty())
        dispatchEvent(make<Told>(Told::WILL_SEND_CHAT_MESSAGE, text()));
}

void LiveInputTextChatModalViewContent::onClickRightButton()
{
    dispatchEvent(make<Told>(Told::CLOSE_WINDOW));
}

void LiveInputTextChatModalViewContent::layout()
{
    AulivoContent::layout();
    // Covers a layout that runs before createChildrens is done. The button is made last, so once
    // it exists the label and the field do too.
    if (!_sendButton)
        return;
    const QPointF top = contentOriginalPosition();
    const double inset = optimizeSize(30);
    infoLabel->setPosition(top.x() + inset, top.y() + optimizeSize(20));
    _inputArea->setWidth(bodyBackground->width() - 2 * inset);
    _inputArea->setPosition(top.x() + inset, top.y() + optimizeSize(70));
    _sendButton->setPosition(bodyBackground->x() + (bodyBackground->width() - _sendButton->width()) / 2,
                             bodyBackground->y() + bodyBackground->height() - _sendButton->height() - optimizeSize(20));
}

}  // namespace aulivo

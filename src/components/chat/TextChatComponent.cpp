#include "components/chat/TextChatComponent.h"

#include <QRegularExpression>

#include "app/WebBrowserFactory.h"
#include "app/parts.h"
#include "ui/QZLabel.h"
#include "ui/QZMobileUtil.h"
#include "ui/QZScrollPanel.h"

namespace aulivo {

using QZMobileUtil::optimizeSize;

void TextChatComponent::initialize()
{
    SwitchableContainer::initialize();
    setBackground(0x000000);

    _historyBox = make<QZContainer>();
    _historyBox->containment = Containment::Uncontained;
    _historyBox->setBackground(0xE6E6E6);
    addChild(_historyBox);
    _picture = parts::addPicture(*_historyBox, SkinConst::ChatBackGroundSkin());

    _history = make<QZLabel>();
    TextFormat format = QZMobileUtil::createTextFormat();
    format.size = optimizeSize(14);
    _history->setFormat(format);
    _history->setMultiline(true);
    _history->setWordWrap(true);
    _history->textField()->addEventListener(TextField::link, {this, &TextChatComponent::openLink});
    _panel = parts::addScrollPanel(*_historyBox, _history);
}

void TextChatComponent::addLines(const QStringList& html)
{
    _lines = (_lines + html).last(std::min<qsizetype>(_lines.size() + html.size(), MAX_CHAT_HISTORY_ROW));
    showLines();
}

void TextChatComponent::clearLines()
{
    _lines.clear();
    showLines();
}

void TextChatComponent::showLines()
{
    _history->setHtmlText(_lines.join(u"<br>"_s));
    _panel->update();
    _panel->setScrollY(static_cast<int>(std::max(0.0, _history->textHeight() - _panel->height() + optimizeSize(10))));
}

void TextChatComponent::placeHistory(double width, double height)
{
    const double inset = optimizeSize(5);
    _historyBox->setSize(width, height);
    _picture->setPosition((width - _picture->width()) / 2, (height - _picture->height()) / 2);
    _panel->setPosition(inset, coveredTop + inset);
    _panel->setSize(width - coveredRight - inset, height - coveredTop - inset);
    _history->setWidth(width - coveredRight - 2 * inset);
    showLines();
}

// Markup

QString TextChatComponent::nameOf(const ChatMessageData& message)
{
    return QString(message.senderName).replace(u'<', u"&lt;"_s);
}

QString TextChatComponent::textOf(const ChatMessageData& message)
{
    if (!message.presenterFlag)
        return QString(message.message).replace(u'<', u"&lt;"_s);
    return QString(message.message).replace(u"<a href='"_s, u"<a href='event:"_s);
}

bool TextChatComponent::hasColourOfItsOwn(const ChatMessageData& message)
{
    if (message.startTag.isEmpty() || message.closingTag.isEmpty())
        return false;
    static const QRegularExpression colour(uR"(^<font color=(["'])#[0-9A-Fa-f]{6}\1>$)"_s);
    return message.presenterFlag || (colour.match(message.startTag).hasMatch() && message.closingTag == u"</font>");
}

void TextChatComponent::openLink(const Event& event)
{
    WebBrowserFactory::show(event.value().toText());
}

}  // namespace aulivo

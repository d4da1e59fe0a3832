/*
 * Keeps the latest chat lines, at most MAX_CHAT_HISTORY_ROW, and shows them in a scrolling box.
 * Subclasses build the markup of a line with the static helpers and pass it to addLines; after
 * each change showLines stacks the labels and scrolls to the end. _lines and _history hold the
 * same labels and have to change together. The width of the lines comes from placeHistory, which a
 * subclass calls from its layout.
 */
#include "components/chat/TextChatComponent.h"

#include <QRegularExpression>

#include "app/WebBrowserFactory.h"
#include "app/parts.h"
#include "ui/QZLabel.h"
#include "ui/QZMobileUtil.h"
#include "ui/QZScrollPanel.h"

namespace aulivo {
namespace {

/// Nobody types a line break, or a sign that turns the letters after it around: whoever sends one wants it to look like
/// a message of somebody else.
QString asTyped(QString text)
{
    constexpr auto isNoLetter = [](QChar letter) {
        const auto category = letter.category();
        const auto direction = letter.direction();
        return category == QChar::Other_Control || category == QChar::Separator_Line ||
               category == QChar::Separator_Paragraph || direction == QChar::DirRLO || direction == QChar::DirLRO;
    };
    // A line break becomes a space, so the words beside it stay apart. Escaping follows and makes
    // a typed tag appear as plain text.
    std::ranges::replace_if(text, isNoLetter, u' ');
    return text.toHtmlEscaped();
}

}  // namespace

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

    _history->addEventListener(TextField::link, {this, &TextChatComponent::openLink});
    _panel = parts::addScrollPanel(*_historyBox, _history);
}

void TextChatComponent::addLines(const QStringList& html)
{
    TextFormat format = QZMobileUtil::createTextFormat();
    format.size = optimizeSize(14);
    // Labels are built only for lines that can stay: of 100 new lines the first 60 are skipped.
    for (const QString& text : html.last(std::min<qsizetype>(html.size(), MAX_CHAT_HISTORY_ROW))) {
        const auto line = parts::addLabel(*_history, format);
        line->setWordWrap(true);
        // _lineWidth is 0 until placeHistory has run, which then also widens the lines already
        // there.
        line->setWidth(_lineWidth);
        line->setHtmlText(text);
        _lines.push_back(line);
        if (_lines.size() > MAX_CHAT_HISTORY_ROW)
            dropOldest();
    }
    showLines();
}

void TextChatComponent::clearLines()
{
    while (!_lines.empty())
        dropOldest();
    showLines();
}

void TextChatComponent::dropOldest()
{
    _history->removeChild(_lines.front().get());
    _lines.pop_front();
}

void TextChatComponent::showLines()
{
    double bottom = 0;
    double next = 0;
    for (const auto& line : _lines) {
        line->setY(next);
        bottom = next + line->textHeight();
        next = bottom + line->format().leading;
    }
    _panel->update();
    // With bottom at 300, a panel 200 high and a margin of 10 this scrolls to 110. A negative
    // result becomes 0, so a short chat stays at the top.
    _panel->setScrollY(static_cast<int>(std::max(0.0, bottom - _panel->height() + optimizeSize(10))));
}

void TextChatComponent::placeHistory(double width, double height)
{
    const double inset = optimizeSize(5);
    _historyBox->setSize(width, height);
    _picture->setPosition((width - _picture->width()) / 2, (height - _picture->height()) / 2);
    _panel->setPosition(inset, coveredTop + inset);
    _panel->setSize(width - coveredRight - inset, height - coveredTop - inset);
    // The lines are one inset narrower than the panel: a width of 320 with 20 covered and an inset
    // of 5 gives a panel of 295 and lines of 290.
    _lineWidth = width - coveredRight - 2 * inset;
    for (const auto& line : _lines)
        line->setWidth(_lineWidth);
    // Another width wraps the text differently and changes the heights, so the lines are stacked
    // again.
    showLines();
}

// Markup

QString TextChatComponent::nameOf(const ChatMessageData& message)
{
    return asTyped(message.senderName);
}

QString TextChatComponent::textOf(const ChatMessageData& message)
{
    // The presenter flag decides whether markup is kept or escaped. In kept markup the search is
    // literal and finds links written with a single quote.
    if (!message.presenterFlag)
        return asTyped(message.message);
    return QString(message.message).replace(u"<a href='"_s, u"<a href='event:"_s);
}

bool TextChatComponent::hasColourOfItsOwn(const ChatMessageData& message)
{
    if (message.startTag.isEmpty() || message.closingTag.isEmpty())
        return false;
    // Without the presenter flag only a plain colour passes: a font tag with six hex digits and
    // the same quote on both sides. A tag that also sets a size does not match, and the line is
    // shown without its tags.
    static const QRegularExpression colour(uR"(^<font color=(["'])#[0-9A-Fa-f]{6}\1>$)"_s);
    return message.presenterFlag || (colour.match(message.startTag).hasMatch() && message.closingTag == u"</font>");
}

void TextChatComponent::openLink(const Event& event)
{
    WebBrowserFactory::show(event.value().toText());
}

}  // namespace aulivo

/*
 * Shows a notice, a title and a line of times in one scrolling column. The labels are made once in
 * initialize, show fills two of them from the seminar's values, and layout stacks them from the
 * top down. Each position in layout builds on the one before, so its steps can't be reordered
 * freely.
 */
#include "screens/BeforeStartPage.h"

#include <QDateTime>

#include "app/parts.h"
#include "core/StringUtil.h"
#include "skins/Palette.h"
#include "ui/QZMobileUtil.h"
#include "ui/QZScrollPanel.h"

namespace aulivo {

using QZMobileUtil::boldText;
using QZMobileUtil::optimizeSize;

namespace {

/// Taken for UTC, which has every hour: the user's own zone may skip one of the seminar's.
QDateTime readTime(const Value& seminar, const char* key)
{
    // The added Z is what the closing t of the format reads. Text that doesn't fit the format
    // gives an invalid time, and that prints as empty strings.
    return QDateTime::fromString(seminar[key].toText() + u'Z', u"yyyy-MM-dd hh:mm:sst"_s);
}

QString weekday(const QDateTime& time)
{
    static constexpr std::array days = {"MONDAY"_text, "TUESDAY"_text,  "WEDNESDAY"_text, "THURSDAY"_text,
                                        "FRIDAY"_text, "SATURDAY"_text, "SUNDAY"_text};
    // Qt counts Monday as 1 and Sunday as 7, so Sunday reads index 6. An invalid date has day 0,
    // which would ask for index -1; hence the check.
    return time.isValid() ? days.at(time.date().dayOfWeek() - 1) : QString();
}

}  // namespace

void BeforeStartPage::initialize()
{
    QZContainer::initialize();
    containment = Containment::Uncontained;
    setBackground(palette::page);
    const auto texts = make<Component>();
    _panel = parts::addScrollPanel(*this, texts, palette::page);
    _beforeInfomationLabel =
        parts::addLabel(*texts, boldText(19, 0xFF3333, TextFormat::Align::Center), "ERROR_OF_BEFORE_START"_text);
    // The single letter is there to be measured: the next line keeps the height of one line, which
    // layout needs after show has put in the real title.
    _seminarTitleLabel = parts::addLabel(*texts, boldText(18, 0x333333), u"A"_s);
    _seminarTitleLabelBaseTextHeight = _seminarTitleLabel->textHeight();
    _liveDateInfoLabel = parts::addLabel(*texts, boldText(14, 0x333333));
}

QString BeforeStartPage::dateInfo(const Value& seminar)
{
    const QDateTime start = readTime(seminar, "seminarStartedAt");
    const QDateTime end = readTime(seminar, "seminarEndedAt");
    const QDateTime curtain = readTime(seminar, "seminarCurtainedAt");
    return StringUtil::substitute(
        u"{0}.{1} {2} {3}:{4}～{5}:{6} GMT {7} ({8}：{9}:{10})"_s,
        {start.toString(u"M"), start.toString(u"d"), weekday(start), start.toString(u"hh"), start.toString(u"mm"),
         end.toString(u"hh"), end.toString(u"mm"), seminar["seminarTimeZoneLabel"].toText(), QString("CURTAIN"_text),
         curtain.toString(u"hh"), curtain.toString(u"mm")});
}

void BeforeStartPage::show(const Value& seminar)
{
    _seminarTitleLabel->setText(seminar["title"].toText());
    _liveDateInfoLabel->setText(dateInfo(seminar));
    setVisible(true);
}

void BeforeStartPage::centre(QZLabel& label, double y) const
{
    label.setPosition((width() - label.width()) / 2, y);
}

void BeforeStartPage::layout()
{
    QZContainer::layout();
    // A layout may come before initialize has finished. This label is made last, so once it exists
    // the others do, too.
    if (!_liveDateInfoLabel)
        return;
    const double margin = optimizeSize(40);
    // Wrapping comes before centring, which reads the resulting width.
    _beforeInfomationLabel->wrapWithin(width() - margin);
    centre(*_beforeInfomationLabel, optimizeSize(103));
    const double gap = optimizeSize(17);
    const double messageBottom = _beforeInfomationLabel->y() + _beforeInfomationLabel->height();
    _seminarTitleLabel->wrapWithin(width() - 2 * margin);
    // A long title grows upwards, and then downwards
    const double titleHeight = _seminarTitleLabel->textHeight();
    const double lastLineBottom = std::max(messageBottom + optimizeSize(66) + _seminarTitleLabelBaseTextHeight,
                                           messageBottom + gap + titleHeight);
    centre(*_seminarTitleLabel, lastLineBottom - titleHeight);
    centre(*_liveDateInfoLabel, lastLineBottom + gap);
    _panel->setSize(width(), height());
    _panel->update();
}

}  // namespace aulivo

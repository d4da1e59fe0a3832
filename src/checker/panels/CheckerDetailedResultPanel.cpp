/*
 * Shows the report in a message box that takes up the height the other parts leave, and hands the
 * same text to a mail app on request.
 */
#include "checker/panels/CheckerDetailedResultPanel.h"

#include "app/parts.h"
#include "checker/panels/CheckerMessageBox.h"
#include "runtime/encoding/PercentEncoding.h"
#include "runtime/platform/Browser.h"
#include "ui/QZNotify.h"

namespace aulivo {

void CheckerDetailedResultPanel::initialize()
{
    CheckerPanel::initialize();
    addTitle("LABEL_TITLE_DETAILED_CHECKER"_text);
    _messageBox = make<CheckerMessageBox>(
        CheckerMessageBox::Look{.designWidth = 530, .ground = 0xFFFFFF, .border = 0xCCCCCC, .isBold = false});
    addPart(_messageBox);
    addPart(parts::addButton(*this, SkinConst::MailButtonSkin(), {this, &CheckerDetailedResultPanel::startMailApp},
                             Containment::Contained));
}

void CheckerDetailedResultPanel::setDetailedResultMessage(const QString& report)
{
    _messageBox->setText(report);
    layout();
}

void CheckerDetailedResultPanel::startMailApp()
{
    // Line breaks in a mailto body are written as CR LF, which the encoding then turns into
    // %0D%0A.
    const QString body = _messageBox->text().replace(u"\n"_s, u"\r\n"_s);
    // Users get a notice when the link can't be opened.
    if (!browser::open(u"mailto:?body="_s + percent::encodeQuery(body), {"mailto"}))
        QZNotify::notify("NOTICE_NO_MAIL_APP"_text);
}

void CheckerDetailedResultPanel::fitParts()
{
    _messageBox->fitInto(textWidth(), heightLeftFor(*_messageBox));
}

}  // namespace aulivo

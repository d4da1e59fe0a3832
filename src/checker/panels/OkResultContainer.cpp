/*
 * Shows a title, a message box and the details button; the box gets the height that the others
 * leave.
 */
#include "checker/panels/OkResultContainer.h"

#include "app/MobileLanguageManager.h"
#include "checker/panels/CheckerMessageBox.h"

namespace aulivo {

void OkResultContainer::initialize()
{
    BaseResultContainer::initialize();
    addTitle("LABEL_TITLE_TOTAL_GOOD_CHECKER"_text, GOOD_COLOR);
    // The box exists only from here on, so setDescription must not be called before initialize.
    _messageContainer = make<CheckerMessageBox>(CheckerMessageBox::Look{
        .designWidth = 510, .ground = 0xFFFEED, .border = 0xD1C856, .icon = SkinConst::CheckResultIconSkin()});
    addPart(_messageContainer);
    createShowDetailedResultButton();
}

void OkResultContainer::setDescription(const QString& advice)
{
    _messageContainer->setText(MobileLanguageManager::getValue("LABEL_DESC_TOTAL_GOOD_CHECKER"_text) + u"\n\n"_s +
                               advice);
    // Fits the box to its new text, as fitParts runs only during layout.
    layout();
}

void OkResultContainer::fitParts()
{
    _messageContainer->fitInto(textWidth(), heightLeftFor(*_messageContainer));
}

}  // namespace aulivo

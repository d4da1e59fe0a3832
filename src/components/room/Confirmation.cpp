/*
 * Asks a yes-or-no question in an action sheet, withdrawing its earlier question first, and holds
 * the sheet weakly so that it doesn't keep a closed one alive.
 */
#include "components/room/Confirmation.h"

#include "app/MobileLanguageManager.h"
#include "ui/QZActionSheet.h"
#include "ui/QZMobileApplication.h"

namespace aulivo {

void Confirmation::ask(Text question, Text yes, Text no, const std::function<void()>& onYes)
{
    withdraw();
    const auto text = [](Text key) { return MobileLanguageManager::getValue(key); };
    _sheet = QZActionSheet::show(text(question), {},
                                 {QZActionButtonInfo(text(yes), onYes), QZActionButtonInfo(text(no), {}, true)});
}

void Confirmation::withdraw()
{
    const auto application = QZMobileApplication::getInstance();
    const auto sheet = _sheet.lock();
    // Another view may have become the modal one meanwhile, and that must stay open.
    if (sheet && application->modalView() == sheet)
        application->hideModalView(sheet);
    _sheet.reset();
}

}  // namespace aulivo

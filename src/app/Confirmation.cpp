#include "app/Confirmation.h"

#include "app/MobileLanguageManager.h"
#include "ui/QZActionSheet.h"

namespace aulivo {

void Confirmation::ask(Text question, Text yes, Text no, const std::function<void()>& onYes,
                       const std::function<void()>& onNo)
{
    const auto text = [](Text key) { return MobileLanguageManager::getValue(key); };
    ask(text(question), {}, {QZActionButtonInfo(text(yes), onYes), QZActionButtonInfo(text(no), onNo, true)});
}

void Confirmation::ask(const QString& title, const QString& message, const std::vector<QZActionButtonInfo>& answers)
{
    withdraw();
    _sheet = QZActionSheet::show(title, message, answers);
}

void Confirmation::withdraw()
{
    if (const auto sheet = _sheet.lock())
        sheet->withdraw();
    _sheet.reset();
}

}  // namespace aulivo

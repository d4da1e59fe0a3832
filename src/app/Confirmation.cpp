/*
 * Shows a question as an action sheet and keeps only a weak hold on it, to take it back later.
 */
#include "app/Confirmation.h"

#include "ui/QZActionSheet.h"

namespace aulivo {

void Confirmation::ask(Text question, Text yes, Text no, const std::function<void()>& onYes,
                       const std::function<void()>& onNo)
{
    ask(question, {}, {QZActionButtonInfo(yes, onYes), QZActionButtonInfo(no, onNo, true)});
}

void Confirmation::ask(const QString& title, const QString& message, const std::vector<QZActionButtonInfo>& answers)
{
    // A new question takes back the one before, so each object has at most one open.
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

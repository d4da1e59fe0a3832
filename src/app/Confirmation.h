#pragma once

#include <functional>
#include <memory>

#include "app/Text.h"
#include "ui/QZActionButtonInfo.h"

namespace aulivo {

class QZActionSheet;

/// A question that the user answers with a button, and that can be taken back: at the latest with this object.
class Confirmation {
public:
    Confirmation() = default;
    Confirmation(const Confirmation&) = delete;
    Confirmation& operator=(const Confirmation&) = delete;
    ~Confirmation() { withdraw(); }

    void ask(Text question, Text yes, Text no, const std::function<void()>& onYes,
             const std::function<void()>& onNo = {});
    void ask(const QString& title, const QString& message, const std::vector<QZActionButtonInfo>& answers);
    void withdraw();

private:
    std::weak_ptr<QZActionSheet> _sheet;
};

}  // namespace aulivo

#pragma once

#include "checker/panels/CheckerPanel.h"

namespace aulivo {

class CheckerMessageBox;

/// The whole report of a check, which can be mailed.
class CheckerDetailedResultPanel final : public CheckerPanel {
public:
    void setDetailedResultMessage(const QString& report);

protected:
    void initialize() override;
    void fitParts() override;

private:
    void startMailApp();

    std::shared_ptr<CheckerMessageBox> _messageBox;
};

}  // namespace aulivo

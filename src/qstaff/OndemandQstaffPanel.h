/*
 * Lets the common staff panel read its texts from the on-demand manager, and changes nothing else
 * about it.
 */
#pragma once

#include "qstaff/OndemandQstaffManager.h"
#include "qstaff/QstaffPanel.h"

namespace aulivo {

class OndemandQstaffPanel final : public QstaffPanel {
protected:
    [[nodiscard]] std::shared_ptr<QstaffManager> createManager() const override
    {
        return OndemandQstaffManager::getInstance();
    }
};

}  // namespace aulivo

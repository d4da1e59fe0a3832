/*
 * Supplies the on-demand manager and panel to the base component, which handles the taps and the
 * showing, placing and closing.
 */
#include "qstaff/OndemandQstaffComponent.h"

#include "qstaff/OndemandQstaffManager.h"
#include "qstaff/OndemandQstaffPanel.h"

namespace aulivo {

std::shared_ptr<QstaffManager> OndemandQstaffComponent::createManager() const
{
    return OndemandQstaffManager::getInstance();
}

std::shared_ptr<QstaffPanel> OndemandQstaffComponent::createPanel() const
{
    return make<OndemandQstaffPanel>();
}

}  // namespace aulivo

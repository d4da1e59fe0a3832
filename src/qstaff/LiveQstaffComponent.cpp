/*
 * Gives the base component its parts for a live room: the manager is the shared instance, while
 * each panel is made anew.
 */
#include "qstaff/LiveQstaffComponent.h"

#include "qstaff/LiveQstaffManager.h"
#include "qstaff/LiveQstaffPanel.h"

namespace aulivo {

std::shared_ptr<QstaffManager> LiveQstaffComponent::createManager() const
{
    return LiveQstaffManager::getInstance();
}

std::shared_ptr<QstaffPanel> LiveQstaffComponent::createPanel() const
{
    return make<LiveQstaffPanel>();
}

}  // namespace aulivo

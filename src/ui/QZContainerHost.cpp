/*
 * Picks the application singleton that stands above the containers, the mobile or the desktop one,
 * by a flag.
 */
#include "ui/QZContainerHost.h"

#include "ui/QZMobileApplication.h"
#include "ui/QZPCApplication.h"

namespace aulivo {

std::shared_ptr<QZContainerHost> QZContainerHost::get(bool isMobile)
{
    if (isMobile)
        return QZMobileApplication::getInstance();
    return QZPCApplication::getInstance();
}

}  // namespace aulivo

#pragma once

#include "ui/QZMobileApplication.h"

namespace aulivo {

/// Goes from the present screen to another one.
inline void replaceScreen(const std::shared_ptr<QZScreen>& next)
{
    const auto application = QZMobileApplication::getInstance();
    application->popView();
    application->pushView(next);
}

}  // namespace aulivo

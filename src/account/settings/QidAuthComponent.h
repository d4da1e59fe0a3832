#pragma once

#include "ui/QZContainer.h"

namespace aulivo {

class QidHideSpinner;
class QidLoginConponent;
class QidLogoutComponent;

/// The account in the settings: the way in, or the way out for who is logged in.
class QidAuthComponent final : public QZContainer {
public:
    void layout() override;
    void destroy() override;

protected:
    void initialize() override;

private:
    void showPhase();

    std::shared_ptr<QidLoginConponent> _login;
    std::shared_ptr<QidLogoutComponent> _logout;
    std::shared_ptr<QidHideSpinner> _spinner;  // over both
};

}  // namespace aulivo

#pragma once

#include "ui/QZContainer.h"

namespace aulivo {

class List;
class QZLabel;

/// What somebody finds who is logged in to the account: the contracts, when there are several, and the way out.
class QidLogoutComponent final : public QZContainer {
public:
    void layout() override;
    void destroy() override;

protected:
    void initialize() override;

private:
    void showContracts();
    void chooseContract();

    std::shared_ptr<QZLabel> _caption;
    std::shared_ptr<List> _contracts;
    std::shared_ptr<QZLabel> _logout;
};

}  // namespace aulivo

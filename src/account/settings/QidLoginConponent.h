#pragma once

#include "ui/QZContainer.h"

namespace aulivo {

class PushButton;
class QZLabel;
class QidAuthLinkedLabel;
class QidAuthManagerEvent;
class QidInputWithLabel;

/// The way in to the account: ID and password, and what went wrong the last time.
class QidLoginConponent final : public QZContainer {
public:
    void layout() override;

protected:
    void initialize() override;

private:
    void login();
    void onLoginEnded(const QidAuthManagerEvent& event);

    std::shared_ptr<QZLabel> _error;
    std::shared_ptr<QidInputWithLabel> _id;
    std::shared_ptr<QidInputWithLabel> _password;
    std::shared_ptr<PushButton> _loginButton;
    std::shared_ptr<QidAuthLinkedLabel> _forgotten;  // none: there is no page to lead to
};

}  // namespace aulivo

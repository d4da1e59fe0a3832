#pragma once

#include "account/QidXMLRequestAction.h"

namespace aulivo {

/// Asks the account service whether the stored token still exists: at once, every two hours, and whenever the client
/// comes to the foreground. Only a clear "no" counts.
class QidTokenMaintenanceUtil final : public Object {
public:
    explicit QidTokenMaintenanceUtil(Callback<void()> onGone) : _onGone(std::move(onGone)) {}

protected:
    void initialize() override;

private:
    void startAnew();
    void check();

    Callback<void()> _onGone;
    std::shared_ptr<Timer> _timer;
    std::shared_ptr<QidXMLRequestAction> _request;  // the last check
};

}  // namespace aulivo

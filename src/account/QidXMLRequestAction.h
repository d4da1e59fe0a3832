#pragma once

#include "core/gateway/XMLRequestAction.h"

namespace aulivo {

/// A request to the account service or the contents portal. Leaves two lines in the log, without anything secret.
class QidXMLRequestAction final : public XMLRequestAction {
public:
    /// Asks at once. The answer is an XMLRequestActionEvent; none comes once the request is dropped.
    [[nodiscard]] static std::shared_ptr<QidXMLRequestAction> send(const HttpRequest& request,
                                                                   const EventHandler& onAnswer);

    void run(const HttpRequest& request) override;

protected:
    void initialize() override;

private:
    double _startedAt = 0;
};

}  // namespace aulivo

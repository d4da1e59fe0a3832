#pragma once

#include "core/gateway/XMLRequestAction.h"

namespace aulivo {

/// A request to the account service or the contents portal. Leaves two lines in the log, without anything secret.
class QidXMLRequestAction final : public XMLRequestAction {
public:
    using XMLRequestAction::XMLRequestAction;

    void run(const HttpRequest& request) override;

protected:
    void initialize() override;

private:
    double _startedAt = 0;
};

}  // namespace aulivo

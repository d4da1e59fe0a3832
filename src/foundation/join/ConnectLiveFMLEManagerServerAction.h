#pragma once

#include "foundation/join/ConnectOnDemandAction.h"

namespace aulivo {

/// Connects the server through which hosts control external encoders.
class ConnectLiveFMLEManagerServerAction final : public ConnectOnDemandAction {
public:
    ConnectLiveFMLEManagerServerAction();

    void run() { start(); }

private:
    [[nodiscard]] QString url(const ProtocolData& way) const override;
    [[nodiscard]] ConnectionProxy::Arguments arguments() const override;
};

}  // namespace aulivo

#pragma once

#include "foundation/join/ConnectOnDemandAction.h"

namespace aulivo {

/// Connects the server through which hosts control external encoders.
class ConnectLiveFMLEManagerServerAction final : public ConnectOnDemandAction {
public:
    ConnectLiveFMLEManagerServerAction() : ConnectOnDemandAction(server()) {}

    void run() { start(); }

private:
    static const Server& server();
    [[nodiscard]] QString url(const ProtocolData& way) const override;
    [[nodiscard]] ConnectionProxy::Arguments arguments() const override { return {nullptr, true}; }
};

}  // namespace aulivo

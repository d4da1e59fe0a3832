#pragma once

#include "foundation/join/ConnectExtraServerAction.h"

namespace aulivo {

/// Connects the server through which hosts control external encoders.
class ConnectLiveFMLEManagerServerAction final : public ConnectExtraServerAction {
public:
    ConnectLiveFMLEManagerServerAction() : ConnectExtraServerAction(server()) {}

    void run() { startWith(); }

private:
    static const Server& server();
    [[nodiscard]] QString url(const ProtocolData& way) const override;
    [[nodiscard]] ConnectionProxy::Arguments arguments() const override { return {nullptr, true}; }
};

}  // namespace aulivo

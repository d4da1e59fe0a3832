#pragma once

#include "foundation/join/ConnectExtraServerAction.h"

namespace aulivo {

/// Connects the server that takes the streams of this device.
class ConnectLiveStreamingServerAction final : public ConnectExtraServerAction {
public:
    ConnectLiveStreamingServerAction() : ConnectExtraServerAction(server()) {}

    /// Goes straight to the given address, or looks for a way first.
    void run(bool skipProtocolCheck = false, const QString& url = {})
    {
        startWith(skipProtocolCheck ? url : QString());
    }

private:
    static const Server& server();
    [[nodiscard]] QString url(const ProtocolData& way) const override;
    [[nodiscard]] ConnectionProxy::Arguments arguments() const override;
};

}  // namespace aulivo

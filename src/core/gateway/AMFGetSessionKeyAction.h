#pragma once

#include "core/gateway/AMFAction.h"

namespace aulivo {

/// A fresh invocation URL for a stored content.
class AMFGetSessionKeyAction final : public AMFAction {
public:
    AMFGetSessionKeyAction() : AMFAction("getSessionKey") {}

    void doAMF(const QString& amfURL, const QString& publicKey, const QString& invokeType = QStringLiteral(""))
    {
        run(amfURL, {publicKey, invokeType});
    }
};

}  // namespace aulivo

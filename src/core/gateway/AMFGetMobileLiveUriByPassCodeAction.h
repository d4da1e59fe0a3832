#pragma once

#include "core/gateway/AMFAction.h"

namespace aulivo {

/// The invocation URL behind a typed key.
class AMFGetMobileLiveUriByPassCodeAction final : public AMFAction {
public:
    AMFGetMobileLiveUriByPassCodeAction() : AMFAction("getMobileLiveUriByPassCode") {}

    void doAMF(const QString& amfURL, const QString& passCode) { run(amfURL, {passCode}); }
};

}  // namespace aulivo

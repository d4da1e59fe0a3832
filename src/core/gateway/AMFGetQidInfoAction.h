#pragma once

#include "core/gateway/AMFAction.h"

namespace aulivo {

/// Where the account service is reached.
class AMFGetQidInfoAction final : public AMFAction {
public:
    AMFGetQidInfoAction() : AMFAction("getQidInfo") {}

    void doAMF(const QString& amfURL) { run(amfURL); }
};

}  // namespace aulivo

#pragma once

#include "core/gateway/AMFAction.h"

namespace aulivo {

/// Which versions of the application may be used, and where to get the newest.
class AMFGetMobileVersionAction final : public AMFAction {
public:
    AMFGetMobileVersionAction() : AMFAction("getMobileVersion") {}

    void doAMF(const QString& amfURL, const QString& appName) { run(amfURL, {appName}); }
};

}  // namespace aulivo

#pragma once

#include "core/gateway/AMFAction.h"

namespace aulivo {

/// Whether a content's password is right: only the result true says yes.
class AMFIsAuthAction final : public AMFAction {
public:
    AMFIsAuthAction() : AMFAction("isAuth") {}

    void doAMF(const QString& amfURL, const QString& ondemandID, const QString& password)
    {
        run(amfURL, {ondemandID, Value::record({{"password", password}})});
    }
};

}  // namespace aulivo

#pragma once

#include "data/wire.h"

namespace aulivo {

/// Which versions of the client the gateway accepts, and where to get a newer one. Empty: it doesn't say.
struct QidAppVersionData {
    QString androidUrl;
    QString iOSUrl;
    QString warnVersion;  ///< the lowest that is used without a warning
    QString mustVersion;  ///< the lowest that may be used at all

    [[nodiscard]] static QidAppVersionData create(const Value& data)
    {
        using wire::text;
        return {text(data["google"]), text(data["apple"]), text(data["warn"]), text(data["must"])};
    }
};

}  // namespace aulivo

#pragma once

#include "runtime/value/Value.h"

namespace aulivo {

/// Which versions of the client the gateway accepts, and where to get a newer one. Empty: it doesn't say.
struct QidAppVersionData {
    QString androidUrl;
    QString iOSUrl;
    QString warnVersion;  ///< the lowest that is used without a warning
    QString mustVersion;  ///< the lowest that may be used at all

    [[nodiscard]] static QidAppVersionData create(const Value& data)
    {
        const auto text = [&](const char* name) { return data[name].isNothing() ? QString() : data[name].toText(); };
        return {text("google"), text("apple"), text("warn"), text("must")};
    }
};

}  // namespace aulivo

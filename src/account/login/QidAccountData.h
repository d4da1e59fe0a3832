#pragma once

#include "data/wire.h"

namespace aulivo {

/// One contract of an account.
struct QidAccountData {
    QString contractId;
    QString contractLabel;  ///< its name for people

    [[nodiscard]] static QidAccountData create(const Value& stored)
    {
        return {wire::text(stored["contractId"]), wire::text(stored["contractLabel"])};
    }
    [[nodiscard]] Value toStored() const
    {
        return Value::record({{"contractId", contractId}, {"contractLabel", contractLabel}});
    }

    friend bool operator==(const QidAccountData&, const QidAccountData&) = default;
};

}  // namespace aulivo

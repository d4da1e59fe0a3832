#pragma once

#include "runtime/value/Value.h"

namespace aulivo {

/// One contract of an account.
struct QidAccountData {
    QString contractId;
    QString contractLabel;  ///< its name for people

    [[nodiscard]] static QidAccountData create(const Value& stored)
    {
        const auto text = [](const Value& value) { return value.isNothing() ? QString() : value.toText(); };
        return {text(stored["contractId"]), text(stored["contractLabel"])};
    }
    [[nodiscard]] Value toStored() const
    {
        return Value::record({{"contractId", contractId}, {"contractLabel", contractLabel}});
    }

    friend bool operator==(const QidAccountData&, const QidAccountData&) = default;
};

}  // namespace aulivo

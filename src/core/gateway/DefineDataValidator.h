#pragma once

#include "core/gateway/DefineDataValidatorType.h"
#include "runtime/value/Value.h"

namespace aulivo {

/// Looks at the gateway's result before settings are built from it.
class DefineDataValidator {
public:
    virtual ~DefineDataValidator() = default;

    [[nodiscard]] DefineDataValidatorType validate(const Value& data, const QString& amfUrl) const;

protected:
    [[nodiscard]] virtual bool checkInadequateData(const Value& data) const = 0;  ///< true: nothing is missing
    [[nodiscard]] virtual QString playerName() const = 0;

private:
    [[nodiscard]] QString createInadequateMessage(const Value& data) const;
};

}  // namespace aulivo

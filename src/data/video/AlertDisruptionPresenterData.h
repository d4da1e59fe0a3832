#pragma once

#include "runtime/value/Value.h"

namespace aulivo {

/// Whose stream is disrupted.
class AlertDisruptionPresenterData final : public Object {
public:
    static std::shared_ptr<AlertDisruptionPresenterData> create(const Value& array)
    {
        auto data = make<AlertDisruptionPresenterData>();
        if (!array[0].isNothing())
            data->targetPid = array[0].toText();
        return data;
    }

    QString targetPid;  ///< empty when the server named nobody
};

}  // namespace aulivo

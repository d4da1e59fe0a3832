#pragma once

#include "clientAnalyzer/ClientDataCollector.h"
#include "clientAnalyzer/logs/OperationLogCollectedData.h"

namespace aulivo {

/// Takes note of what the user does.
class OperationLogCollector final : public ClientDataCollector {
public:
    void recordOperate(const QString& type, const QString& data = {})
    {
        poolData(make<OperationLogCollectedData>(type, data));
    }
};

}  // namespace aulivo

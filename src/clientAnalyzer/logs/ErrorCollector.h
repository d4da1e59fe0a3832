#pragma once

#include "clientAnalyzer/ClientDataCollector.h"
#include "clientAnalyzer/logs/ErrorCollectedData.h"

namespace aulivo {

/// Takes note of what goes wrong.
class ErrorCollector final : public ClientDataCollector {
public:
    void noticeError(const QString& message, const Value& data = {}, bool mustSend = false)
    {
        poolData(make<ErrorCollectedData>(message, data, mustSend));
    }
};

}  // namespace aulivo

#pragma once

#include "clientAnalyzer/ClientAnalyzeSendData.h"
#include "runtime/value/Value.h"

namespace aulivo {

/// What one analyzer has to say in the client info line.
class ClientInfoSendData final : public ClientAnalyzeSendData {
public:
    using Values = std::vector<std::pair<QString, Value>>;  ///< with their labels, in the line's order

    ClientInfoSendData(Period collectedPeriod, Values values)
        : ClientAnalyzeSendData(std::move(collectedPeriod)), values(std::move(values))
    {
    }

    const Values values;
};

}  // namespace aulivo

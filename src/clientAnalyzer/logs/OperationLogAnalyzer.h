#pragma once

#include "clientAnalyzer/ClientDataAnalyzer.h"

namespace aulivo {

/// Lists what the user did.
class OperationLogAnalyzer final : public ClientDataAnalyzer {
public:
    OperationLogAnalyzer();

protected:
    [[nodiscard]] Result analyze(const DataPoolDataSet& datas) override;
};

}  // namespace aulivo

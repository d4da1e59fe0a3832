#pragma once

#include "clientAnalyzer/ClientDataAnalyzer.h"

namespace aulivo {

/// Chooses which errors are sent: all that must be, and others as long as there are no more than ten.
class ErrorAnalyzer final : public ClientDataAnalyzer {
public:
    static constexpr int MAX_SEND_COUNT = 10;

    ErrorAnalyzer();

protected:
    [[nodiscard]] Result analyze(const DataPoolDataSet& datas) override;
};

}  // namespace aulivo

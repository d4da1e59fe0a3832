#pragma once

#include "clientAnalyzer/ClientDataAnalyzer.h"

namespace aulivo {

/// Tells how many pings of the center server came.
class PingReceiveAnalyzer final : public ClientDataAnalyzer {
public:
    PingReceiveAnalyzer();

protected:
    [[nodiscard]] Result analyze(const DataPoolDataSet& datas) override;
};

}  // namespace aulivo

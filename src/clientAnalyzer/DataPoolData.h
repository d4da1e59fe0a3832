#pragma once

#include "clientAnalyzer/ClientAnalyzeCollectedData.h"
#include "core/Period.h"

namespace aulivo {

/// All samples of one class, as they were taken out of the pool.
struct DataPoolData {
    std::type_index targetClass;
    Period collectedPeriod;  ///< from the first sample to the last
    std::vector<std::shared_ptr<ClientAnalyzeCollectedData>> datas;
};

}  // namespace aulivo

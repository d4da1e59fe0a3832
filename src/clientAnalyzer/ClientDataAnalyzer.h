#pragma once

#include <optional>

#include "clientAnalyzer/ClientAnalyzeSendData.h"
#include "clientAnalyzer/ClientDataActor.h"
#include "clientAnalyzer/DataPoolDataSet.h"

namespace aulivo {

/// Base of those who take all samples of some classes out of the pool and make one record of them.
class ClientDataAnalyzer : public ClientDataActor {
public:
    using Result = std::shared_ptr<ClientAnalyzeSendData>;  ///< none: nothing to send

    [[nodiscard]] Result analyzeNow();  ///< leaves the samples where they are before its interval has passed
    [[nodiscard]] Result analyzeForceNow();
    void deleteData() const;  ///< drops the samples that wait for it

protected:
    explicit ClientDataAnalyzer(const std::vector<std::type_index>& collectedDataClassList,
                                double intervalMilliSec = 0);

    [[nodiscard]] virtual Result analyze(const DataPoolDataSet& datas) = 0;

    // Statistics of the samples' numbers; NaN without samples
    [[nodiscard]] static double summary(const DataPoolData& data);
    [[nodiscard]] static double average(const DataPoolData& data);
    [[nodiscard]] static double max(const DataPoolData& data);
    [[nodiscard]] static double min(const DataPoolData& data);
    [[nodiscard]] static double variance(const DataPoolData& data);  ///< of the population
    [[nodiscard]] static double sd(const DataPoolData& data);

private:
    std::vector<std::type_index> _classes;
    double _intervalMilliSec;
    std::optional<double> _lastAnalysis;
};

}  // namespace aulivo

#pragma once

#include "clientAnalyzer/AggregateData.h"
#include "clientAnalyzer/ClientDataAnalyzer.h"

namespace aulivo {

/// Base of those who write four values for each quantity: average, minimum, maximum and standard deviation. A quantity
/// without samples is left out.
class AggregateAnalyzer : public ClientDataAnalyzer {
protected:
    struct Unit {
        double perUnitOfSamples = 1;
        int digits = 1;  ///< after the point
    };
    struct Quantity {
        QString label;  ///< a letter for each of the four values follows it
        std::type_index samples;
        Unit unit = {};
    };

    explicit AggregateAnalyzer(std::vector<Quantity> quantities);

    [[nodiscard]] Result analyze(const DataPoolDataSet& datas) override;
    [[nodiscard]] static AggregateData aggregate(const DataPoolDataSet& datas, std::type_index targetClass);

private:
    std::vector<Quantity> _quantities;
};

}  // namespace aulivo

#pragma once

#include "clientAnalyzer/DataPoolData.h"

namespace aulivo {

/// What one analysis took out of the pool, class by class.
class DataPoolDataSet {
public:
    void addData(DataPoolData data);

    [[nodiscard]] const Period& collectedPeriod() const { return _collectedPeriod; }  ///< covers all classes
    [[nodiscard]] DataPoolData getData(std::type_index targetClass) const;            ///< without samples if not taken
    template <std::derived_from<ClientAnalyzeCollectedData> T>
    [[nodiscard]] std::vector<std::shared_ptr<T>> samples() const
    {
        std::vector<std::shared_ptr<T>> samples;
        for (const auto& sample : getData(typeid(T)).datas)
            samples.push_back(std::static_pointer_cast<T>(sample));
        return samples;
    }

private:
    std::vector<DataPoolData> _datas;
    Period _collectedPeriod;
};

}  // namespace aulivo

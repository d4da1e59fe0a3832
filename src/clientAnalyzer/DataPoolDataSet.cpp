/*
 * Gathers the samples class by class and widens one common period with each addition; a lookup
 * returns a copy of the first entry for the class.
 */
#include "clientAnalyzer/DataPoolDataSet.h"

namespace aulivo {

void DataPoolDataSet::addData(DataPoolData data)
{
    _collectedPeriod = _collectedPeriod.expandByPeriod(data.collectedPeriod);
    _datas.push_back(std::move(data));
}

DataPoolData DataPoolDataSet::getData(std::type_index targetClass) const
{
    const auto found = std::ranges::find(_datas, targetClass, &DataPoolData::targetClass);
    return found == _datas.end() ? DataPoolData{targetClass, Period(), {}} : *found;
}

}  // namespace aulivo

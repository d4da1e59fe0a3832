/*
 * Keeps one list of samples for each most derived class, in order of arrival, and tells the count
 * checker of every change.
 */
#include "clientAnalyzer/ClientDataPool.h"

#include "clientAnalyzer/CollectedDataCountChecker.h"
#include "runtime/object/Singletons.h"

namespace aulivo::ClientDataPool {
namespace {

using Samples = std::map<std::type_index, std::vector<std::shared_ptr<ClientAnalyzeCollectedData>>>;

Samples& samples()
{
    return *Singletons::get<Samples>([] { return std::make_shared<Samples>(); });
}

}  // namespace

void addData(const std::shared_ptr<ClientAnalyzeCollectedData>& data)
{
    samples()[data->myClass()].push_back(data);
    CollectedDataCountChecker::add();
}

DataPoolData getData(std::type_index targetClass)
{
    // Takes the whole entry out of the map, so the next call finds none.
    const auto taken = samples().extract(targetClass);
    if (taken.empty())
        return {targetClass, Period(), {}};
    // An entry has at least one sample, because addData fills it as soon as it creates it; front
    // and back therefore exist.
    const auto& datas = taken.mapped();
    CollectedDataCountChecker::subtract(static_cast<int>(datas.size()));
    return {targetClass, Period({datas.front()->collectedTime(), datas.back()->collectedTime()}), datas};
}

void deleteData(std::type_index targetClass)
{
    (void)getData(targetClass);
}

void deleteDataAll()
{
    samples().clear();
    CollectedDataCountChecker::subtractAll();
}

}  // namespace aulivo::ClientDataPool

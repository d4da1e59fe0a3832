/*
 * Puts samples into the pool while the collector is active, and reports once for a whole batch.
 */
#include "clientAnalyzer/ClientDataCollector.h"

#include "clientAnalyzer/ClientDataPool.h"

namespace aulivo {

bool ClientDataCollector::poolData(const std::shared_ptr<ClientAnalyzeCollectedData>& data)
{
    // A null sample becomes an empty batch: true if active, but without a report.
    return poolDatas(data ? Samples{data} : Samples());
}

bool ClientDataCollector::poolDatas(const Samples& datas)
{
    if (!isActive())
        return false;
    if (datas.empty())
        return true;
    for (const auto& data : datas)
        ClientDataPool::addData(data);
    report(ClientAnalyzerEvent::COLLECT);
    return true;
}

}  // namespace aulivo

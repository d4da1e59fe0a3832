/*
 * Counts the ping samples of a period and hands the count on under one label, whatever the samples
 * hold.
 */
#include "clientAnalyzer/quality/PingReceiveAnalyzer.h"

#include "clientAnalyzer/quality/ClientInfoSendData.h"
#include "clientAnalyzer/quality/qualitySamples.h"

namespace aulivo {

PingReceiveAnalyzer::PingReceiveAnalyzer() : ClientDataAnalyzer({typeid(PingCollectedData)}) {}

ClientDataAnalyzer::Result PingReceiveAnalyzer::analyze(const DataPoolDataSet& datas)
{
    const auto count = datas.getData(typeid(PingCollectedData)).datas.size();
    // A count of 0 is never told: a period without pings shows by the missing value.
    if (count == 0)
        return nullptr;
    return make<ClientInfoSendData>(datas.collectedPeriod(), ClientInfoSendData::Values{{u"PING"_s, count}});
}

}  // namespace aulivo

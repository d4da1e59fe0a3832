/*
 * Turns the byte totals pooled over one period into four labelled values: for center and
 * whiteboard each, the latest total and the growth since the period's first reading. The
 * constructor names the two kinds of sample it needs, and analyze() looks up the same two in the
 * set it is handed.
 */
#include "clientAnalyzer/quality/ComStreamAnalyzer.h"

#include "clientAnalyzer/quality/ClientInfoSendData.h"
#include "clientAnalyzer/quality/qualitySamples.h"

namespace aulivo {

ComStreamAnalyzer::ComStreamAnalyzer()
    : ClientDataAnalyzer({typeid(CenterComStreamReceiveCollectedData), typeid(WbComStreamReceiveCollectedData)})
{
}

ClientDataAnalyzer::Result ComStreamAnalyzer::analyze(const DataPoolDataSet& datas)
{
    const auto center = datas.getData(typeid(CenterComStreamReceiveCollectedData)).datas;
    const auto whiteboard = datas.getData(typeid(WbComStreamReceiveCollectedData)).datas;
    // front() and back() below need at least one sample. If either side has none, nothing is told
    // of the other one either.
    if (center.empty() || whiteboard.empty())
        return nullptr;
    const auto inAll = [](const auto& samples) { return samples.back()->number(); };
    // Readings of 1000, 1400 and 1900 give 1900 in all and 900 since the first. A single reading
    // gives 0.
    const auto sinceFirst = [&](const auto& samples) { return inAll(samples) - samples.front()->number(); };
    return make<ClientInfoSendData>(datas.collectedPeriod(),
                                    ClientInfoSendData::Values{{u"SCMO"_s, inAll(center)},
                                                               {u"SCMD"_s, sinceFirst(center)},
                                                               {u"SWMO"_s, inAll(whiteboard)},
                                                               {u"SWMD"_s, sinceFirst(whiteboard)}});
}

}  // namespace aulivo

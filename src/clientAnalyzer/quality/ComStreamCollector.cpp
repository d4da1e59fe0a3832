/*
 * Turns the byte counters of the two server connections into a pair of samples, running totals
 * that ComStreamAnalyzer later subtracts from each other.
 */
#include "clientAnalyzer/quality/ComStreamCollector.h"

#include "clientAnalyzer/logs/LogServers.h"
#include "clientAnalyzer/quality/qualitySamples.h"
#include "data/ConnectionType.h"

namespace aulivo {

ClientDataCollector::Samples ComStreamCollector::collect()
{
    const auto servers = LogServers::current();
    const auto center = servers->communicationBytes(ConnectionType::CENTER);
    const auto whiteboard = servers->communicationBytes(ConnectionType::WHITEBOARD);
    // Both or none: one counter that cannot be read holds back the other, too.
    if (!center || !whiteboard)
        return {};
    return {make<CenterComStreamReceiveCollectedData>(*center), make<WbComStreamReceiveCollectedData>(*whiteboard)};
}

}  // namespace aulivo

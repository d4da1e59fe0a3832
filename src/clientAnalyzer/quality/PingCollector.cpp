/*
 * Pools one sample for each PING event of the center server between activate() and deactivate(),
 * for PingReceiveAnalyzer to count.
 */
#include "clientAnalyzer/quality/PingCollector.h"

#include "clientAnalyzer/logs/LogServers.h"
#include "clientAnalyzer/quality/qualitySamples.h"
#include "core/ConnectionManagerEvent.h"

namespace aulivo {

void PingCollector::activate()
{
    ClientDataCollector::activate();
    LogServers::current()->centerServer()->addEventListener(ConnectionManagerEvent::PING,
                                                            {this, &PingCollector::pinged});
}

void PingCollector::deactivate()
{
    ClientDataCollector::deactivate();
    // Object and method must be the pair given in activate(), as they tell which listener is to
    // go.
    LogServers::current()->centerServer()->removeEventListener(ConnectionManagerEvent::PING,
                                                               {this, &PingCollector::pinged});
}

void PingCollector::pinged()
{
    // It carries no number: that it is there is all it says.
    poolData(make<PingCollectedData>());
}

}  // namespace aulivo

/*
 * Asks its analyzers for records and sends those it gets together, in a single call.
 */
#include "clientAnalyzer/ClientDataSender.h"

namespace aulivo {

ClientDataSender::ClientDataSender(const std::vector<Analyzer>& analyzerList)
{
    for (const Analyzer& analyzer : analyzerList)
        addAnalyzer(analyzer);
}

bool ClientDataSender::sendNow(bool forceAnalyze)
{
    if (!isActive())
        return false;
    Records records;
    // A copy, so changes to the list while analyzers report don't disturb the loop.
    const auto analyzers = _analyzers.actors();
    for (const Analyzer& analyzer : analyzers) {
        if (auto record = forceAnalyze ? analyzer->analyzeForceNow() : analyzer->analyzeNow())
            records.push_back(std::move(record));
    }
    if (!records.empty()) {
        send(records);
        report(ClientAnalyzerEvent::SEND);
    }
    // True means that the sender was active, even if there was nothing to send.
    return true;
}

void ClientDataSender::deleteData() const
{
    for (const Analyzer& analyzer : _analyzers.actors())
        analyzer->deleteData();
}

}  // namespace aulivo

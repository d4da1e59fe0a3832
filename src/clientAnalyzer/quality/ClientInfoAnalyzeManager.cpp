/*
 * Starts and stops one fixed set of quality collectors together with the sender that reports on
 * them. The set is made on first use and shared, so both functions hand the same objects to
 * ClientAnalyzerManager.
 */
#include "clientAnalyzer/quality/ClientInfoAnalyzeManager.h"

#include "clientAnalyzer/ClientAnalyzerManager.h"
#include "clientAnalyzer/quality/ClientInfoSender.h"
#include "clientAnalyzer/quality/ComStreamCollector.h"
#include "clientAnalyzer/quality/PingCollector.h"
#include "clientAnalyzer/quality/PlayerFpsCollector.h"
#include "clientAnalyzer/quality/StreamReceiveCollector.h"
#include "runtime/object/Singletons.h"

namespace aulivo::ClientInfoAnalyzeManager {
namespace {

// Sender and collectors live together here because stop() must remove the very objects that
// start() handed over; a fresh set would not be the one that runs.
struct Actors {
    std::shared_ptr<ClientInfoSender> sender = make<ClientInfoSender>();
    std::vector<ClientAnalyzerManager::Collector> collectors = {make<StreamReceiveCollector>(), make<PingCollector>(),
                                                                make<PlayerFpsCollector>(), make<ComStreamCollector>()};
};

std::shared_ptr<Actors> actors()
{
    return Singletons::get<Actors>([] { return std::make_shared<Actors>(); });
}

}  // namespace

void start()
{
    ClientAnalyzerManager::startSend(actors()->sender);
    for (const auto& collector : actors()->collectors)
        ClientAnalyzerManager::startCollect(collector);
}

void stop()
{
    // The collectors go first, so that they pool nothing more after the samples are dropped below.
    for (const auto& collector : actors()->collectors)
        ClientAnalyzerManager::removeCollector(collector);
    ClientAnalyzerManager::removeSender(actors()->sender);
    // Without this, samples left in the pool could enter the first line after the next start().
    actors()->sender->deleteData();
}

}  // namespace aulivo::ClientInfoAnalyzeManager

#include "clientAnalyzer/ClientAnalyzerManager.h"

#include "clientAnalyzer/ClientAnalyzerEventDispatcher.h"
#include "clientAnalyzer/ClientDataPool.h"
#include "clientAnalyzer/CollectedDataCountChecker.h"
#include "runtime/object/Singletons.h"

namespace aulivo::ClientAnalyzerManager {
namespace {

template <class Actor>
ClientDataActorCollection<Actor>& registered()
{
    using Collection = ClientDataActorCollection<Actor>;
    return *Singletons::get<Collection>([] { return std::make_shared<Collection>(); });
}

}  // namespace

ClientDataActorCollection<ClientDataCollector>& collectors()
{
    return registered<ClientDataCollector>();
}

ClientDataActorCollection<ClientDataSender>& senders()
{
    return registered<ClientDataSender>();
}

std::shared_ptr<EventSource> eventDispatcher()
{
    return ClientAnalyzerEventDispatcher::getInstance();
}

void deleteDataAll()
{
    ClientDataPool::deleteDataAll();
}

void deleteData(std::type_index targetClass)
{
    ClientDataPool::deleteData(targetClass);
}

void setThresholdCollectedCount(int count)
{
    CollectedDataCountChecker::setDataCountThreshold(count);
}

}  // namespace aulivo::ClientAnalyzerManager

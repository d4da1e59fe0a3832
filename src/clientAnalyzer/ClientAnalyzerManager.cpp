/*
 * Forwards each call and keeps no state here. Collectors and senders go to two shared collections,
 * stop and restart to the frozen flag that all actors share, and data calls to the pool and its
 * count checker.
 */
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
    // Made on first use, one for each actor type, so later calls reach the same members.
    return *Singletons::get<Collection>([] { return std::make_shared<Collection>(); });
}

}  // namespace

void addCollector(const Collector& collector)
{
    collectors().add(collector);
}

void startCollect(const Collector& collector)
{
    collectors().start(collector);
}

void stopCollect(const Collector& collector)
{
    // The collector stays registered, so starting its class later reaches it again.
    collectors().stop(collector);
}

void removeCollector(const Collector& collector)
{
    collectors().remove(collector);
}

void addSender(const Sender& sender)
{
    senders().add(sender);
}

void startSend(const Sender& sender)
{
    senders().start(sender);
}

void stopSend(const Sender& sender)
{
    senders().stop(sender);
}

void removeSender(const Sender& sender)
{
    senders().remove(sender);
}

ClientDataActorCollection<ClientDataCollector>& collectors()
{
    return registered<ClientDataCollector>();
}

ClientDataActorCollection<ClientDataSender>& senders()
{
    return registered<ClientDataSender>();
}

void stop()
{
    // Leaves each actor's own active flag alone, so those that were active work again after
    // restart.
    ClientDataActor::stop();
}

void restart()
{
    ClientDataActor::restart();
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
    // Matches the most derived class exactly; naming a base class doesn't drop the samples of its
    // subclasses.
    ClientDataPool::deleteData(targetClass);
}

void setThresholdCollectedCount(int count)
{
    CollectedDataCountChecker::setDataCountThreshold(count);
}

}  // namespace aulivo::ClientAnalyzerManager

#pragma once

#include "clientAnalyzer/ClientDataCollector.h"
#include "clientAnalyzer/ClientDataSender.h"

/// The way into the analyzer pipeline, which watches the client for the service: collectors put samples into a pool,
/// analyzers make something of them, senders send it.
namespace aulivo::ClientAnalyzerManager {

using Collector = std::shared_ptr<ClientDataCollector>;
using Sender = std::shared_ptr<ClientDataSender>;

/// All registered ones.
[[nodiscard]] ClientDataActorCollection<ClientDataCollector>& collectors();
[[nodiscard]] ClientDataActorCollection<ClientDataSender>& senders();

inline void addCollector(const Collector& collector)
{
    collectors().add(collector);
}  ///< doesn't start it
inline void removeCollector(const Collector& collector)
{
    collectors().remove(collector);
}
inline void startCollect(const Collector& collector)
{
    collectors().start(collector);
}
inline void stopCollect(const Collector& collector)
{
    collectors().stop(collector);
}

inline void addSender(const Sender& sender)
{
    senders().add(sender);
}
inline void removeSender(const Sender& sender)
{
    senders().remove(sender);
}
inline void startSend(const Sender& sender)
{
    senders().start(sender);
}
inline void stopSend(const Sender& sender)
{
    senders().stop(sender);
}

// The whole pipeline
inline void stop()
{
    ClientDataActor::stop();
}
inline void restart()
{
    ClientDataActor::restart();
}
[[nodiscard]] std::shared_ptr<EventSource> eventDispatcher();

// The pool
void deleteDataAll();
void deleteData(std::type_index targetClass);
/// How many samples in the pool are too many; `eventDispatcher` tells. 0 or less: any number is fine.
void setThresholdCollectedCount(int count);

}  // namespace aulivo::ClientAnalyzerManager

#pragma once

#include "clientAnalyzer/ClientDataCollector.h"
#include "clientAnalyzer/ClientDataSender.h"

/// The way into the analyzer pipeline, which watches the client for the service: collectors put samples into a pool,
/// analyzers make something of them, senders send it.
namespace aulivo::ClientAnalyzerManager {

using Collector = std::shared_ptr<ClientDataCollector>;
using Sender = std::shared_ptr<ClientDataSender>;

// One of those at work
void addCollector(const Collector& collector);  ///< doesn't start it
void startCollect(const Collector& collector);  ///< adds it, too
void stopCollect(const Collector& collector);
void removeCollector(const Collector& collector);  ///< stops it, too
void addSender(const Sender& sender);
void startSend(const Sender& sender);
void stopSend(const Sender& sender);
void removeSender(const Sender& sender);

// All of them, or those of a class; nobody starts or stops them together yet
[[nodiscard]] ClientDataActorCollection<ClientDataCollector>& collectors();
[[nodiscard]] ClientDataActorCollection<ClientDataSender>& senders();

// The whole pipeline; nobody freezes it yet
void stop();
void restart();
[[nodiscard]] std::shared_ptr<EventSource> eventDispatcher();

// The pool
void deleteDataAll();
void deleteData(std::type_index targetClass);
/// How many samples in the pool are too many; `eventDispatcher` tells. 0 or less: any number is fine.
void setThresholdCollectedCount(int count);

}  // namespace aulivo::ClientAnalyzerManager

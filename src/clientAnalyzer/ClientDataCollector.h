#pragma once

#include "clientAnalyzer/ClientAnalyzeCollectedData.h"
#include "clientAnalyzer/ClientDataActor.h"

namespace aulivo {

/// Base of those who make samples and put them into the pool.
class ClientDataCollector : public ClientDataActor {
protected:
    using Samples = std::vector<std::shared_ptr<ClientAnalyzeCollectedData>>;

    // False, and the samples are lost, while the collector isn't active
    bool poolData(const std::shared_ptr<ClientAnalyzeCollectedData>& data);
    bool poolDatas(const Samples& datas);
};

}  // namespace aulivo

#pragma once

#include "clientAnalyzer/ClientDataActorCollection.h"
#include "clientAnalyzer/ClientDataAnalyzer.h"

namespace aulivo {

/// Base of those who let analyzers work and send what comes out. What cannot be sent is lost.
class ClientDataSender : public ClientDataActor {
public:
    using Analyzer = std::shared_ptr<ClientDataAnalyzer>;

    bool sendNow(bool forceAnalyze = false);  ///< false while the sender isn't active
    void deleteData() const;                  ///< drops the samples that wait for its analyzers

    void addAnalyzer(const Analyzer& analyzer) { _analyzers.start(analyzer); }  ///< active from now on
    void removeAnalyzer(const Analyzer& analyzer) { _analyzers.remove(analyzer); }

protected:
    using Records = std::vector<ClientDataAnalyzer::Result>;

    explicit ClientDataSender(const std::vector<Analyzer>& analyzerList = {});

    virtual void send(const Records& datas) = 0;  ///< at least one record

private:
    ClientDataActorCollection<ClientDataAnalyzer> _analyzers;
};

}  // namespace aulivo

#pragma once

#include "ondemand/join/SharedObjectManager.h"

namespace aulivo {

/// Reads the file of a document into DocumentData: connects for it, and closes the connection however that ends.
class DocumentFsoDataGetAction final : public EventSource {
public:
    static inline const QString DID_COMPLETE = u"didComplete"_s;
    static inline const QString DID_ERROR = u"didError"_s;

    void run();
    void destroy();  ///< without a word

private:
    void didConnect();
    void didGetData(Event& event);
    void sendError() { finish(DID_ERROR); }
    void finish(const QString& outcome);

    std::shared_ptr<OndemandServerConnectionManager> _server;  // none before and after
    std::shared_ptr<SharedObjectManager> _reader;
};

}  // namespace aulivo

#pragma once

#include "ondemand/document/DocumentCoreEvent.h"
#include "runtime/event/EventSource.h"
#include "runtime/object/Singleton.h"

namespace aulivo {

class DocumentFsoDataGetAction;
class ProtocolCheckAction;
class ProtocolCheckActionEvent;

/// Opens a stored document: finds the way to its server, reads it into DocumentData, and leaves the server. Each run
/// ends in one DocumentCoreEvent.
class DocumentCore final : public Singleton<DocumentCore, EventSource> {
public:
    using Singleton::Singleton;

    void run();   ///< after the login; ends a run before it
    void stop();  ///< without a word

private:
    void didCheckProtocol(ProtocolCheckActionEvent& result);
    void read();
    void didRead();
    void didNotRead();
    void report(const QString& type) { dispatchEvent(make<DocumentCoreEvent>(type)); }

    std::shared_ptr<ProtocolCheckAction> _check;
    std::shared_ptr<DocumentFsoDataGetAction> _reader;
};

}  // namespace aulivo

#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// How far the opening of a document has got.
class DocumentCoreEvent final : public EventClass<DocumentCoreEvent> {
public:
    static inline const QString DID_PROTOCOL_COMPLETE_ON_WHITEBOARD_SERVER = u"didProtocolCompleteOnWhiteboardServer"_s;
    static inline const QString DID_CONNECT_DOCUMENT_SERVER = u"didConnectDocumentServer"_s;  ///< it is being read
    static inline const QString DID_COMPLETE_DOCUMENT = u"didCompleteDocument"_s;

    // It ends there
    static inline const QString DID_PROTOCOL_ERROR_ON_WHITEBOARD_SERVER = u"didProtocolErrorOnWhiteboardServer"_s;
    static inline const QString DID_ERROR = u"didError"_s;  ///< the document can't be read

    using EventClass::EventClass;
};

}  // namespace aulivo
